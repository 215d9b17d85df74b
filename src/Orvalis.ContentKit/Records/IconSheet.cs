/*
 * Reads a sheet of SVG symbols and writes them out again as single pictures or as sheets. The
 * constructor indexes the symbols by id and rejects one without a viewBox or with an id already
 * used, so the writing methods can rely on both. A name asked for by a table goes through Named,
 * which blames an unknown one on the row that asked.
 */
using System.Xml;
using System.Xml.Linq;

namespace Orvalis.ContentKit.Records;

/// <summary>The drawings of icons.svg, each of which can become a picture file of its own.</summary>
public sealed class IconSheet
{
    public const string Resource = UI.Icons.SheetPath;

    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    private readonly Dictionary<string, XElement> symbols = [];

    public IconSheet(string path)
    {
        foreach (XElement symbol in Load(path).Descendants(Svg + "symbol"))
        {
            string id = symbol.Attribute("id")?.Value ?? "";
            // TryAdd comes last, so a symbol is entered only once its id and viewBox are known to
            // exist; it returns false for an id seen before.
            if (id.Length == 0 || symbol.Attribute("viewBox") is null || !symbols.TryAdd(id, symbol))
            {
                throw new TableException(
                    path, ((IXmlLineInfo)symbol).LineNumber, "a symbol needs a viewBox and an id of its own");
            }
        }
    }

    /// <summary>The name of a symbol that a line of a table asks for.</summary>
    public string Named(string symbol, TableRow naming) =>
        symbols.ContainsKey(symbol) ? symbol : throw naming.Error($"there is no symbol \"{symbol}\" in icons.svg");

    public void WritePicture(PackFiles files, string resource, string symbol, TableRow naming)
    {
        XElement drawing = symbols[Named(symbol, naming)];
        // The viewBox and the child elements still belong to the symbol, and LINQ to XML copies
        // nodes that already have a parent, so the symbol stays whole for later pictures and
        // sheets.
        var picture = new XElement(Svg + "svg", drawing.Attribute("viewBox"), drawing.Elements());
        files.AddText(resource + ".svg", picture.ToString(SaveOptions.DisableFormatting));
    }

    /// <summary>A sheet of the symbols whose names begin so.</summary>
    public void WriteSheet(PackFiles files, string resource, string prefix = "")
    {
        // Case counts in the comparison, and a prefix that no symbol has gives an empty sheet, not
        // an error.
        var chosen = symbols.Where(symbol => symbol.Key.StartsWith(prefix, StringComparison.Ordinal));
        var sheet = new XElement(Svg + "svg", chosen.Select(symbol => symbol.Value));
        files.AddText(resource + ".svg", sheet.ToString(SaveOptions.DisableFormatting));
    }

    public static XDocument Load(string path)
    {
        try
        {
            // Without SetLineInfo the elements would carry no line numbers, and the constructor
            // could not say where a wrong symbol stands.
            return XDocument.Load(path, LoadOptions.SetLineInfo);
        }
        catch (Exception error) when (error is XmlException or IOException)
        {
            throw new TableException(path, (error as XmlException)?.LineNumber ?? 1, error.Message);
        }
    }
}
