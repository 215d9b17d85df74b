namespace Stage;

/// <summary>A result that is still on its way. A routine yields it to wait; it is done only ever on the frame's thread.</summary>
public sealed class Pending<T> : Wait
{
    public Pending()
        : base(ResumePoint.Update) => CanBeSkipped = true;

    public bool IsDone { get; private set; }

    /// <summary>The default value until it is done, and when it failed.</summary>
    public T? Result { get; private set; }

    /// <summary>Why it failed. Nothing has been logged: that is for whoever knows what was asked for.</summary>
    public Exception? Error { get; private set; }

    internal override bool IsOver => IsDone;

    public void Complete(T? result) => (Result, IsDone) = (result, true);

    public void Fail(Exception error) => (Error, IsDone) = (error, true);
}
