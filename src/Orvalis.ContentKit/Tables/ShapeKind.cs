namespace Orvalis.ContentKit.Tables;

/// <summary>The ways in which a row of body.tsv describes a shape; the head of that file explains them.</summary>
internal enum ShapeKind
{
    Solid,
    Mass,
    Skin,
    Part,
    Sheet,
    Tube,
}
