using System.Runtime.CompilerServices;
using Stage.Hosting;

namespace Orvalis.Desktop;

/// <summary>What must be known about the machine before the first line of the program runs.</summary>
internal static class EarlyChecks
{
    [ModuleInitializer]
    internal static void Run() => SystemRequirements.ExitWithoutRuntimeLibraries();
}
