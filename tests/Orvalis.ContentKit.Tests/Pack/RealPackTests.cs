using System.Diagnostics;
using System.Text;
using System.Text.Json.Nodes;
using Stage;
using Stage.Canvas;
using Stage.Storage;
using Stage.Tests;

namespace Orvalis.ContentKit.Tests.Pack;

[Collection(Folders.Collection)]
public sealed class RealPackTests : StageTest
{
    /// <summary>How the application reads each kind of record, by the start of its path. The first that fits counts.</summary>
    private static readonly (string Prefix, Func<string, ContentfulEntryJSON?> Load)[] Kinds =
    [
        (ContentPaths.AppDataRoot, AppDataRootJSON.Load),
        (ContentPaths.ScenesFolder, SceneSettingsJSON.Load),
        (ContentPaths.ViewSettingsFolder, path => ViewSettingsJSON.CreateFromJSON(ContentPaths.ReadRecord(path))),
        (ContentPaths.Structures(""), StructureListJSON.Load),
        (ContentPaths.ExploreView(""), QuickviewJSON.Load),
        (ContentPaths.Landmark(""), GenericLandmarkJSON.Load),
        (ContentPaths.UIText(""), UITextListJSON.Load),
        (ContentPaths.Definition(""), DefinitionJSON.Load),
        ("Contentful/nih/", NIHDiseaseJSON.Load),
        (ContentPaths.OnboardingList, OnboardingListJSON.Load),
        (ContentPaths.Slideshow(""), OnboardingSlideshowJSON.Load),
        (ContentPaths.SettingsScreen, ContentDrivenListScreenJSON.Load),
        (ContentPaths.HelpScreen, ContentDrivenListScreenJSON.Load),
        (ContentPaths.RegionPickerScreen, ContentDrivenListScreenJSON.Load),
    ];

    private readonly string[] files = PackFolder.FilesIn(Folders.RealPack);

    public RealPackTests() => Resources.AddRoot(Folders.RealPack);

    private IEnumerable<string> Records =>
        files.Where(file => file.EndsWith(PackFiles.RecordExtension)).Select(file => file[..^PackFiles.RecordExtension.Length]);

    [Fact]
    public void Every_record_read_and_written_again_is_the_same_text()
    {
        Assert.All(Kinds, kind => Assert.Contains(Records, path => path.StartsWith(kind.Prefix)));
        foreach (string path in Records)
        {
            Assert.Equal(ContentPaths.ReadRecord(path), Read(path) switch
            {
                ContentfulEntryJSON record => record.ToFileText(),
                QuickviewJSON[] views => new JsonArray([.. views.Select(view => view.ConvertToJSONObject())]).ToText(),
                var plain => ((JsonNode)plain!).ToText(),
            });
        }

        Assert.Empty(Errors);
    }

    [Trait(Slow.Name, Slow.Value)]
    [Fact]
    public void All_records_in_all_languages_are_read_at_twelve_megabytes_a_second()
    {
        double seconds = Records.Sum(path => new FileInfo(Resources.Locate(path, PackFiles.RecordExtension)!).Length) / 12e6;
        TimeSpan ReadAll()
        {
            var watch = Stopwatch.StartNew();
            TimeSpan used = Environment.CpuUsage.TotalTime;
            Assert.DoesNotContain(null, Records.Select(Read));

            // Other programs stretch the clock's time and other threads the processor's; the reader needs no more than either.
            return new[] { watch.Elapsed, Environment.CpuUsage.TotalTime - used }.Min();
        }

        // Other tests share the processor; a slow reader is slow every time.
        Assert.Contains(Enumerable.Range(0, 8).Select(_ => ReadAll()), time => time.TotalSeconds < seconds);
    }

    [Fact]
    public void In_each_language_no_key_is_missing_and_every_text_has_a_font_with_its_characters()
    {
        Settings.SetText(LocalizationManager.LanguageKey, Languages.English);
        var texts = new SceneObject("Localization").Add<LocalizationManager>();
        RunFrames();
        string[] keys = [.. texts.uiTextHash.Keys];
        Assert.True(keys.Length > 500);
        Assert.False(texts.currFont.CanShow(new Rune(0x10FFFD)));

        foreach (string language in Languages.All)
        {
            texts.ChangeLanguage(language);
            RunFrames();

            Assert.DoesNotContain(keys, key => LocalizationManager.Text(key).Length == 0);
            Rune[] characters = [.. texts.uiTextHash.Values.Concat(AnatomyTexts(language))
                .SelectMany(text => (text ?? "").EnumerateRunes().ToArray())
                .Distinct().Where(character => !Rune.IsControl(character))];
            foreach (Font font in (Font[])[texts.currFont, texts.currBoldFont, texts.currSemiBoldFont, texts.currItalicFont])
            {
                Assert.Equal("", string.Concat(characters.Where(character => !font.CanShow(character))));
            }
        }
    }

    [Fact]
    public void Every_icon_can_be_drawn()
    {
        var sprites = files.Where(file => file.EndsWith(".svg")).SelectMany(file => Sprite.LoadSheet(file[..^4]).Values).ToList();

        Assert.True(sprites.Count > 150);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_pack_is_under_380_megabytes() =>
        Assert.InRange(files.Sum(file => new FileInfo(Path.Combine(Folders.RealPack, file)).Length), 1, 380_000_000);

    private static object? Read(string path)
    {
        if (Kinds.FirstOrDefault(kind => path.StartsWith(kind.Prefix, StringComparison.Ordinal)).Load is { } load)
        {
            return load(path);
        }

        JsonNode? plain = Json.Parse(ContentPaths.ReadRecord(path));
        return path == ContentPaths.Quickviews ? plain.Elements().Select(QuickviewJSON.GetQuickviewJSON).ToArray() : plain;
    }

    private IEnumerable<string?> AnatomyTexts(string language) => Records
        .Where(path => path.EndsWith("_" + language) || path.StartsWith(ContentPaths.Definition("")))
        .SelectMany(path => Read(path) switch
        {
            StructureListJSON list =>
                list.structures!.SelectMany(structure => new[] { structure.fields.name, structure.fields.latinName }),
            NIHDiseaseJSON disease => [disease.fields.name, disease.fields.text],
            DefinitionJSON definition => [definition.fields.text!.ReturnStringForLocale(language)],
            _ => [],
        });
}
