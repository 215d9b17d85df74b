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

    /// <summary>Of 255. Less is a hint behind something else, and nobody aims at it.</summary>
    private const int LeastPlain = 60;

    /// <summary>So many places each way are asked first what they show, and so many of them are enough.</summary>
    private const int PlacesAsked = 8, LeastPlaces = 3;

    private const int PlacesOfAPart = 200;

    /// <summary>Of what is drawn of a thing. Whoever sees less calls it cut off.</summary>
    private const float LeastShare = 0.9f;

    /// <summary>Faded things behind which something solid is still plain to see.</summary>
    private const int LayersToLookThrough = 2;

    private static readonly Color Paint = new(1, 0, 1);

    /// <inheritdoc cref="CrossOptions.LooksAtPictures"/>
    public static bool IsOn { get; set; } = true;

    /// <summary>The main camera's picture alone is judged; in the room people look for themselves.</summary>
    public static bool CanJudge => IsOn && ARModeController.instance is not { arModeOn: true } && AnimatedSceneController.instance?.isPlaying() != true;

    /// <summary>Complains unless somebody who has asked for it sees it, and all but a tenth of it.</summary>
    public void Expect(SceneObject structure)
    {
        user.Rest();
        if (CanJudge && !Shows([structure]))
        {
            user.Complain([$"\"{structure.Name}\" was asked for and is out of sight"]);
        }
        else if (CanJudge && ShareInWindow(structure) is < LeastShare and var share)
        {
            user.Complain([$"\"{structure.Name}\" was asked for and shows to {share:P0}"]);
        }
    }

    public bool Shows(IEnumerable<SceneObject> structures)
    {
        (MeshRenderer Part, Color Tint)[] parts =
        [
            .. structures.Select(VisibilityFunctions.CopyInUse).SelectMany(structure => structure.GetAllInChildren<MeshRenderer>())
                .Distinct().Select(part => (part, part.Tint)),
        ];
        return IsPlainToSee([.. parts.Select(part => part.Part.Owner)]) || ChangesPicture(
            () => Array.ForEach(parts, part => part.Part.Tint = Paint.WithAlpha(part.Tint.A)),
            () => Array.ForEach(parts, part => part.Part.Tint = part.Tint));
    }

    /// <summary>Where in the window it is plainest to see; none where paint on it hardly changes the picture.</summary>
    public Vector2? PlaceWhereShows(SceneObject structure)
    {
        (MeshRenderer Part, Color Tint)[] parts =
        [
            .. structure.SelfAndDescendants().Select(VisibilityFunctions.CopyInUse).Distinct().Select(part => part.Get<MeshRenderer>())
                .OfType<MeshRenderer>().Select(part => (part, part.Tint)),
        ];
        var before = Picture.Take(user);
        Array.ForEach(parts, part => part.Part.Tint = Paint.WithAlpha(part.Tint.A));
        var painted = Picture.Take(user);
        Array.ForEach(parts, part => part.Part.Tint = part.Tint);
        user.Frames();
        return before.PlainestChange(painted, LeastPlain);
    }

    /// <summary>The selected one.</summary>
    public bool ShowsLandmark()
    {
        MeshRenderer[] bones = [.. ModelInSight.Structures().Select(bone => bone.Require<MeshRenderer>())];
        return ChangesPicture(
            () => Array.ForEach(bones, bone => bone.SetColor(AnatomyShaders.CurrentSelection, Color.Black)),
            () => Array.ForEach(bones, bone => bone.ResetProperty(AnatomyShaders.CurrentSelection)));
    }

    /// <summary>How much of what is drawn of it lies in the window and under no panel, from 0 to 1.</summary>
    private static float ShareInWindow(SceneObject structure)
    {
        Camera camera = ObjectInspectionCamera.instance.mainCamera;
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        SceneObject shown = VisibilityFunctions.CopyInUse(structure);
        (int all, int free) = (0, 0);
        foreach (SceneObject part in ModelInSight.Structures().Where(part => part.IsWithin(shown)))
        {
            Vector3[] vertices = part.Require<MeshRenderer>().Mesh!.Positions;
            for (int index = 0; index < vertices.Length; index += 1 + vertices.Length / PlacesOfAPart)
            {
                Vector3 place = camera.WorldToScreenPoint(part.PointToWorld(vertices[index]));
                bool isFree = place.Z > 0 && window.Contains(place.AsVector2()) && !IsCovered(place.AsVector2());
                (all, free) = (all + 1, isFree ? free + 1 : free);
            }
        }

        return all == 0 ? 1 : (float)free / all;
    }

    /// <summary>A label of something hidden is so faint that one looks through it.</summary>
    private static bool IsCovered(Vector2 place) => Panels.At(place) is { } panel
        && StructureTagManager.instance?.Tags.Any(label => label.isStructureObscured && panel.IsWithin(label.Owner)) != true;

    /// <summary>Most things are. To draw two pictures takes many times as long as to ask.</summary>
    private static bool IsPlainToSee(HashSet<SceneObject> parts)
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        if (parts.Any(looks.IsSeeThrough))
        {
            return false;
        }

        Camera camera = ObjectInspectionCamera.instance.mainCamera;
        Vector2[] places = [.. PlacesOn(parts, camera).Where(place => HitTest.TopmostAt(place) is null)];
        HashSet<SceneObject> lookedThrough = [];
        for (int layer = 0; layer <= LayersToLookThrough; layer++)
        {
            SceneObject[] met =
            [
                .. SecretColorManager.instance.GetStructuresAtScreenPoints(
                    places, camera, ignoreFadedObjects: false, part => !lookedThrough.Contains(part)).OfType<SceneObject>(),
            ];
            if (met.Count(parts.Contains) >= LeastPlaces)
            {
                return true;
            }

            lookedThrough.UnionWith(met.Where(part => !parts.Contains(part) && looks.IsFaded(part)));
        }

        return false;
    }

    private static IEnumerable<Vector2> PlacesOn(IEnumerable<SceneObject> parts, Camera camera)
    {
        Bounds box = parts.Select(part => part.Require<MeshRenderer>().Bounds).Aggregate((all, part) => all.Including(part));
        Vector3[] corners =
        [
            .. Enumerable.Range(0, 8).Select(corner => camera.WorldToScreenPoint(
                box.Min + box.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2))),
        ];
        bool isAround = corners.Any(corner => corner.Z <= 0);
        Vector2 min = isAround ? Vector2.Zero : Vector2.Max(Vector2.Zero, corners.Aggregate(Vector3.Min).AsVector2());
        Vector2 max = isAround ? Screen.Size : Vector2.Min(Screen.Size, corners.Aggregate(Vector3.Max).AsVector2());
        return from x in Enumerable.Range(0, PlacesAsked)
               from y in Enumerable.Range(0, PlacesAsked)
               select min + (max - min) * new Vector2(x + 0.5f, y + 0.5f) / PlacesAsked;
    }

    private bool ChangesPicture(Action paint, Action restore)
    {
        // Whoever cannot see something for an alert waits until that has gone.
        user.Until(() => SlidingAlertManager.instance?.currentAlert is null, 2 * SlidingAlertManager.UsualSeconds);
        if (Changes())
        {
            return true;
        }

        // A draft tears a thread that the finished picture shows.
        PictureQuality usual = SceneRenderer.Quality;
        SceneRenderer.Quality = PictureQuality.Finished;
        bool isThread = Changes();
        SceneRenderer.Quality = usual;
        user.Frames();
        return isThread;

        bool Changes()
        {
            var before = Picture.Take(user);
            paint();
            var painted = Picture.Take(user);
            restore();
            return before.ChangesUntil(painted, LeastTrace) >= LeastPoints;
        }
    }
}
