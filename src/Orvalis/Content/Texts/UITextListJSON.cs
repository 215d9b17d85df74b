namespace Orvalis.Content;

/// <summary>All texts of the interface in one language.</summary>
public sealed class UITextListJSON : ContentRecord<UITextListJSON, UITextListJSONFields>;
