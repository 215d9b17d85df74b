using System.Runtime.InteropServices;

namespace Stage.Hosting;

/// <summary>Tunes the C library's allocator for the software renderer.</summary>
internal static class NativeHeap
{
    private const int TrimThreshold = -1;
    private const int MappingThreshold = -3;

    /// <summary>
    /// By default glibc hands the renderer's buffers back to the system after every frame, which can double its time.
    /// </summary>
    public static unsafe void KeepFreedMemory()
    {
        if (OperatingSystem.IsLinux()
            && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out nint address))
        {
            var setOption = (delegate* unmanaged<int, int, int>)address;
            setOption(TrimThreshold, 1 << 30);
            setOption(MappingThreshold, 1 << 25);
        }
    }
}
