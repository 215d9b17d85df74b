namespace Orvalis.Bench.Cross;

/// <summary>
/// Tells whether somebody sees what they have asked for. It is painted over for a moment, and in sight as far as that changes
/// the picture.
/// </summary>
internal sealed class Sight(PatientUser user)
{
    /// <summary>Less than about fifty pixels are a speck that nobody finds.</summary>
    private const int LeastPoints = 12;

    /// <summary>Of 255. A cornea is so clear that paint hardly shows on it, and nothing else changes meanwhile.</summary>
    private const int LeastTrace = 4;

    private static readonly Color Paint = new(1, 0, 1);

    /// <inheritdoc cref="CrossOptions.LooksAtPictures"/>
    public static bool IsOn { get; set; } = true;

    /// <summary>The main camera's picture alone is judged; in the room people look for themselves.</summary>
    public static bool CanJudge => IsOn && ARModeController.instance is not { arModeOn: true } && AnimatedSceneController.instance?.isPlaying() != true;

    public bool Shows(IEnumerable<SceneObject> structures)
    {
        (MeshRenderer Part, Color Tint)[] parts =
        [
            .. structures.Select(VisibilityFunctions.CopyInUse).SelectMany(structure => structure.GetAllInChildren<MeshRenderer>())
                .Distinct().Select(part => (part, part.Tint)),
        ];
        return ChangesPicture(
            () => Array.ForEach(parts, part => part.Part.Tint = Paint.WithAlpha(part.Tint.A)),
            () => Array.ForEach(parts, part => part.Part.Tint = part.Tint));
    }

    /// <summary>The selected one.</summary>
    public bool ShowsLandmark()
    {
        MeshRenderer[] bones = [.. ModelInSight.Structures().Select(bone => bone.Require<MeshRenderer>())];
        return ChangesPicture(
            () => Array.ForEach(bones, bone => bone.SetColor(AnatomyShaders.CurrentSelection, Color.Black)),
            () => Array.ForEach(bones, bone => bone.ResetProperty(AnatomyShaders.CurrentSelection)));
    }

    private bool ChangesPicture(Action paint, Action restore)
    {
        var before = Picture.Take(user);
        paint();
        var painted = Picture.Take(user);
        restore();
        return before.ChangesUntil(painted, LeastTrace) >= LeastPoints;
    }
}
