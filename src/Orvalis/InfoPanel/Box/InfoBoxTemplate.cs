namespace Orvalis.InfoPanel;

/// <summary>The info box's template, and the list that its sections join.</summary>
public static class InfoBoxTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/Shared/InfoBox";

    private static readonly Dictionary<InfoBoxSlot, Func<SceneObject>> Sections = [];

    static InfoBoxTemplate() => World.Cleared += Sections.Clear;

    /// <summary>For a feature's set-up, in any order: the slot decides where the section stands and when it is called.</summary>
    public static void AddSection(InfoBoxSlot slot, Func<SceneObject> builder)
    {
        if (!Sections.TryAdd(slot, builder))
        {
            Log.Error($"Two sections of the info box want the slot {slot}. The second will not show.");
        }
    }

    public static SceneObject Build() => Build(Sections);

    public static SceneObject Build(IReadOnlyDictionary<InfoBoxSlot, Func<SceneObject>> sections)
    {
        // The box fills the height between the bars, so that a drag cannot move it up or down. Only the panel shows.
        SceneObject box = LayoutBlocks.Box(null, "InfoBox");
        box.Rect.Place(Vector2.UnitX, new Vector2(InfoBox.Width, 0), new Vector2(InfoBox.Width, 0));
        box.Rect.Pivot = Vector2.One;

        // The outline's upper and right sides lie beyond the window's edge, or on the line of a bar.
        SceneObject panel = box.Column("Panel").FitHeight();
        panel.Rect.Place(Vector2.UnitY, new Vector2(0, Sizes.Line), new Vector2(InfoBox.Width + Sizes.Line, 0));
        panel.Panel(new CornerRadii(0, 0, 0, Sizes.PanelRadius));

        InfoBoxPositioner positioner = box.Add(new InfoBoxPositioner
        {
            tab = panel.Rect,
            dragControl = box.Add(new DragManager { rightBased = true, Enabled = false }),
        });
        DragRelay drags = panel.Add<DragRelay>();
        drags.Began += positioner.OnBeginDragBox;
        drags.Moved += positioner.OnDragBox;
        drags.Ended += positioner.OnEndDragBox;

        box.Add(new InfoBox { sectionTemplates = sections, Panel = panel.Rect, Positioner = positioner });
        new SceneObject("Room for the Body", box).Add(new RoomForBody { Positioner = positioner });
        return box;
    }
}
