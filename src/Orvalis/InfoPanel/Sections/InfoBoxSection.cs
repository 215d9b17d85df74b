using Orvalis.Anatomy;

namespace Orvalis.InfoPanel;

/// <summary>
/// One storey of the info box: it opens and closes by animating its height, and cuts off what does not fit meanwhile.
/// Derive from <see cref="InfoBoxSection{T}"/>.
/// </summary>
public abstract class InfoBoxSection : StateMachine
{
    private Routine? languageWait;
    private bool isHeightDue;

    /// <summary>Plays while the section changes its height.</summary>
    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public InfoBoxSectionData desiredHeightData => Owner.GetOrAdd<InfoBoxSectionData>();

    /// <summary>Its preferred height is the section's height in the box.</summary>
    public LayoutElement layoutElement => Owner.GetOrAdd<LayoutElement>();

    /// <summary>By this and the two heights that it asks for the box shares out its own.</summary>
    public virtual HeightRank Rank => HeightRank.Firm;

    /// <summary>What it needs to be of any use; 0 while it is closed.</summary>
    public virtual float LeastHeight => GetDesiredHeight();

    /// <summary>What the box has given it, once it has arrived; 0 also for lack of room, whatever its state.</summary>
    public float GivenHeight { get; private set; }

    /// <summary>It says something, also on paper, and is no row of buttons.</summary>
    internal virtual bool OnlySpeaks => false;

    /// <summary>Whether <see cref="LanguageChange"/> is called after a change of language or font size.</summary>
    protected virtual bool FollowsLanguage => false;

    /// <summary>Chooses the state for the selection, the view and the drawing mode; with force, without animation.</summary>
    public abstract void DetermineActiveState(bool force = false);

    /// <summary>Refreshes the content for the selection, then chooses the state.</summary>
    public virtual void UpdateFromSelectionChange() => DetermineActiveState();

    public virtual bool IsOn() => currentState is not InfoBoxSectionOffState;

    /// <summary>What it would take if there were room for all; 0 while it is closed.</summary>
    public virtual float GetDesiredHeight() => IsOn() ? desiredHeightData.desiredHeight : 0;

    /// <summary>The box has become low, or is no longer.</summary>
    public virtual void FitToLowBox() { }

    /// <summary>Closes what has been opened in it, for something that was opened later lacks the room.</summary>
    /// <returns>What opens it again; none if nothing was open.</returns>
    public virtual Action? MakeRoom() => null;

    public virtual void UpdateColors(string theme) => Themed.Apply(Owner, theme);

    /// <summary>Refreshes the section as soon as the structures of the new language are there.</summary>
    public virtual void LanguageChange()
    {
        languageWait?.Stop();
        languageWait = StartRoutine(WaitForLanguageChange());
    }

    /// <summary>To be called when what it needs has changed. A new state does it by itself.</summary>
    internal void AskForHeight()
    {
        isHeightDue = true;
        InfoBox.instance?.UpdateSectionsWithLimitedVariableSpace();
    }

    /// <summary>Moves to the height that the box gives it.</summary>
    internal void Take(float height)
    {
        if (!isHeightDue && height == GivenHeight)
        {
            return;
        }

        (GivenHeight, isHeightDue) = (height, false);
        if (currentState is InfoBoxSectionState state)
        {
            state.MoveToHeight();
        }
        else
        {
            layoutElement.PreferredHeight = height;
        }
    }

    /// <summary>The state that the section is made in.</summary>
    protected virtual State FirstState() => new InfoBoxSectionOffState(this);

    /// <summary>Changes state, at once when forced.</summary>
    protected void Enter(State state, bool force, bool skipIfSame = true)
    {
        if (force)
        {
            ForceState(state);
        }
        else
        {
            ChangeState(state, skipIfSame);
        }
    }

    /// <summary>All that a section with the two plain states needs.</summary>
    protected void SetOn(bool isOn, bool force = false) =>
        Enter(isOn ? new InfoBoxSectionState(this) : new InfoBoxSectionOffState(this), force);

    protected override void OnAttached()
    {
        Owner.GetOrAdd<Mask>();
        Owner.GetOrAdd<ClipPlayer>();
        Owner.GetOrAdd<InfoBoxSectionData>();
        (layoutElement.MinHeight, layoutElement.PreferredHeight, layoutElement.FlexibleHeight) = (0, 0, 0);

        // However wide its content would like to be, a section has the width of the box.
        (layoutElement.MinWidth, layoutElement.PreferredWidth) = (0, 0);
        Owner.Rect.Width = InfoBox.SectionWidth;
    }

    protected override void OnCreate() => ForceState(FirstState());

    protected override void OnFirstFrame()
    {
        if (FollowsLanguage)
        {
            LocalizationManager.instance?.languageChangeEvent += LanguageChange;
            UniversalAppMaster.appSettingFontSizeChangeEvent += LanguageChange;
        }
    }

    protected override void OnDisable() => this.FinishEntryAtOnce(Owner.Get<ClipPlayer>());

    protected override void OnDestroy()
    {
        LocalizationManager.instance?.languageChangeEvent -= LanguageChange;
        UniversalAppMaster.appSettingFontSizeChangeEvent -= LanguageChange;
    }

    private IEnumerator WaitForLanguageChange()
    {
        // The section's texts hear the same event, in any order, and must have their new font before they are measured.
        yield return null;
        yield return Wait.Until(() => StructureManager.doneLoading);
        UpdateFromSelectionChange();
    }
}

/// <summary>A section with its single instance, which is absent until the box has been filled.</summary>
public abstract class InfoBoxSection<T> : InfoBoxSection
    where T : InfoBoxSection<T>
{
    public static T? instance
    {
        get => field.OrNull();
        private set;
    }

    protected override void OnAttached()
    {
        instance = (T)this;
        base.OnAttached();
    }
}
