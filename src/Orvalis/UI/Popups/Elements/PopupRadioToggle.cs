namespace Orvalis.UI;

/// <summary>One choice of a popup's group, with a title and, if wanted, a description.</summary>
public sealed class PopupRadioToggle : Component
{
    public required KestruneToggleCS toggleCS { get; init; }

    public required UITextCS titleUIText { get; init; }

    public required UITextCS descriptionUIText { get; init; }

    public static SceneObject Template()
    {
        KestruneToggleCS toggle = FormBlocks.CheckBox<KestruneToggleCS>(null, "PopupRadioToggleLeft", "", isRound: true);
        SceneObject element = toggle.Owner;
        element.Require<RowLayout>().Padding = new Edges(0, Space.Tight);
        SceneObject title = element.FindChild("Text")!;
        title.Require<UITextCS>().DefaultFontSize = TextStyle.Body.Size;
        SceneObject texts = element.Column("Texts").Grow();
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
        descriptionUIText.Owner.SetActive(uiTextID != "");
        descriptionUIText.ShowKey(uiTextID);
    }

    public void SetToggleState(bool isOn) => toggleCS.IsOn = isOn;

    public void AddToggleEvent(Action<bool>? toggleEvent) => toggleCS.ValueChanged += toggleEvent;

    public void SetToggleGroup(ToggleGroup? group) => toggleCS.Group = group;
}
