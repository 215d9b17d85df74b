using System.Text;
using System.Xml;
using System.Xml.Linq;
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>A saved view, tour or notecard in the XML form of earlier versions. It is read once, and converted.</summary>
public abstract class LibraryEntry : MenuObject
{
    public int creationOrder = -1;
    public string thumbFileName = "";
    public string? fileID;

    private Texture? thumb;

    /// <summary>The file that it was read from. What that file says about its own name is not trusted.</summary>
    private string? source;

    protected LibraryEntry() { }

    protected LibraryEntry(string name)
    {
        (this.name, fileID) = (name, ShareableContent.NewID());
        thumbFileName = fileID + "_t.png";
    }

    public static string Folder => Path.Combine(DataFolder.Location, "ViewsAndNotecards");

    public override string thumbStr => thumbFileName;

    public abstract string entryTypeString { get; }

    protected abstract string Extension { get; }

    /// <summary>Itself, and the pictures that go with it.</summary>
    protected virtual string[] Files => [GetPath(), GetThumbPath()];

    /// <summary>None for a file of another kind, and, with a line in the log, for a damaged one.</summary>
    public static LibraryEntry? Read(string path) => Path.GetExtension(path) switch
    {
        ViewLibraryEntry.FileExtension => ViewLibraryEntry.Deserialize(path),
        TourLibraryEntry.FileExtension => TourLibraryEntry.Deserialize(path),
        NotecardLibraryEntry.FileExtension => Read<NotecardLibraryEntry>(path),
        _ => null,
    };

    public static bool CreateFolders() => LibraryFiles.Try("Cannot create the older library's folders:", () =>
    {
        Directory.CreateDirectory(Path.Combine(Folder, "thumbs"));
        Directory.CreateDirectory(Path.Combine(Folder, "imgs"));
    });

    public virtual bool UseThumbnailIcon() => false;

    public virtual QuickviewJSON? GetQuickviewJSON() => null;

    public override Texture? LoadThumbTex() => thumb ??= LibraryFiles.ReadPicture(GetThumbPath());

    public string GetPath() => source ?? Path.Combine(Folder, LibraryFiles.NameOnly(fileID) + Extension);

    public string GetThumbPath() => Path.Combine(Folder, "thumbs", LibraryFiles.NameOnly(thumbFileName));

    public virtual bool Save()
    {
        var root = new XElement(GetType().Name, Element("name", name), Element("category", category == "" ? null : category),
            Element("index", index),
            Element("creationOrder", creationOrder), Element("thumbFileName", thumbFileName), Element("fileID", fileID),
            OwnElements());
        byte[] file = Encoding.UTF8.GetBytes($"{new XDeclaration("1.0", "utf-8", null)}\n{root}");
        return CreateFolders() && LibraryFiles.Try(ShareableContent.SaveFailure, () => SafeFile.Write(GetPath(), file));
    }

    public bool Delete() => LibraryFiles.Try("Cannot delete an entry of the older library:", () => LibraryFiles.DeleteAll(Files));

    protected static XElement? Element(string name, object? value) => value is null ? null : new XElement(name, value);

    protected static string TextIn(XElement element) => element.Value.Replace("\n", "");

    /// <exception cref="FormatException">It is no whole number.</exception>
    protected static int NumberIn(string text) =>
        Numbers.TryParse(text, out int number) ? number : throw new FormatException($"\"{text}\" is no whole number.");

    protected static T? Read<T>(string path)
        where T : LibraryEntry, new()
    {
        const int deepestField = 3;
        try
        {
            var safe = new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };
            byte[] file = LibraryFiles.Read(path) ?? [];

            // Building a tree of absurd depth would take minutes, and asking for its text would overflow the stack.
            using (var scout = XmlReader.Create(new MemoryStream(file), safe))
            {
                while (scout.Read())
                {
                    if (scout.Depth > 10 * deepestField)
                    {
                        throw new FormatException("It is nested too deeply.");
                    }
                }
            }

            using var reader = XmlReader.Create(new MemoryStream(file), safe);
            var entry = new T { source = path };
            foreach (XElement element in XDocument.Load(reader).Descendants().Where(element => element.Nodes().Any()))
            {
                entry.Take(element.Name.LocalName, element);
            }

            entry.fileID ??= Path.GetFileNameWithoutExtension(path);
            return entry.IsWhole() ? entry : throw new FormatException("It holds nothing to show.");
        }
        catch (Exception error) when (error is XmlException or FormatException or ArgumentException)
        {
            Log.Warning($"{path} cannot be read and is left alone: {error.Message}");
            return null;
        }
    }

    protected abstract bool IsWhole();

    protected abstract XElement?[] OwnElements();

    /// <summary>Takes the value of an element that is not empty, if it is one of this kind's fields.</summary>
    protected virtual void Take(string field, XElement element)
    {
        switch (field)
        {
            case nameof(name): name = TextIn(element); break;
            case nameof(index): index = NumberIn(TextIn(element)); break;
            case nameof(creationOrder): creationOrder = NumberIn(TextIn(element)); break;
            case nameof(thumbFileName): thumbFileName = TextIn(element); break;
            case nameof(fileID): fileID = TextIn(element); break;
        }
    }
}
