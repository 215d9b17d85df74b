namespace Orvalis.Content;

/// <summary>One text of the interface under its key.</summary>
public sealed class UITextJSON : ContentRecord<UITextJSON, UITextJSONFields>;
