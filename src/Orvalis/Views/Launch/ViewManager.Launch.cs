/*
 * Queues requests to open a view and carries them out one after another, each as a routine that
 * raises the launch events around the loading of a scene. The public launch methods wrap their
 * arguments in a Manner and a Request; Submit puts that in waiting, and RunWaitingLaunches takes
 * it out when its turn comes. Enter and EnterSubview then call each other down the tree until they
 * reach a view without subviews, which SetUpQuickview loads. m_currentViewRoot and the parents'
 * currentSubviewIndex are written on the way, before the scene is loaded.
 */
using Orvalis.Input;

namespace Orvalis.Views;

// One launch runs at a time. Of those asked for meanwhile only the newest is kept, and every one that a routine awaits.
public partial class ViewManager
{
    private readonly List<Request> waiting = [];
    private Request? running;
    private bool m_launchInBackground;

    /// <summary>True from the start of a view's set-up until its last finish handler has ended.</summary>
    public bool m_currentlyLoading { get; private set; }

    /// <summary>A launch asked for now would have to wait. Also true between two that follow each other.</summary>
    public bool IsLaunching => running is not null;

    public bool CurrentlyLoadingView() => m_currentlyLoading;

    /// <summary>The latest launch must not disturb the screen the user is on: an open menu stays open.</summary>
    public bool ShouldLaunchInBackground() => m_launchInBackground;

    /// <summary>Returns before the view is there. A view with subviews opens on its first one.</summary>
    public virtual void LaunchQuickview(
        QuickviewJSON? quickview,
        int subviewLayer = 0,
        bool launchInBackground = false,
        bool isDefaultSubview = false,
        bool isFirstViewLoaded = false,
        bool skipLeavingView = false,
        bool isNewRoot = true,
        Action<QuickviewJSON>? viewModifyAction = null)
    {
        var how = new Manner(
            launchInBackground, isDefaultSubview, isFirstViewLoaded, skipLeavingView, isNewRoot, viewModifyAction);
        Submit(new Request(() => Enter(quickview, subviewLayer, how)));
    }

    /// <summary>
    /// Ends when the last finish handler has. The launch itself goes on even if the waiting routine is stopped.
    /// </summary>
    public IEnumerator LaunchQuickviewAsync(
        QuickviewJSON? quickview,
        int subviewLayer = 0,
        bool launchInBackground = false,
        bool isDefaultSubview = false,
        bool isFirstViewLoaded = false,
        bool skipLeavingView = false,
        bool isNewRoot = true,
        Action<QuickviewJSON>? viewModifyAction = null)
    {
        // Read when the method is called, not when the turn comes. It matters only for a false
        // isNewRoot with a layer above 0, since Enter sets the flag itself for a view with
        // subviews at layer 0.
        isNewRoot |= quickview?.HasSubviews() ?? false;
        var how = new Manner(
            launchInBackground, isDefaultSubview, isFirstViewLoaded, skipLeavingView, isNewRoot, viewModifyAction);
        return SubmitAndWait(() => Enter(quickview, subviewLayer, how));
    }

    public void LaunchSubview(
        QuickviewJSON? parentQV,
        int index,
        bool isDefaultSubview = false,
        bool launchInBackground = false,
        bool skipLeavingView = false,
        bool isNewRoot = false,
        Action<QuickviewJSON>? viewModifyAction = null)
    {
        var how = new Manner(launchInBackground, isDefaultSubview, false, skipLeavingView, isNewRoot, viewModifyAction);
        Submit(new Request(() => EnterSubview(parentQV, index, how)));
    }

    /// <summary>The awaitable form always counts as a new root, whatever <paramref name="isNewRoot"/> says.</summary>
    [Promised]
    public IEnumerator LaunchSubviewAsync(
        QuickviewJSON? parentQV,
        int index,
        bool isDefaultSubview = false,
        bool launchInBackground = false,
        bool skipLeavingView = false,
        bool isNewRoot = true,
        Action<QuickviewJSON>? viewModifyAction = null)
    {
        var how = new Manner(launchInBackground, isDefaultSubview, false, skipLeavingView, true, viewModifyAction);
        return SubmitAndWait(() => EnterSubview(parentQV, index, how));
    }

    /// <summary>Does nothing while a view is loading or the camera is on its way.</summary>
    public void LaunchNextSubview(QuickviewJSON? parentQV, bool wrap) => StepThroughSubviews(parentQV, 1, wrap);

    /// <inheritdoc cref="LaunchNextSubview"/>
    public void LaunchPreviousSubview(QuickviewJSON? parentQV, bool wrap) => StepThroughSubviews(parentQV, -1, wrap);

    private void StepThroughSubviews(QuickviewJSON? parent, int step, bool wrap)
    {
        if (m_currentlyLoading || CameraFunctions.instance is { animating: true } || !CheckQuickviewValidity(parent, -1, true))
        {
            return;
        }

        int count = parent.GetSubviews()!.Count;
        // With 4 subviews, a step of 1 from index 3 gives 4 and wraps to 0, and a step of -1 from
        // index 0 gives -1 and wraps to 3.
        int index = parent.currentSubviewIndex + step;
        if (index >= 0 && index < count)
        {
            LaunchSubview(parent, index);
        }
        else if (wrap)
        {
            LaunchSubview(parent, step > 0 ? 0 : count - 1);
        }
        else
        {
            Log.Error(ERROR_SUBVIEW_INDEX_OOB);
        }
    }

