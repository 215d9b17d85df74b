/*
 * Gathers the structure IDs, screen points and gestures that journeys share. The points are
 * computed anew at each call from the current camera and layout, so one fetched before a drag or a
 * change of size is out of date afterwards. Most gestures end by letting the application settle;
 * Choose and QuickClick leave that to the caller.
 */
namespace Journeys.Tests.InfoPanel;

/// <summary>What the journeys through the info box all do.</summary>
internal static class BoxUser
{
    public const string Skeleton = "000755", LeftFemur = "000854", RightFemur = "000930";

    public static InfoBoxPositioner Box => InfoBoxPositioner.instance!;

    public static SelectedObjectInfoControl Naming => SelectedObjectInfoControl.instance!;

    public static Rect PanelOnScreen => Box.tab.ScreenRect;

    /// <summary>
    /// The pattern only gives the rectangle a name; the point lies 20 in from its left edge, at
    /// half its height.
    /// </summary>
    public static Vector2 Header => TopHeaderControl.instance!.Owner.Rect.ScreenRect is var header
        ? new Vector2(header.X + 20, header.Center.Y)
        : default;

    public static string SelectedID => UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject);

    /// <summary>A point at which nothing lies.</summary>
    public static Vector2 Nowhere => new(10, Screen.Height * 0.4f);

    public static StartOptions OnSkeleton(bool phone = false) => new() { View = "skeleton", Phone = phone };

    public static Vector2 CentreOf(this User user, string id) =>
        user.Camera.WorldToScreenPoint(user.Structure(id).Require<MeshRenderer>().Bounds.Center).AsVector2();

    /// <summary>The middle of a long bone, which need not be the middle of its box.</summary>
    public static Vector2 ShaftOf(this User user, string id)
    {
        MeshRenderer bone = user.Structure(id).Require<MeshRenderer>();
        // Averages the vertices, in world space, that lie within 0.1 of the height of the box's
        // centre. With none in that band, Aggregate throws.
        Vector3[] ring =
        [
            .. bone.Mesh!.Positions.ToArray().Select(bone.Owner.PointToWorld)
                .Where(vertex => MathF.Abs(vertex.Y - bone.Bounds.Center.Y) < 0.1f),
        ];
        return user.Camera.WorldToScreenPoint(ring.Aggregate(Vector3.Add) / ring.Length).AsVector2();
    }

    /// <summary>As a search would, for what cannot be reached by a tap.</summary>
    public static void Choose(string id)
    {
        SelectionFunctions.instance.deselectAll(ContentBoxMode.DoNotUpdate, force: true);
        SelectionFunctions.instance.selectObjectByID(id, ContentBoxMode.FromSearch, force: true);
    }

    /// <summary>Returns as soon as the click has been taken, without waiting for what it sets going.</summary>
    public static void QuickClick(Vector2 point)
    {
        SyntheticInput.Click(point);
        SyntheticInput.RunUntilTaken();
    }

    public static void Swipe(this User user, Vector2 from, Vector2 way)
    {
        SyntheticInput.TouchDown(0, from);
        for (int step = 1; step <= 10; step++)
        {
            // Each position must be taken before the next is sent, or the steps could merge. A way
            // of (100, 0) moves by 10 at a time.
            SyntheticInput.RunUntilTaken();
            SyntheticInput.TouchMove(0, from + way * step / 10);
        }

        SyntheticInput.RunUntilTaken();
        SyntheticInput.TouchUp(0, from + way);
        user.Settle();
    }

    public static void Speak(this User user, string language)
    {
        LocalizationManager.instance.ChangeLanguage(language);
        // The structures are loaded again in the new language, and their names are needed before
        // going on.
        user.Until(() => StructureManager.doneLoading);
        user.Settle();
    }

    public static void BringFemurTo(User user, Vector2 point)
    {
        for (int round = 0; round < 8; round++)
        {
            // Measures the remaining way anew in each round, so a drag that falls short or goes
            // too far is corrected by the next.
            Vector2 way = point - user.ShaftOf(LeftFemur);
            GUIFunctions.instance.dragBody(way.X, way.Y);
        }

        user.Settle();
    }

    public static Rect BodyOnScreen(User user)
    {
        // Uses the centres of the parts, not their outlines, so the body reaches beyond this
        // rectangle. At least one part must be drawn.
        List<Vector2> parts =
        [
            .. Model.Drawn().Select(part => part.Require<MeshRenderer>().Bounds.Center)
                .Select(centre => user.Camera.WorldToScreenPoint(centre).AsVector2()),
        ];
        return Rect.Between(parts.Aggregate(Vector2.Min), parts.Aggregate(Vector2.Max));
    }
}
