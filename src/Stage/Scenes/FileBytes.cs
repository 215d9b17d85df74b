using System.Buffers;
using System.Runtime.InteropServices;

namespace Stage.Scenes;

/// <summary>
/// A whole file in memory that goes back to the system as soon as it is disposed. The garbage collector would sit on a
/// scene's hundred megabytes for the rest of the session.
/// </summary>
internal sealed unsafe class FileBytes : MemoryManager<byte>
{
    private byte* first;
    private int length;

    private FileBytes(int length)
    {
        first = (byte*)NativeMemory.Alloc((nuint)length);
        this.length = length;
    }

    public static FileBytes Read(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0);
        if (!file.CanSeek)
        {
            throw new IOException("it comes through a pipe; save it as a file first");
        }

        var bytes = new FileBytes(file.Length <= Array.MaxLength ? (int)file.Length : throw new InsufficientMemoryException());
        try
        {
            bytes.length = file.ReadAtLeast(bytes.GetSpan(), bytes.length, throwOnEndOfStream: false);
            return bytes;
        }
        catch
        {
            bytes.Dispose(disposing: true);
            throw;
        }
    }

    public override Span<byte> GetSpan() => new(first, length);

    public override MemoryHandle Pin(int elementIndex = 0) => new(first + elementIndex);

    public override void Unpin()
    {
        // It never moves.
    }

    protected override void Dispose(bool disposing)
    {
        NativeMemory.Free(first);
        first = null;
        length = 0;
    }
}
