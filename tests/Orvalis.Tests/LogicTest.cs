using Stage.Tests;

namespace Orvalis.Tests;

/// <summary>Gives a test an empty world, settings in memory and a content pack of its own to fill.</summary>
[Collection(WorldCollection)]
public abstract class LogicTest : StageTest
{
    /// <summary>There is one world in a process: every test that touches it belongs to this collection.</summary>
    public const string WorldCollection = "World";

    protected LogicTest()
    {
        Directory.CreateDirectory(PackFolder);
        Resources.AddRoot(PackFolder);
    }

    /// <summary>A folder that goes with the test. It holds the pack and is no resource root itself.</summary>
    protected string TestFolder { get; } = Directory.CreateTempSubdirectory("orvalis-").FullName;

    protected string PackFolder => Path.Combine(TestFolder, "pack");

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(TestFolder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Puts a component on a new object of its own.</summary>
    protected static T Start<T>()
        where T : Component, new() => new SceneObject(typeof(T).Name).Add<T>();

    /// <summary>Puts a text resource into the pack.</summary>
    protected void Ship(string path, string text, string extension = ".txt")
    {
        string file = Path.Combine(PackFolder, path + extension);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    protected void Ship(string path, ContentfulEntryJSON record) => Ship(path, record.ToFileText());

    protected void ShipTexts(string language, params (string Key, string? Text)[] texts)
    {
        UITextJSON[] records = [.. texts.Select(entry => new UITextJSON { fields = { id = entry.Key, text = entry.Text } })];
        Ship(ContentPaths.UIText(language), new UITextListJSON { fields = { uiText = records } });
    }

    /// <summary>Starts the localisation in a language and lets it read its texts.</summary>
    protected static LocalizationManager StartLocalization(string language = Languages.English)
    {
        Settings.SetText(LocalizationManager.LanguageKey, language);
        LocalizationManager manager = Start<LocalizationManager>();
        RunFrames();
        return manager;
    }
}
