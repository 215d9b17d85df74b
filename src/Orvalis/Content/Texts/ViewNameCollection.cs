using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Orvalis.Content;

/// <summary>Names of views, kept as an XML document.</summary>
public sealed class ViewNameCollection
{
    public List<ViewNameObject> names = [];

    /// <summary>Null when the resource is missing or is no such document.</summary>
    public static ViewNameCollection? Load(string path)
    {
        if (Resources.LoadText(path) is not { } text)
        {
            return null;
        }

        try
        {
            // A reader made this way refuses document types, and with them entities that name other files.
            using var reader = XmlReader.Create(new StringReader(text));
            XElement? root = XDocument.Load(reader).Element("viewNames");
            return root is null ? null : new ViewNameCollection { names = [.. root.Elements("name").Select(ReadName)] };
        }
        catch (XmlException error)
        {
            Log.Error($"Cannot read {path}: {error.Message}");
            return null;
        }
    }

    public void Save(string filePath)
    {
        using var writer = XmlWriter.Create(filePath, new() { Indent = true, Encoding = new UTF8Encoding(false) });
        new XElement("viewNames", names.Select(WriteName)).Save(writer);
    }

    private static ViewNameObject ReadName(XElement name) =>
        new((string?)name.Attribute("system"), (string?)name.Attribute("id"), (string?)name.Attribute("value"));

    private static XElement WriteName(ViewNameObject name)
    {
        var element = new XElement("name");
        element.SetAttributeValue("system", name.system);
        element.SetAttributeValue("id", name.id);
        element.SetAttributeValue("value", name.value);
        return element;
    }
}
