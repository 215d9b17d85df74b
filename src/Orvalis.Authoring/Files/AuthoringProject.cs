using System.Xml;
using System.Xml.Linq;

namespace Orvalis.Authoring;

/// <summary>The folder that the jobs read their files from and write their reports to.</summary>
public sealed class AuthoringProject(string folder)
{
    public string Folder { get; } = Path.GetFullPath(folder);

    public string DataFolder => Path.Join(Folder, "Assets");

    public string ResourceFolder => Path.Join(DataFolder, "Resources");

    public string CsvFolder => Path.Join(ConvertersFolder, "CSVs");

    public string QuizFolder => Path.Join(ConvertersFolder, "quizfix");

    public string SubtitleFolder => Path.Join(ConvertersFolder, "subtitleJsons");

    public string ProblemsFile => Path.Join(Folder, "problemEntries.txt");

    private string ConvertersFolder => Path.Join(DataFolder, "Editor", "ContentfulConverters");

    /// <summary>Full paths, in an order that is the same on every system: sets and numbers follow it.</summary>
    public static List<string> FilesIn(string folder, string pattern) => Directory.Exists(folder)
        ? [.. Directory.GetFiles(folder, pattern).Order(StringComparer.Ordinal)]
        : throw JobStoppedException.At(folder, "there is no such folder.");

    /// <summary>The lines of a UTF-8 file.</summary>
    public static string[] ReadLines(string file)
    {
        string[] lines = File.ReadAllLines(Existing(file));
        int broken = Array.FindIndex(lines, line => line.Contains('\uFFFD'));
        return broken < 0 ? lines : throw JobStoppedException.At(file, broken + 1, "the text is not UTF-8.");
    }

    /// <summary>The root element, with line numbers. A document type is refused.</summary>
    public static XElement ReadXml(string file)
    {
        try
        {
            using FileStream stream = File.OpenRead(Existing(file));
            using var reader = XmlReader.Create(stream, new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
            return XDocument.Load(reader, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException error)
        {
            throw JobStoppedException.At(file, Math.Max(1, error.LineNumber), error.Message);
        }
    }

    public static JobStoppedException FaultAt(string file, XElement element, string fault) =>
        JobStoppedException.At(file, ((IXmlLineInfo)element).LineNumber, fault);

    public static string RequireAttribute(string file, XElement element, string name) =>
        element.Attribute(name)?.Value ?? throw FaultAt(file, element, $"<{element.Name}> has no \"{name}\".");

    /// <summary>
    /// The file of a resource path, which has no extension; any will do when none is named. Such paths are made from titles
    /// and IDs of the service, so one that could lead out of the folder finds nothing.
    /// </summary>
    public string? LocateResource(string path, params string[] extensions)
    {
        if (path.AsSpan().ContainsAny('\\', ':', '\0') || path.Split('/').Any(name => name.AsSpan().Trim(". ").IsEmpty))
        {
            Log.Error($"The path \"{path}\" was refused: it could lead out of the project.");
            return null;
        }

        string stem = Path.Join(ResourceFolder, path), parent = Path.GetDirectoryName(stem)!;
        return extensions.Length > 0 || !Directory.Exists(parent)
            ? extensions.Select(extension => stem + extension).FirstOrDefault(File.Exists)
            : Directory.EnumerateFiles(parent)
                .FirstOrDefault(file => Path.GetFileNameWithoutExtension(file) == Path.GetFileName(stem));
    }

    /// <summary>None when it is missing. One that is damaged stops the job.</summary>
    public Texture? LoadPicture(string path) => LocateResource(path, ".png", ".jpg", ".jpeg") is { } file
        ? Texture.TryDecode(File.ReadAllBytes(file)) ?? throw JobStoppedException.At(file, "the picture cannot be read.")
        : null;

    private static string Existing(string file) =>
        File.Exists(file) ? file : throw JobStoppedException.At(file, "there is no such file.");
}