    /// <summary>
    /// Being an iterator, it submits nothing until its first step runs, so a caller who drops the
    /// returned routine launches nothing.
    /// </summary>
    private IEnumerator SubmitAndWait(Func<IEnumerator> steps)
    {
        // The mark keeps Submit from dropping the request. Without it Routine could stay null, and
        // the wait below would never end.
        var request = new Request(steps) { IsAwaited = true };
        Submit(request);
        yield return Wait.Until(() => request.Routine is not null);
        yield return Wait.Settled(request.Routine!);
    }

    private void Submit(Request request)
    {
        // With A running, plain requests B and C leave only C waiting. An awaited D then removes C
        // as well, and a plain E after that queues behind D.
        waiting.RemoveAll(older => !older.IsAwaited);
        waiting.Add(request);
        if (running is null)
        {
            StartRoutine(RunWaitingLaunches());
        }
    }

    private IEnumerator RunWaitingLaunches()
    {
        while (waiting.Count > 0)
        {
            // Set before the steps start, so that a handler asking for another launch only adds to
            // waiting, where this loop finds it.
            running = waiting[0];
            waiting.RemoveAt(0);
            running.Routine = StartRoutine(running.Steps());
            yield return Wait.Settled(running.Routine);
        }

        // No yield lies between the last look at waiting and this line, so no other routine can
        // add a request that would be left behind.
        running = null;
    }

    private IEnumerator Enter(QuickviewJSON? quickview, int subviewLayer, Manner how)
    {
        if (!CheckQuickviewValidity(quickview, -1, false))
        {
            yield break;
        }

        Leave(subviewLayer, how);
        m_launchInBackground = how.InBackground;
        if (!quickview.HasSubviews())
        {
            Raise(onPrepareForNewView, handler => handler());
            yield return SetUpQuickview(quickview, subviewLayer, how);
            yield break;
        }

        // Done before the descent, because EnterSubview reads CurrentPath for its layer and
        // SetUpQuickview sets the root only at layer 0.
        if (subviewLayer == 0)
        {
            m_currentViewRoot = quickview;
            how = how with { IsNewRoot = true };
        }

        yield return EnterSubview(
            quickview, quickview.GetFirstSubviewIndex(), how with { IsDefaultSubview = true, HasLeft = true });
    }

    private IEnumerator EnterSubview(QuickviewJSON? parent, int index, Manner how)
    {
        if (!CheckQuickviewValidity(parent, index, false))
        {
            yield break;
        }

        // The check above also accepts -1, which Enter passes when no index is meant, so a
        // negative index has to be refused here before it is stored.
        if (index < 0)
        {
            Log.Error(ERROR_SUBVIEW_INDEX_OOB);
            yield break;
        }

        // Counted before currentSubviewIndex changes: 1 when a single view on the current path has
        // subviews, 2 when one of those below it has them too.
        int layer = CurrentPath().Count(view => view.HasSubviews());
        Leave(layer, how);
        parent.currentSubviewIndex = index;
        // IsFirstViewLoaded is cleared on the way down, so finish handlers get true only for a
        // view that was launched directly and has no subviews.
        yield return Enter(parent.GetCurrentIndexSubview(), layer, how with { IsFirstViewLoaded = false, HasLeft = true });
    }

    private void Leave(int comingLayer, Manner how)
    {
        if (!how.HasLeft)
        {
            Raise(onHandleLeavingView, handler => handler());
            Raise(onCleanAppForNewView, handler => handler(comingLayer));
        }
    }

    private IEnumerator SetUpQuickview(QuickviewJSON quickview, int subviewLayer, Manner how)
    {
        m_currentlyLoading = true;
        if (subviewLayer == 0)
        {
            m_currentViewRoot = quickview;
            quickview.currentSubviewIndex = -1;
        }

        bool isSubview = subviewLayer > 0;
        // GetScene is called inside the lambda so that an exception from it ends only the inner
        // routine. Thrown out here, it would end this one with m_currentlyLoading still true, and
        // StepThroughSubviews would then refuse to step.
        yield return Outlasting(() => KestruneSceneManager.instance.LoadScene(quickview.GetScene(), false, true));
        Raise(onInitializeQuickview, handler => handler(subviewLayer, how.IsNewRoot, how.ModifyView));
        yield return RaiseInTurn(onLaunchQuickview, handler => handler(isSubview, how.IsDefaultSubview));
        yield return RaiseInTurn(onFinishLaunchQuickview, handler => handler(isSubview, how.IsFirstViewLoaded));
        m_currentlyLoading = false;
        Log.Info($"The view {quickview.GetViewID()} is open.");
    }

    /// <summary>
    /// Passed down the recursion, where a level that needs other values hands on a changed copy.
    /// HasLeft starts as the caller's skipLeavingView and is true below the first level, so the
    /// leaving events come at most once in a launch.
    /// </summary>
    private sealed record Manner(
        bool InBackground,
        bool IsDefaultSubview,
        bool IsFirstViewLoaded,
        bool HasLeft,
        bool IsNewRoot,
        Action<QuickviewJSON>? ModifyView);

    /// <summary>
    /// Keeps the steps as a function, not as a started routine, so that the view and the current
    /// path are examined when the turn comes.
    /// </summary>
    private sealed class Request(Func<IEnumerator> steps)
    {
        public Func<IEnumerator> Steps { get; } = steps;

        public bool IsAwaited { get; init; }

        /// <summary>None until its turn has come.</summary>
        public Routine? Routine { get; set; }
    }
}
