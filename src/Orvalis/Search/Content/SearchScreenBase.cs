/*
 * Gives the search screens their shared frame: side margins, a template for each container, and a
 * new layout when the device turns. The first frame wires keys, theme and rotation and then hides
 * the screen, so an override of OnFirstFrame has to call the base.
 */
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>What the two screens of the content search share: a bar above a list of results.</summary>
public abstract class SearchScreenBase : AssetViewScreen
{
    internal const string Category = "Search";

    /// <summary>
    /// MarginIn shares out what exceeds this width: a width of 2560 leaves 400 on each side, while
    /// 1000 gives a negative share, so the least margin wins.
    /// </summary>
    private const float ReadingWidth = 1760;

    public required SceneObject searchArea { get; init; }

    protected abstract bool IsInFront { get; }

    /// <summary>What Tab goes round.</summary>
    protected virtual SceneObject[] Stops => [scrollContent];

    /// <summary>What stays free on each side, so that a wide window does not stretch the lines.</summary>
    public static float MarginIn(float width, float least) => Math.Max(least, MathF.Floor((width - ReadingWidth) / 2));

    public override float AddElement(AssetContainer container, bool animate, float topPos, float bottomPos, float currPos,
        bool startOpen, bool isLight, bool forceExpand)
    {
        string template = container is StructureAssetContainer ? SearchTemplates.StructureGroup : SearchTemplates.PictureRow;
        return AddElement(container, animate, topPos, bottomPos, currPos, startOpen, isLight, template, forceExpand);
    }

    public override void UpdateFromRotation()
    {
        Rect insets = SetCanvasBounds.instance.GetScaledSafeAreaOffsets();
        float side = MarginIn(ScalingManager.ScaledScreenWidth, Space.Large + insets.X);
        float above = UniversalAppMaster.IsIPad() ? Space.Wide : Space.Medium;
        searchArea.Require<RowLayout>().Padding = new Edges(side, above + insets.Height, side - Space.Medium, above);
        Owner.GetInChildren<MenuSelector>(includeInactive: true)?.contentArea.Require<ColumnLayout>().Padding =
            new Edges(side, Space.Large);
        // The new paddings must be laid out before UpdateSize fits the list to them.
        Owner.Rect.LayOutNow();
        UpdateSize(animate: false, fromRotation: true);
    }

    protected override void OnFirstFrame()
    {
        Owner.Add(new ListKeys(Stops, scrollRect, () =>
            IsInFront && OrvalisContentDrivenListManager.instance?.IsScreenOpen() != true));
        Theme.Changed += UpdateColors;
        OrientationManager.Instance.onOrientationChange += _ =>
        {
            // A closed screen can skip this, because both search screens call UpdateFromRotation
            // in AnimateIn.
            if (IsOpen())
            {
                UpdateFromRotation();
            }
        };
        Owner.SetActive(false);
    }
}
