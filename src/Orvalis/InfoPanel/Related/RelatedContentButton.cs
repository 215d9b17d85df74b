using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>The row above the related views, which folds them away and out again.</summary>
public sealed class RelatedContentButton : InfoBoxSection<RelatedContentButton>
{
    private bool isOffered;

    public required AnimatedButton button { get; init; }

    public required SceneObject caret { get; init; }

    /// <summary>The strip is meant to be open. It stays so from one selection to the next.</summary>
    public bool isPressed { get; private set; }

    public override HeightRank Rank => HeightRank.Pictures;

    /// <summary>The pictures must be able to open. Over a body they may take more than a box that nobody has asked for.</summary>
    public override float LeastHeight => !IsOn() ? 0
        : GetDesiredHeight() + (InfoBox.LiesOverBody && !isPressed ? 0 : RelatedContentControl.instance?.desiredHeightData.desiredHeight ?? 0);

    private static string NoteKey => InfoBox.LiesOverBody ? ViewSettings.RELATED_IS_OPEN_OVER_BODY : ViewSettings.RELATED_IS_OPEN;

    /// <summary>A view comes back with the strip as it was left, or the body would stand elsewhere.</summary>
    public static void NoteStrip(QuickviewJSON view)
    {
        if (instance is { isOffered: true } row)
        {
            view.AddCustomDataKeyVal(NoteKey, row.isPressed);
        }
    }

    public bool IsOpen() => isPressed;

    public override void DetermineActiveState(bool force = false)
    {
        bool hasContent = ViewManager.instance.DoesCurrentViewHaveRelatedContent()
            || StructureManager.HasRelatedContentAvailable(SelectionFunctions.instance.LastSelectedObject);
        bool wasOffered = isOffered;
        isOffered = hasContent && ViewSettings.IsFeatureOn(ViewSettings.RELATED_CONTENT) && DrawManager.Instance.IsOff();
        if (isOffered && !wasOffered)
        {
            SetPressed(true);
            OpenAsLeft();
        }

        SetOn(isOffered, force);
    }

    public void ButtonPressed()
    {
        SetPressed(!isPressed);
        RelatedContentControl.instance?.DetermineActiveState();
        if (isPressed)
        {
            InfoBoxPositioner.instance?.BringBack();
        }

        ViewNavigationController.UpdateViewNavigatorData();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        button.OnClick(ButtonPressed);
        ViewManager.instance.onInitializeQuickview += (_, hasRootChanged, _) =>
        {
            if (hasRootChanged)
            {
                OpenAsLeft();
            }
        };
    }

    private void OpenAsLeft()
    {
        if (ViewSettings.HasField(NoteKey))
        {
            SetPressed(ViewSettings.GetBoolValue(NoteKey));
        }
        else if (InfoBox.LiesOverBody)
        {
            // On an upright phone the pictures would cover the body, so in each view they wait to be asked for.
            SetPressed(false);
        }
    }

    private void SetPressed(bool opens)
    {
        isPressed = opens;
        caret.LocalScale = new Vector3(1, opens ? -1 : 1, 1);
    }
}
