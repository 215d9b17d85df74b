/*
 * Tests that settings survive restarts, damaged files, failed saves and a killed process. Calling
 * DataFolder.Use with the same folder plays the restart: values must then come from settings.json
 * and not from memory. Most tests set values, restart this way, and compare both the values and
 * the logged errors.
 */
using Stage.Tests.Hosting;

namespace Stage.Tests.Storage;

public class SettingsTests : StageTest
{
    private readonly string folder = DataFolder.Location;

    public SettingsTests() => DataFolder.Use(folder);

    private string FilePath => Path.Combine(folder, "settings.json");

    [Fact]
    public void Values_come_back_after_a_restart_each_with_its_own_type()
    {
        Settings.SetInt("count", -3);
        Settings.SetFloat("whole", 2);
        Settings.SetFloat("force", float.NaN);
        Settings.SetText("name", "筋 \"é\"\n");
        // Half of a surrogate pair can't be written as UTF-8. What comes back for it is left open,
        // but it must not spoil the other values or log an error.
        Settings.SetText("half a character", "a\ud83d");
        Settings.SetInt("gone", 1);
        Settings.Delete("gone");
        // No Save comes before this, so values that are still pending must survive the switch.
        DataFolder.Use(folder);

        Assert.Equal((-3, 2f, float.NaN), (Settings.GetInt("count"), Settings.GetFloat("whole"), Settings.GetFloat("force")));
        Assert.Equal("筋 \"é\"\n", Settings.GetText("name"));
        // Asking for a value as another type gives the default, even for a float that happens to
        // be whole.
        Assert.Equal((7, "none"), (Settings.GetInt("whole", 7), Settings.GetText("count", "none")));
        Assert.False(Settings.Has("gone"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Long_texts_come_back_whole_wherever_their_characters_fall()
    {
        // The repeated piece is 4 chars in memory and 7 bytes in UTF-8. The three beginnings shift
        // it by 0, 1 and 2, so that the borders of any buffer cut the characters at different
        // points.
        string[] texts = [.. new[] { "", "a", "ab" }.Select(start => start + string.Concat(Enumerable.Repeat("\"😀é", 40_000)))];
        for (int i = 0; i < texts.Length; i++)
        {
            Settings.SetText($"text {i}", texts[i]);
        }

        DataFolder.Use(folder);
        Assert.Equal(texts, texts.Select((_, i) => Settings.GetText($"text {i}")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_value_that_changes_all_the_time_reaches_the_disk_unasked_and_an_unchanged_one_writes_nothing()
    {
        int progress = 0;
        Assert.True(SpinWait.SpinUntil(() =>
        {
            // The value changes at every turn, so a saver that waited for a quiet moment would not
            // get to write.
            Settings.SetInt("progress", ++progress);
            return File.Exists(FilePath);
        }, TimeSpan.FromSeconds(20)));

        // Writes what is still pending, so that afterwards only an unneeded write could bring the
        // deleted file back.
        Settings.Save();
        File.Delete(FilePath);
        Settings.SetInt("progress", progress);
        Settings.Save();
        Assert.False(File.Exists(FilePath));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"integers\": {\"count\": 2")]
    [InlineData("[1, 2]")]
    [InlineData("{\"integers\": {\"count\": \"two\"}, \"floats\": {}, \"texts\": {}}")]
    public void A_broken_file_is_reported_once_and_kept_and_the_version_before_it_is_used(string damaged)
    {
        // Saving twice leaves an earlier version with 1 behind the current one with 2, so reading
        // 1 below proves where the value came from.
        Settings.SetInt("count", 1);
        Settings.Save();
        Settings.SetInt("count", 2);
        Settings.Save();
        File.WriteAllText(FilePath, damaged);

        DataFolder.Use(folder);
        // The second start must not report the same damage again.
        DataFolder.Use(folder);

        Assert.Equal(1, Settings.GetInt("count"));
        Assert.Contains(FilePath, Assert.Single(Errors));
        Assert.Equal(damaged, File.ReadAllText(FilePath + ".broken"));
    }

    [Fact]
    public void A_save_that_fails_says_so_and_the_next_one_makes_up_for_it()
    {
        // A folder with the file's name makes the write fail.
        Directory.CreateDirectory(FilePath);
        Settings.SetInt("count", 1);
        Assert.False(Settings.Save());
        Assert.Contains(FilePath, Assert.Single(Errors));

        Directory.Delete(FilePath);
        // Nothing is set in between, so the failed save must have left the value marked as
        // unsaved.
        Assert.True(Settings.Save());
        DataFolder.Use(folder);
        Assert.Equal(1, Settings.GetInt("count"));
    }

    [Fact]
    public void A_data_folder_that_cannot_be_created_stops_the_start_with_a_sentence_that_names_it()
    {
        File.WriteAllText(FilePath, "");
        string belowAFile = Path.Combine(FilePath, "data");

        Assert.Contains(belowAFile, Assert.Throws<StartupException>(() => DataFolder.Use(belowAFile)).Message);
    }

    [Fact]
    public void A_program_killed_while_saving_loses_nothing_it_had_saved()
    {
        for (int attempt = 0; attempt < 4; attempt++)
        {
            using var child = new ChildProgram("save-for-ever", folder);
            string firstSaved = child.ReadLine();
            // Waits 20, 27, 34 and 41 ms, so the kill strikes at different moments of a save.
            Thread.Sleep(20 + 7 * attempt);
            int lastSaved = int.Parse(child.Kill().Prepend(firstSaved).Last());

            DataFolder.Use(folder);
            // One more than the last number read is allowed, because the child may die after a
            // save but before telling of it.
            Assert.InRange(Settings.GetInt("count"), lastSaved, lastSaved + 1);
        }

        Assert.Empty(Errors);
    }
}
