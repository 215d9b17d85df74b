namespace Orvalis.ContentKit.Anatomy;

/// <summary>A place where the body teaches something false.</summary>
/// <param name="What">The rest of a sentence that begins with the structure, with the measure of the fault.</param>
internal sealed record Breach(SceneRow Structure, string What)
{
    public override string ToString() => $"{Structure.DisplayName} ({Structure.Id}) {What}";
}
