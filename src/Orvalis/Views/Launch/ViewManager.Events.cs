namespace Orvalis.Views;

// The six events of a launch, in their order. A handler that fails is logged, and the launch goes on with the next.
public partial class ViewManager
{
    public delegate void OnHandleLeavingView();

    public delegate void OnCleanAppForNewView(int subviewLayer);

    public delegate void OnPrepareForNewView();

    /// <param name="subviewLayer">0 for a view that is its own root.</param>
    /// <param name="hasRootChanged">False for a step from one subview to another.</param>
    /// <param name="viewModifyAction">What the caller wants done to the copy that is kept of the view.</param>
    public delegate void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction);

    /// <param name="isSubview">The view lies below the root.</param>
    /// <param name="isDefaultSubview">It was entered as its parent's first subview, not stepped to or picked.</param>
    public delegate IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview);

    public delegate IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded);

    /// <summary>The old view is still the current one.</summary>
    public event OnHandleLeavingView? onHandleLeavingView;

    public event OnCleanAppForNewView? onCleanAppForNewView;

    /// <summary>The new view's scene is about to be loaded.</summary>
    public event OnPrepareForNewView? onPrepareForNewView;

    /// <summary>The scene is there, and the new view is the current one.</summary>
    public event OnInitializeQuickview? onInitializeQuickview;

    /// <summary>Each handler's routine runs to its end before the next is called. None may wait for another launch.</summary>
    public event OnLaunchQuickview? onLaunchQuickview;

    /// <inheritdoc cref="onLaunchQuickview"/>
    public event OnFinishLaunchQuickview? onFinishLaunchQuickview;

    private static void Raise<THandler>(THandler? handlers, Action<THandler> call)
        where THandler : Delegate
    {
        foreach (THandler handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                call(handler);
            }
            catch (Exception error)
            {
                Log.Error($"A handler of {typeof(THandler).Name} failed", error);
            }
        }
    }

    // Calling the handler is part of the routine, so that one which throws before it returns any is caught as well.
    private static IEnumerator Calling(Func<IEnumerator> handler)
    {
        yield return handler();
    }

    private IEnumerator RaiseInTurn<THandler>(THandler? handlers, Func<THandler, IEnumerator> call)
        where THandler : Delegate
    {
        foreach (THandler handler in Delegate.EnumerateInvocationList(handlers))
        {
            yield return Outlasting(() => call(handler));
        }
    }

    private Wait Outlasting(Func<IEnumerator> work) => Wait.Settled(StartRoutine(Calling(work)));
}
