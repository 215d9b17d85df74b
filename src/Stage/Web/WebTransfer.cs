namespace Stage.Web;

/// <summary>A call that is under way. A routine yields it to wait; it is done only ever on the frame's thread.</summary>
public sealed class WebTransfer : Wait
{
    private static readonly HashSet<WebTransfer> underWay = [];

    private readonly Action cancel;
    private volatile float progress;

    static WebTransfer() => World.Cleared += () =>
    {
        underWay.ToList().ForEach(transfer => transfer.Cancel());
        underWay.Clear();
    };

    private WebTransfer(Action cancel)
        : base(ResumePoint.Update)
    {
        this.cancel = cancel;
        CanBeSkipped = true;
    }

    /// <summary>A test that moves the clock lets real time pass meanwhile.</summary>
    public static bool AnyUnderWay => underWay.Count > 0;

    /// <summary>None until it is done.</summary>
    public WebReply? Reply { get; private set; }

    public bool IsDone => Reply is not null;

    /// <summary>From 0 to 1. It stays 0 until the end if the server does not say how much is to come.</summary>
    public float Progress => progress;

    internal override bool IsOver => IsDone;

    /// <summary>Never throws: every failure is in the reply.</summary>
    public static WebTransfer Start(WebCall call)
    {
        var cancellation = new CancellationTokenSource();
        var transfer = new WebTransfer(cancellation.Cancel);
        underWay.Add(transfer);
        Task.Run(async () =>
        {
            WebReply reply = await WebExchange.Send(call, share => transfer.progress = share, cancellation.Token);
            Background.Post(() =>
            {
                underWay.Remove(transfer);
                transfer.Reply = reply;
            });
        });
        return transfer;
    }

    /// <summary>The reply follows in a later frame, once a half-written file is gone.</summary>
    public void Cancel() => cancel();
}
