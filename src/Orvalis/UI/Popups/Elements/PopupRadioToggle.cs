/*
 * Wraps a round check box as one choice of a group, with a title and an optional description.
 * Template takes the title that the check box made for itself and moves it into a column that also
 * holds the description. The setters then fill in the texts, the state and the group through the
 * parts kept here.
 */
namespace Orvalis.UI;

/// <summary>One choice of a popup's group, with a title and, if wanted, a description.</summary>
public sealed class PopupRadioToggle : Component
{
    public required KestruneToggleCS toggleCS { get; init; }

    public required UITextCS titleUIText { get; init; }

    public required UITextCS descriptionUIText { get; init; }

    public static SceneObject Template()
    {
        SceneObject element = LayoutBlocks.Column(null, "PopupRadioToggleLeft", padding: PopupToggle.Outdent);
        KestruneToggleCS toggle = element.CheckBox<KestruneToggleCS>("Toggle", "", isRound: true);
        toggle.Owner.Require<RowLayout>().Padding = PopupToggle.RoomForRing;
        SceneObject title = toggle.Owner.FindChild("Text")!;
        title.Require<UITextCS>().DefaultFontSize = TextStyle.Body.Size;
        SceneObject texts = toggle.Owner.Column("Texts").Grow();
        // The title moves into the column before the description is created there, which puts it
        // on top.
        title.SetParent(texts, keepWorldPlacement: false);
        SceneObject description = texts.PopupLabel("Description", PopupTexts.Small, PopupTexts.QuietColorID).Owner;
        description.SetActive(false);
        element.FollowFontSize();
        element.Add(new PopupRadioToggle
        {
            toggleCS = toggle,
            titleUIText = title.Require<UITextCS>(),
            descriptionUIText = description.Require<UITextCS>(),
        });
        return element;
    }

    public void SetTitleTextID(string uiTextID) => titleUIText.ShowKey(uiTextID);

    public void SetDescriptionTextID(string uiTextID)
    {
        // An empty ID hides the description, and a later one that is not empty shows it again.
        descriptionUIText.Owner.SetActive(uiTextID != "");
        descriptionUIText.ShowKey(uiTextID);
    }

    public void SetToggleState(bool isOn) => toggleCS.IsOn = isOn;

    public void AddToggleEvent(Action<bool>? toggleEvent) => toggleCS.ValueChanged += toggleEvent;

    public void SetToggleGroup(ToggleGroup? group) => toggleCS.Group = group;
}
