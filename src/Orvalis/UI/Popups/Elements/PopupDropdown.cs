namespace Orvalis.UI;

/// <summary>A popup's choice from a list, with an error text below.</summary>
public sealed class PopupDropdown : Dropdown
{
    private PopupError error = null!;

    public PopupWindow? window { get; set; }

    public UITextCS errorMessageTextID => error.Words;

    public KestruneImageCS borderImage => Owner.Require<KestruneImageCS>();

    public static SceneObject Template()
    {
        SceneObject element = LayoutBlocks.Column(null, "PopupDropdown");
        PopupDropdown dropdown = element.Choice<PopupDropdown>("Dropdown");
        dropdown.error = PopupError.AddTo(element);
        dropdown.ValueChanged += _ => dropdown.HideError();
        element.FollowFontSize();
        return element;
    }

    /// <summary>Also hides the error.</summary>
    public void SetErrorMessageTextID(string errorMessageID) => error.SetTextID(errorMessageID);

    /// <param name="errorMessageID">Empty keeps the last one.</param>
    public void ShowError(string errorMessageID = "")
    {
        borderImage.colorID = PopupError.ColorID;
        error.Show(this, window, errorMessageID);
    }

    public void HideError()
    {
        borderImage.colorID = PopupError.RestingBorderID;
        error.Hide(this, window);
    }

    public void UpdateFromRotation(bool newValue) => Hide();

    // The list lies above everything, and so would stay over a popup that closes or is covered.
    protected override void OnUpdate()
    {
        if (IsOpen && !IsUsable)
        {
            Hide();
        }
    }

    protected override void OnFirstFrame() => OrientationManager.Instance?.onOrientationChange += UpdateFromRotation;

    protected override void OnDestroy() => OrientationManager.Instance?.onOrientationChange -= UpdateFromRotation;
}
