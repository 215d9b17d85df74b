using System.Threading.Channels;

namespace Stage.Video;

/// <summary>
/// The raw output of one run of ffmpeg, read ahead in pieces of one size. While nobody takes them the decoder waits, and
/// when our process is gone its next write ends it.
/// </summary>
internal sealed class DecodedPieces : IDisposable
{
    private readonly Channel<ArraySegment<byte>> filled = Channel.CreateUnbounded<ArraySegment<byte>>();
    private readonly Channel<byte[]> spare = Channel.CreateUnbounded<byte[]>();
    private readonly CancellationTokenSource ending = new();

    public DecodedPieces(string[] arguments, int pieceSize, int piecesAhead)
    {
        CancellationToken ended = ending.Token;
        new Thread(() => Read(arguments, pieceSize, piecesAhead, ended)) { IsBackground = true, Name = "Movie decoder" }.Start();
    }

    /// <summary>All has been taken and no more will come.</summary>
    public bool IsOver => filled.Reader.Completion.IsCompleted;

    /// <summary>Why the decoder stopped, if it did not simply reach the end.</summary>
    public string? Failure { get; private set; }

    /// <summary>Hands over the next piece, which is good only during the call. The last one may be short.</summary>
    public bool TryTake(Action<ReadOnlySpan<byte>> use)
    {
        if (!filled.Reader.TryRead(out ArraySegment<byte> piece))
        {
            return false;
        }

        use(piece);
        spare.Writer.TryWrite(piece.Array!);
        return true;
    }

    /// <summary>Blocks until there is a piece or the end; false if the decoder stays silent for too long.</summary>
    public bool WaitForNews() => filled.Reader.WaitToReadAsync().AsTask().Wait(VideoFile.Patience);

    public void Dispose()
    {
        ending.Cancel();
        ending.Dispose();
    }

    private void Read(string[] arguments, int pieceSize, int piecesAhead, CancellationToken ended)
    {
        try
        {
            using var decoder = new ExternalTool("ffmpeg", arguments, ended);
            for (int made = 0, count = pieceSize; count == pieceSize; made++)
            {
                byte[] buffer = made < piecesAhead
                    ? new byte[pieceSize]
                    : spare.Reader.ReadAsync(ended).AsTask().GetAwaiter().GetResult();
                count = decoder.Output.ReadAtLeast(buffer, pieceSize, throwOnEndOfStream: false);
                if (count > 0)
                {
                    filled.Writer.TryWrite(new ArraySegment<byte>(buffer, 0, count));
                }
            }

            decoder.Finish();
        }
        catch (Exception error) when (error is IOException or OperationCanceledException)
        {
            Failure = error.Message;
        }
        finally
        {
            filled.Writer.Complete();
        }
    }
}
