using System.Buffers;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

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
        using SafeFileHandle file = File.OpenHandle(path);
        long size = RandomAccess.GetLength(file);
        var bytes = new FileBytes(size <= Array.MaxLength ? (int)size : throw new InsufficientMemoryException());
        try
        {
            int done = 0;
            while (done < size && RandomAccess.Read(file, bytes.GetSpan()[done..], done) is > 0 and var count)
            {
                done += count;
            }

            bytes.length = done;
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
