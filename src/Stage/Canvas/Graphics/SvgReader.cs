/*
 * Turns SVG markup into VectorArt in two steps: PicturesIn splits a file into named elements, and
 * Read walks one of them down to its paths. Each path yields up to two shapes, a fill and then a
 * stroke. Attributes are looked up through the ancestors, so the elements must stay attached to
 * their document. What cannot be drawn raises a FormatException, which callers have to expect
 * beside the XmlException of malformed XML.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// Reads the part of SVG that icons need: paths with fill and stroke, straight in the file or in named symbols.
/// Anything else that would show is an error rather than a silent gap.
/// </summary>
internal static class SvgReader
{
    private static readonly string[] Unseen = ["symbol", "defs", "title", "desc", "metadata"];

    /// <summary>The named symbols of a file or, where it has none, its one picture under the empty name.</summary>
    public static Dictionary<string, XElement> PicturesIn(Stream file)
    {
        // A file with a DOCTYPE fails here with an XmlException.
        using var reader = XmlReader.Create(file, new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
        XElement root = XElement.Load(reader);
        Dictionary<string, XElement> pictures = [];
        // Comparing local names finds symbols whatever their namespace, at any depth below the
        // root. Of two with the same id, the later one wins.
        foreach (XElement symbol in root.Descendants().Where(element => element.Name.LocalName == "symbol"))
        {
            pictures[(string?)symbol.Attribute("id") ?? throw new FormatException("A symbol has no id.")] = symbol;
        }

        return pictures.Count > 0 ? pictures : new() { [""] = root };
    }

    public static VectorArt Read(XElement picture)
    {
        // The pattern wants exactly four numbers with a positive size, since drawing divides by
        // width and height. A symbol without a viewBox takes that of the element around it.
        if (Numbers(Inherited(picture, "viewBox")) is not [var x, var y, > 0 and var width, > 0 and var height])
        {
            throw new FormatException("The viewBox is missing or empty.");
        }

        // The spread runs the lazy iterators at once, so their errors surface in this call and not
        // later, while drawing.
        return new VectorArt(SKRect.Create(x, y, width, height), [.. ShapesIn(picture)]);
    }

    private static IEnumerable<VectorShape> ShapesIn(XElement parent) => parent.Elements().SelectMany(ShapesOfAny);

    /// <summary>
    /// The transform case must stay first, or a moved path or group would be drawn in the wrong
    /// place.
    /// </summary>
    private static IEnumerable<VectorShape> ShapesOfAny(XElement element) => element.Name.LocalName switch
    {
        _ when element.Attribute("transform") is not null => throw new FormatException("A transform cannot be drawn."),
        "path" => ShapesOfPath(element),
        "g" => ShapesIn(element),
        var name when Unseen.Contains(name) => [],
        var name => throw new FormatException($"<{name}> cannot be drawn; only paths can."),
    };

    private static IEnumerable<VectorShape> ShapesOfPath(XElement element)
    {
        SKPath path = SKPath.ParseSvgPathData((string?)element.Attribute("d") ?? "")
            ?? throw new FormatException("A path is malformed.");
        path.FillType = Inherited(element, "fill-rule") == "evenodd" ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
        float opacity = Number(element, "opacity");
        // With no fill given, the path takes the image's colour. An opacity of 0.5 and a
        // fill-opacity of 0.4 give 0.2.
        if ((Inherited(element, "fill") ?? "currentColor") is not "none" and var fill)
        {
            yield return new VectorShape(path, OwnColor(fill), opacity * Number(element, "fill-opacity"));
        }

        // The stroke comes after the fill and so lies on top. A width of zero must not pass,
        // because VectorShape takes it to mean a filled path.
        if (Inherited(element, "stroke") is { } stroke and not "none" && Number(element, "stroke-width") is > 0 and var width)
        {
            float[] dashes = Numbers(Inherited(element, "stroke-dasharray"));
            yield return new VectorShape(path, OwnColor(stroke), opacity * Number(element, "stroke-opacity"), width)
            {
                Cap = Choice<SKStrokeCap>(element, "stroke-linecap"),
                Join = Choice<SKStrokeJoin>(element, "stroke-linejoin"),
                Dashes = dashes.Length > 0 ? SKPathEffect.CreateDash([.. dashes, .. dashes], 0) : null,
            };
        }
    }

    private static Color? OwnColor(string paint) => paint switch
    {
        "currentColor" => null,
        _ when SKColor.TryParse(paint, out SKColor color) => Color.FromBytes(color.Red, color.Green, color.Blue),
        _ => throw new FormatException($"\"{paint}\" is no colour."),
    };

    /// <summary>
    /// The nearest value wins, from the element itself up to the root of the file; null when none
    /// has the attribute.
    /// </summary>
    private static string? Inherited(XElement? element, string name) =>
        element is null ? null : (string?)element.Attribute(name) ?? Inherited(element.Parent, name);

    /// <summary>
    /// A missing or unknown word gives the enum's zero value: a butt cap or a miter join, which are
    /// also SVG's defaults.
    /// </summary>
    private static T Choice<T>(XElement element, string name)
        where T : struct, Enum => Enum.TryParse(Inherited(element, name), ignoreCase: true, out T choice) ? choice : default;

    /// <summary>
    /// Anything but exactly one number counts as 1, which suits opacities and stroke width, whose
    /// SVG default is 1.
    /// </summary>
    private static float Number(XElement element, string name) => Numbers(Inherited(element, name)) is [var value] ? value : 1;

    private static float[] Numbers(string? list) => list is null or "none"
        ? []
        : Array.ConvertAll(list.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries), ParseNumber);

    /// <summary>
    /// The invariant culture keeps "1.5" the same number on systems that write a decimal comma.
    /// Text with a unit, such as "2px", throws a FormatException.
    /// </summary>
    private static float ParseNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
