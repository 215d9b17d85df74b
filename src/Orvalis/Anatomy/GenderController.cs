using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// Holds which body is shown and switches between the two. What differs between the sexes is modelled twice, on two
/// render layers, and each such structure's record names its counterparts.
/// </summary>
public sealed partial class GenderController : Manager<GenderController>
{
    public const string Male = "male";
    public const string Female = "female";

    /// <summary>Also a mailbox: storing the other gender here switches the model in the next frame.</summary>
    public const string SettingKey = "_zq_gender";

    private const string ToggledKey = "SettingsGenderToggled";

    /// <summary>Holds the user's own choice while a view shows the other body because it is made for that one.</summary>
    private const string ChosenKey = "chosenGender";

    private const float buttonTimeout = 0.5f;

    private float buttonTimeoutStart = float.NegativeInfinity;

    public delegate void GenderChangeEvent(string gender);

    /// <summary>Raised after every switch, even one to the body that was showing.</summary>
    public event GenderChangeEvent? genderChangeEvent;

    public string m_gender { get; set; } = Male;

    public bool doneLoading { get; private set; }

    public string OtherGender => IsGenderMale() ? Female : Male;

    /// <summary>The culling masks that take the current body.</summary>
    public (int Camera, int Light) Masks => IsGenderMale()
        ? (Layers.MaleCameraMask, Layers.MaleLightMask)
        : (Layers.FemaleCameraMask, Layers.FemaleLightMask);

    private static bool IgnoresGender => ViewSettings.IsFeatureOn(ViewSettings.IGNORE_GENDER);

    public string getGender() => m_gender;

    public bool IsGenderMale() => m_gender == Male;

    /// <summary>Any text but "male" and "female" switches nothing. No undo step is recorded for the switch.</summary>
    public void setGender(string? newGender, bool shouldSkipSwitch = false)
    {
        if (newGender is Male or Female)
        {
            SwitchTo(newGender, shouldSkipSwitch);
        }

        MainMenuScreen.instance?.RefreshCurrentMenu();
    }

    /// <param name="shouldSkipSwitch">The caller plays a script itself, so the current state is not rebuilt.</param>
    public void switchToMaleViews(bool shouldSkipSwitch) => SwitchTo(Male, shouldSkipSwitch);

    /// <inheritdoc cref="switchToMaleViews"/>
    public void switchToFemaleViews(bool shouldSkipSwitch) => SwitchTo(Female, shouldSkipSwitch);

    /// <summary>Nothing is gendered in a view that ignores gender.</summary>
    public bool IsGenderedObject(string objectID) => GetGenderOfObject(objectID) != "";

    /// <summary>Empty for a structure that both bodies share.</summary>
    public string GetGenderOfObject(string objectID) => IgnoresGender ? "" : GetBodyOfObject(objectID);

    /// <summary>Likewise, whatever view is on screen: for what leads to another.</summary>
    public string GetBodyOfObject(string objectID)
    {
        bool isOfOneBody = NameOf(objectID) is { } name && StructureManager.Find(objectID) is { } record
            && (record.HasGenderData() || TagsOf(name).Contains(Male, StringComparison.OrdinalIgnoreCase));
        return !isOfOneBody ? "" : NameOf(objectID)!.Contains(Female, StringComparison.OrdinalIgnoreCase) ? Female : Male;
    }

    public bool IsObjectsGenderMismatchedWithCurrentGender(string objectID) => GetGenderOfObject(objectID) == OtherGender;

    [Promised]
    public bool isObjectMale(string objectID) => IsTagged(objectID, "#male");

    [Promised]
    public bool isObjectFemale(string objectID) => IsTagged(objectID, "#female");

    public bool IsUniqueToGender(string objectID) =>
        StructureManager.Find(objectID)?.UniqueToGender() ?? false;

