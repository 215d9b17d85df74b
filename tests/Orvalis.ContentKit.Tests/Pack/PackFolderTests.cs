namespace Orvalis.ContentKit.Tests.Pack;

public sealed class PackFolderTests : IDisposable
{
    private readonly ScratchFolder pack = new();

    public void Dispose() => pack.Dispose();

    [Fact]
    public void Only_what_differs_is_written_and_what_is_no_longer_wanted_goes()
    {
        PackFolder.Update(pack.Path, Files(("kept.json", "same"), ("changed.json", "old"), ("gone/stale.json", "")));
        File.SetLastWriteTimeUtc(pack["kept.json"], DateTime.UnixEpoch);

        int changes = PackFolder.Update(pack.Path, Files(("kept.json", "same"), ("changed.json", "new")));

        Assert.Equal(2, changes);
        Assert.Equal([PackFolder.DataRoot, "changed.json", "kept.json"], PackFolder.FilesIn(pack.Path));
        Assert.Equal("new", File.ReadAllText(pack["changed.json"]));
        Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(pack["kept.json"]));
        Assert.False(Directory.Exists(pack["gone"]));
    }

    [Fact]
    public void A_build_that_breaks_off_leaves_no_data_root_and_the_next_one_mends_the_pack()
    {
        PackFolder.Update(pack.Path, Files(("a.json", "old")));

        // One name cannot be both a file and a folder.
        Assert.ThrowsAny<Exception>(() => PackFolder.Update(pack.Path, Files(("a.json", "old"), ("a.json/b.json", ""))));
        Assert.False(File.Exists(pack[PackFolder.DataRoot]));

        PackFolder.Update(pack.Path, Files(("a.json", "old")));
        Assert.Equal([PackFolder.DataRoot, "a.json"], PackFolder.FilesIn(pack.Path));
    }

    [Fact]
    public void A_folder_of_other_things_is_not_emptied()
    {
        File.WriteAllText(pack["thesis.txt"], "three years");

        Assert.Throws<IOException>(() => PackFolder.Update(pack.Path, Files()));
        Assert.Equal(["thesis.txt"], PackFolder.FilesIn(pack.Path));
    }

    [Fact]
    public void What_a_link_leads_to_is_not_deleted()
    {
        using var elsewhere = new ScratchFolder();
        File.WriteAllText(elsewhere["thesis.txt"], "three years");
        PackFolder.Update(pack.Path, Files(("old.json", "")));
        Directory.CreateSymbolicLink(pack["link"], elsewhere.Path);

        PackFolder.Update(pack.Path, Files());

        Assert.True(File.Exists(elsewhere["thesis.txt"]));
        Assert.False(File.Exists(pack["old.json"]));
    }

    private static PackFiles Files(params (string Path, string Text)[] contents)
    {
        var files = new PackFiles();
        files.AddText(PackFolder.DataRoot, "{}");
        Array.ForEach(contents, file => files.AddText(file.Path, file.Text));
        return files;
    }
}
