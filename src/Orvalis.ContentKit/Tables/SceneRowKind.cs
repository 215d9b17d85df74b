namespace Orvalis.ContentKit.Tables;

/// <summary>The role of an object in a scene's tree.</summary>
public enum SceneRowKind
{
    Root,
    System,
    Group,
    Structure,

    /// <summary>A mesh that stands for an ancestor; its name begins with one '^' for each level up.</summary>
    CaretPart,

    /// <summary>No part of the anatomy: it has no ID and no record.</summary>
    Helper,
}