    /// <summary>The IDs of the same structure in the other body; none for one that is shared or unique to its sex.</summary>
    public List<string> CounterpartsOf(string objectID) => IsGenderedObject(objectID)
        ? StructureManager.Find(objectID)!.GetRelatedGenderObjectIDs()
        : [];

    [Promised]
    public void StartButtonTimer() => buttonTimeoutStart = Clock.Time;

    [Promised]
    public bool IsButtonTimerActive() => Clock.Time - buttonTimeoutStart < buttonTimeout;

    public void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        // Whoever steps from layer to layer keeps the body that he has chosen meanwhile.
        QuickviewJSON? view = ViewManager.instance.GetCurrentActiveView();
        bool suitsBoth = view?.GetBoolValue(ViewSettings.SUITS_BOTH_BODIES) == true;
        string chosen = Settings.GetText(ChosenKey) is { Length: > 0 } kept ? kept : m_gender;
        if (view?.GetGender() is Male or Female)
        {
            if (view.GetGender() == OtherGender && (hasRootChanged || !suitsBoth))
            {
                SwitchTo(OtherGender, shouldSkipSwitch: true);
                Settings.SetText(ChosenKey, suitsBoth || chosen == m_gender ? "" : chosen);
            }
        }
        else if (hasRootChanged && chosen != m_gender && !ViewManager.instance.IsExploreView())
        {
            SwitchTo(chosen, shouldSkipSwitch: true);
        }
    }

    protected override void OnCreate() => m_gender = Settings.GetText(SettingKey) == Female ? Female : Male;

    protected override void OnFirstFrame()
    {
        m_gender = Settings.GetText(SettingKey) == Female ? Female : Male;
        Store();
        StartRoutine(JoinLaunches());
        doneLoading = true;
    }

    protected override void OnUpdate()
    {
        if (Settings.GetText(SettingKey) == OtherGender)
        {
            setGender(OtherGender);
        }
    }

    private static string? NameOf(string objectID) => KestruneSceneManager.instance?.GetStructureByID(objectID)?.Name;

    private static ReadOnlySpan<char> TagsOf(string name)
    {
        ReadOnlySpan<char> rest = name.IndexOf('#') is >= 0 and var first ? name.AsSpan(first + 1) : [];
        return rest.IndexOf('#') is >= 0 and var second ? rest[..second] : rest;
    }

    private static bool IsTagged(string objectID, string tag) =>
        NameOf(objectID)?.Contains(tag, StringComparison.OrdinalIgnoreCase) == true && !IgnoresGender;

    private IEnumerator JoinLaunches()
    {
        yield return Wait.Until(() => ViewManager.instance.IsPresent());
        ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;
    }

    private void Store()
    {
        Settings.SetText(SettingKey, m_gender);
        Settings.SetInt(ToggledKey, IsGenderMale() ? 0 : 1);
    }

    private void SwitchTo(string gender, bool shouldSkipSwitch)
    {
        using ViewNavigationController.Change change = ViewNavigationController.BeginChange();
        m_gender = gender;
        Settings.SetText(ChosenKey, "");
        Store();
        ApplyMasks();
        guiMenu.instance?.lastCullingMask = Masks.Camera;
        guiMenu.instance?.inTabSwitch = false;
        if (!shouldSkipSwitch)
        {
            switchTimeline();
        }

        genderChangeEvent?.Invoke(gender);
    }

    // A mask of 0 means that the model is not to be drawn at all for now.
    private void ApplyMasks()
    {
        if (ObjectInspectionCamera.instance is { mainCamera.CullingMask: not 0 } camera)
        {
            (camera.mainCamera.CullingMask, camera.mainLight.CullingMask) = Masks;
        }

        if (ARModeController.instance is { } ar && ar.GetARBodyCamera() is { CullingMask: not 0 })
        {
            ar.SetARCullingMask(Masks.Camera);
            ar.GetARLight()?.CullingMask = Masks.Light;
        }
    }
}
