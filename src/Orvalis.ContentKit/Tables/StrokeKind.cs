namespace Orvalis.ContentKit.Tables;

/// <summary>What a line of sculpt.tsv can do to a shape; the head of that file explains each.</summary>
internal enum StrokeKind
{
    Add,
    Carve,
    Join,
    Yield,
    Within,
    Grow,
    Hollow,
    Drag,
    Swell,
    Trim,
    Prune,
    Fill,
    Smooth,
    Paint,
    Detail,
    Magnify,
    Waves,
    Furrows,
    Locks,
    Bare,
}
