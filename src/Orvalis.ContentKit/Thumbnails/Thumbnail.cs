namespace Orvalis.ContentKit.Thumbnails;

/// <summary>A square picture that a record names: what it shows, of which body, and how many pixels wide.</summary>
public sealed record Thumbnail(string Resource, Staging Staging, Sex Sex, int Pixels);
