namespace Journeys.Tests.Driver;

/// <summary>An empty folder that goes with its test.</summary>
public sealed class ScratchFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("orvalis-journey-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
