using System.Globalization;
using Orvalis.Anatomy;

namespace Orvalis.App;

/// <summary>
/// Reads what a structure's name and place in the tree say about it. A name is "Display name#tags~ID"; each leading
/// "^" makes a mesh stand for the ancestor that many levels up.
/// </summary>
public static class UtilityFunctions
{
    public const string DefaultSceneRootName = "component";

    /// <summary>The codes of the visibility summaries. The timeline's own table counts the other way round.</summary>
    public const int NothingRenders = -1, Hidden = 0, Faded = 1, Shown = 2;

    /// <summary>The running result of a summary; it means nothing once the next one has begun.</summary>
    public static int currentVisibility { get; private set; } = Shown;

    /// <summary>Empty for no object and for a name without "~".</summary>
    public static string getID(SceneObject? structure) =>
        structure.IsPresent() && structure.Name.Contains('~') ? getID(structure.Name) : "";

    /// <summary>For texts that may be a full name or already an ID: a text without "~" comes back whole.</summary>
    public static string getID(string name) => name[(name.LastIndexOf('~') + 1)..];

    /// <summary>Every object is its own ancestor. The search never looks above the full body.</summary>
    public static bool isAncestor(SceneObject? structure, SceneObject? ancestor)
    {
        for (SceneObject? current = structure; current is not null && ancestor is not null; current = current.Parent)
        {
            if (current == ancestor || current.Parent == ancestor)
            {
                return true;
            }

            if (current.Parent == Main_ZQ.instance?.FullBody)
            {
                return false;
            }
        }

        return false;
    }

    /// <summary>The body system above a structure; for an extra scene, that scene's root.</summary>
    public static SceneObject? findSystem(SceneObject? structure)
    {
        if (!structure.IsPresent())
        {
            return null;
        }

        if (structure.Parent is not { } parent)
        {
            return Main_ZQ.instance?.FullBody;
        }

        bool isSystem = parent == KestruneSceneManager.instance?.Owner || parent.Name == DefaultSceneRootName;
        return isSystem ? structure : findSystem(parent);
    }

    public static bool HasCaratedChildren(SceneObject structure) => structure.Children.Any(child => child.Name.StartsWith('^'));

    public static void setLayer(SceneObject? structure, int layer) => structure.OrNull()?.SetLayerWithDescendants(layer);

    public static bool Renders(SceneObject structure) => structure.Get<MeshRenderer>() is not null;

    /// <summary>Follows first children only, so a group's first child must lead to a mesh.</summary>
    public static SceneObject? findRendererInGroup(SceneObject structure) =>
        Renders(structure) ? structure : structure.Children is [var first, ..] ? findRendererInGroup(first) : null;

    /// <summary>
    /// The highest code at or below an object. Without <paramref name="reset"/> it continues the last summary, and a
    /// group then answers <see cref="NothingRenders"/> if that one had already found something shown.
    /// </summary>
    public static int findSystemObjectVisibility(SceneObject structure, bool reset = false)
    {
        if (reset)
        {
            currentVisibility = Hidden;
        }

        if (Renders(structure))
        {
            int code = VisibilityOf(structure);
            currentVisibility = Math.Max(currentVisibility, code);
            return code;
        }

        int highest = NothingRenders;
        for (int i = 0; i < structure.Children.Count && currentVisibility < Shown; i++)
        {
            highest = Math.Max(highest, findSystemObjectVisibility(structure.Children[i]));
        }

        return highest;
    }

    /// <summary>The highest code at or below an object; hidden when nothing renders.</summary>
    public static int findSystemVisibility(SceneObject structure)
    {
        findSystemObjectVisibility(structure, reset: true);
        return currentVisibility;
    }

    /// <summary>The lowest code at or below an object; shown when nothing renders.</summary>
    public static int findGroupVisibility(SceneObject structure) => currentVisibility = LowestVisibility(structure);

    [Promised]
    public static bool isObjectSelected(SceneObject structure) => SelectionFunctions.instance.SelectedObjects.Contains(structure);

    public static CultureInfo GetCultureInfo() => Numbers.Culture;

    private static int LowestVisibility(SceneObject structure)
    {
        if (Renders(structure))
        {
            return VisibilityOf(structure);
        }

        int lowest = Shown;
        for (int i = 0; i < structure.Children.Count && lowest > Hidden; i++)
        {
            lowest = Math.Min(lowest, LowestVisibility(structure.Children[i]));
        }

        return lowest;
    }

    // A structure that is modelled twice counts as one.
    private static int VisibilityOf(SceneObject structure)
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        SceneObject twin = VisibilityFunctions.OtherCopy(structure) ?? structure;
        if (looks.IsHidden(structure) && looks.IsHidden(twin))
        {
            return Hidden;
        }

        return looks.IsFaded(structure) || looks.IsFaded(twin) ? Faded : Shown;
    }
}
