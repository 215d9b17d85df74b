/*
 * Reads a resource compiled into this assembly to its end and returns it as text.
 */
namespace Orvalis.Server;

internal static class Embedded
{
    public static string Text(string name)
    {
        using var reader = new StreamReader(typeof(Embedded).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadToEnd();
    }
}
