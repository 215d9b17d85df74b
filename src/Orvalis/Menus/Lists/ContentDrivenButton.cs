/*
 * Sets up a button from its record and decides whether it shows. SetButton must come first, since
 * it stores the preference key that the later updates read.
 */
namespace Orvalis.Menus;

/// <summary>A button below the rows of a list screen.</summary>
public class ContentDrivenButton : Component
{
    private string enabledPlayerPref = "";

    public required KestruneTextCS buttonText { get; init; }

    public required KestruneImageCS imageBG { get; init; }

    public virtual void SetButton(ContentDrivenButtonJSON record)
    {
        ContentDrivenButtonJSONFields fields = record.fields;
        Owner.Name = fields.id ?? Owner.Name;
        enabledPlayerPref = fields.enabledPlayerPref ?? "";
        ListTones.Tint(imageBG, fields.backgroundColorId);
        ListTones.Tint(buttonText, fields.titleColorId);
        buttonText.Owner.Require<UITextCS>().ShowKey(fields.title ?? "");
        // This adds a handler and replaces none, so a second SetButton would send the callback
        // twice per click; PopulateButtons makes a new button for each record.
        Owner.Require<Button>().Clicked += () => ListCallbacks.Send(fields.buttonCallback);
        UpdateButton();
    }

    /// <summary>
    /// With no key the button keeps its present state.
    /// </summary>
    public virtual void UpdateVisibilityFromPlayerPref() =>
        Owner.SetActive(enabledPlayerPref == "" ? Owner.IsActive : ListConditions.ShowsButton(enabledPlayerPref, Owner.IsActive));

    public virtual void UpdateButton() => UpdateVisibilityFromPlayerPref();
}
