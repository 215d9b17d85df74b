/*
 * Tests how resources are looked up by path in a list of root folders, and that no path or link
 * reaches a file outside them. The constructor writes two roots, "pack" before "more", and a
 * secret beside them that no lookup may return.
 */
namespace Stage.Tests.Storage;

public class ResourcesTests : StageTest
{
    private readonly string folder = DataFolder.Location;

    public ResourcesTests()
    {
        Write("secret.txt", "secret");
        // The byte order mark at the start must be gone from the loaded text.
        Write("pack/Texts/menu.json", "\ufefffrom the pack");
        Write("pack/Texts/menu.png", "a picture");
        Write("more/texts/menu.json", "hidden by the pack");
        Write("more/texts/v1.2.txt", "from the second root");
        Resources.AddRoot($"{folder}/pack");
        Resources.AddRoot($"{folder}/more");
    }

    [Fact]
    public void A_resource_is_found_without_its_extension_in_the_first_root_that_has_it()
    {
        Assert.Equal("from the pack", Resources.LoadText("texts/Menu"));
        Assert.Equal("a picture", Resources.LoadText("Texts/menu", ".jpg", ".png"));
        // The ".2" is part of the name and must not be taken for an extension.
        Assert.Equal("from the second root", Resources.LoadText("Texts/v1.2"));
        Assert.Equal(["Texts/menu", "Texts/v1.2"], Resources.List("Texts"));
        Assert.Equal(["Texts/menu"], Resources.List("Texts/", ".png"));

        // A missing file, a wildcard, a folder, a missing folder and an empty path are simply not
        // found, which is not worth a log entry.
        Assert.All(["Texts/later", "Texts/*", "Texts", "none/menu", ""], path => Assert.Null(Resources.LoadBytes(path)));
        // The same path failed just before, so a miss must not be remembered.
        Write("pack/Texts/later.txt", "new");
        Assert.Equal("new", Resources.LoadText("Texts/later"));
        Assert.Empty(Logged);
    }

    [Theory]
    [InlineData("../secret")]
    [InlineData("Texts/../../secret")]
    [InlineData("Texts/.. /secret")]
    [InlineData("..\\secret")]
    [InlineData("C:secret")]
    [InlineData("/Texts/menu")]
    public void A_path_that_could_lead_out_is_refused(string path)
    {
        Assert.Null(Resources.LoadText(path));
        Assert.Null(DataFolder.Resolve(path));
        // Both calls refuse the path, but together they may log only once.
        Assert.Contains(path, Assert.Single(Logged).Message);
    }

    [LinuxFact]
    public void No_link_leads_out_of_a_root()
    {
        // The targets exist, so following either link would find the secret.
        File.CreateSymbolicLink($"{folder}/pack/leak.txt", $"{folder}/secret.txt");
        Directory.CreateSymbolicLink($"{folder}/pack/outside", folder);

        Assert.Null(Resources.LoadText("leak"));
        Assert.Null(Resources.LoadText("outside/secret"));
        Assert.Empty(Resources.List("outside"));
    }

    private void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName($"{folder}/{path}")!);
        File.WriteAllText($"{folder}/{path}", text);
    }
}
