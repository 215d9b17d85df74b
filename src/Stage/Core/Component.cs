using System.Collections;

namespace Stage;

/// <summary>
/// A piece of behaviour on a scene object. It overrides the callbacks it needs; an error in one is logged and the
/// frame goes on. Components are created in no promised order: wait on another's ready flag.
/// </summary>
public abstract class Component : IDestroyable
{
    private bool isCreated;
    private bool isRemoved;
    private bool isBuried;

    public SceneObject Owner { get; private set; } = null!;

    /// <summary>A disabled component gets no frame callbacks. Its routines go on.</summary>
    public bool Enabled
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            if (Owner is not null)
            {
                Owner.Touch();
                FollowOwner();
            }
        }
    } = true;

    /// <summary>True from <see cref="OnEnable"/> to <see cref="OnDisable"/>.</summary>
    public bool IsRunning { get; private set; }

    public bool IsDestroyed => isRemoved || Owner is { IsDestroyed: true };

    internal bool HadFirstFrame { get; set; }

    /// <summary>The frame lists this component stands in.</summary>
    internal Callback Listed { get; set; }

    internal List<Routine>? Routines { get; set; }

    /// <summary>Runs the routine up to its first wait. On an inactive object it does not run at all.</summary>
    public Routine StartRoutine(IEnumerator steps) => Routine.Start(this, steps);

    public void StopAllRoutines()
    {
        while (Routines is { Count: > 0 })
        {
            Routines[^1].Stop();
        }
    }

    /// <summary>Takes this component off its object at once; its last callback comes at the end of the frame.</summary>
    public void Destroy() => Lifecycle.BuryLater(Remove());

    /// <summary>As <see cref="Destroy"/>, with the last callback inside this call.</summary>
    public void DestroyNow() => Lifecycle.Bury(Remove());

    public override string ToString() => $"{GetType().Name} of \"{Owner}\"";

    internal void AttachTo(SceneObject owner)
    {
        if (Owner is not null)
        {
            throw new InvalidOperationException($"{this} cannot be added to a second object.");
        }

        Owner = owner;
        OnAttached();
    }

    /// <summary>Gives the callbacks that are due after the object or the component was switched on or off.</summary>
    internal void FollowOwner()
    {
        if (!isCreated && IsOnLiveObject())
        {
            if (Lifecycle.TryHold(this))
            {
                return;
            }

            isCreated = true;
            Call(Callback.Create);
        }

        bool shouldRun = isCreated && Enabled && IsOnLiveObject();
        if (shouldRun != IsRunning)
        {
            IsRunning = shouldRun;
            Lifecycle.Follow(this);
            Call(shouldRun ? Callback.Enable : Callback.Disable);
        }

        if (!IsOnLiveObject())
        {
            StopAllRoutines();
        }
    }

    internal bool IsOnLiveObject() => Owner.IsActiveInHierarchy && !isRemoved;

    internal void Bury()
    {
        if (isCreated && !isBuried)
        {
            isBuried = true;
            Call(Callback.Destroy);
        }
    }

    internal void Call(Callback callback, bool flag = false)
    {
        try
        {
            Dispatch(callback, flag);
        }
        catch (Exception error)
        {
            Log.Error($"{this} failed in On{callback}", error);
        }
    }

    /// <summary>
    /// Inside the call that adds the component, active or not: the place to add components that this one needs.
    /// </summary>
    protected virtual void OnAttached() { }

    /// <summary>Once, when the object is active for the first time.</summary>
    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    /// <summary>Once, before the first frame callback.</summary>
    protected virtual void OnFirstFrame() { }

    protected virtual void OnPhysicsStep() { }

    protected virtual void OnUpdate() { }

    /// <summary>Each frame, after all updates, routines and clips, before layout and drawing.</summary>
    protected virtual void OnAfterUpdate() { }

    /// <summary>The program was put away or came back. It also comes back once, after its first frame.</summary>
    protected virtual void OnPauseChanged(bool paused) { }

    protected virtual void OnFocusChanged(bool focused) { }

    protected virtual void OnQuit() { }

    protected virtual void OnDisable() { }

    /// <summary>Once, and only after <see cref="OnCreate"/>.</summary>
    protected virtual void OnDestroy() { }

    private Component[] Remove()
    {
        if (IsDestroyed)
        {
            return [];
        }

        isRemoved = true;
        Owner.Detach(this);
        FollowOwner();
        return [this];
    }

    private void Dispatch(Callback callback, bool flag)
    {
        switch (callback)
        {
            case Callback.Create: OnCreate(); break;
            case Callback.Enable: OnEnable(); break;
            case Callback.FirstFrame: OnFirstFrame(); break;
            case Callback.PhysicsStep: OnPhysicsStep(); break;
            case Callback.Update: OnUpdate(); break;
            case Callback.AfterUpdate: OnAfterUpdate(); break;
            case Callback.PauseChanged: OnPauseChanged(flag); break;
            case Callback.FocusChanged: OnFocusChanged(flag); break;
            case Callback.Quit: OnQuit(); break;
            case Callback.Disable: OnDisable(); break;
            case Callback.Destroy: OnDestroy(); break;
        }
    }
}
