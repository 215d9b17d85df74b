namespace Journeys.Tests.Visibility;

/// <summary>Short words for how structures look, and the structures that have rules of their own.</summary>
internal static class Body
{
    public const string Tibia = "000923", Humerus = "000796", LegMembrane = "002307";

    /// <summary>One structure that is modelled twice.</summary>
    public const string DigestiveOropharynx = "001255", RespiratoryOropharynx = "001376";

    /// <summary>Members of one visibility list.</summary>
    public const string HeadDura = "302233", NeckDura = "302204";

    /// <summary>A visibility group of two "^" parts.</summary>
    public const string Cricothyroid = "400432", StraightPart = "400433", ObliquePart = "400434";

    /// <summary>A group with a "^" part and with gyri that stand for themselves.</summary>
    public const string OccipitalLobe = "400924", RestOfOccipitalLobe = "410307";

    public static string Script(string command, params string[] ids) =>
        string.Concat(ids.Select(id => $"{{0||{command}|~{id}}}"));

    public static void OpenWith(this User user, params string[] ids) =>
        user.Open("{0|0|cameraMove|0|0|0|0|0|50}" + Script("enableRender", ids));

    /// <summary>"shown", "faded" or "hidden" for each, joined by blanks.</summary>
    public static string LookOf(this User user, params string[] ids) => string.Join(' ', ids.Select(user.Structure)
        .Select(structure => Model.Looks.IsHidden(structure) ? "hidden" : Model.Looks.IsFaded(structure) ? "faded" : "shown"));

    public static List<SceneObject> MeshesOf(this User user, string id) =>
        Model.Meshes().FindAll(mesh => mesh.IsWithin(user.Structure(id)));

    /// <summary>What one cannot look through, between the camera and any point of a structure in the window.</summary>
    public static IEnumerable<SceneObject> SolidBefore(this User user, string id)
    {
        MeshRenderer structure = user.Structure(id).Require<MeshRenderer>();
        MeshRenderer[] solid = [.. Model.Drawn().Where(Model.Looks.IsShown).Select(part => part.Require<MeshRenderer>()).Except([structure])];
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        return structure.Mesh!.Positions.Select(vertex => user.Camera.WorldToScreenPoint(structure.Owner.PointToWorld(vertex)))
            .Where(point => point.Z > 0 && window.Contains(point.AsVector2()))
            .Select(point => user.Camera.ScreenPointToRay(point.AsVector2()))
            .SelectMany(sight => solid.Where(part => part.DistanceTo(sight) < structure.DistanceTo(sight)))
            .Select(part => part.Owner).Distinct();
    }

    /// <summary>Undo and redo play a script, which must give what the command gave.</summary>
    public static void CheckUndoAndRedo(this User user)
    {
        ModelState reached = ModelState.Now();
        user.Press(Key.Z);
        Assert.NotEmpty(reached.Differences(reached.Again()));
        user.Press(Key.LeftShift, Key.Z);
        Assert.Empty(reached.Differences(reached.Again()));
    }
}
