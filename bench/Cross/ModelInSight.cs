namespace Orvalis.Bench.Cross;

/// <summary>What the camera draws of the model.</summary>
internal static class ModelInSight
{
    private const int SamplesOfAMesh = 60, PlacesForDepth = 48;

    /// <summary>Those that are drawn in the present body, pins left out.</summary>
    public static IEnumerable<SceneObject> Structures() =>
        KestruneSceneManager.instance.GetAllRenderers()
            .Where(renderer => renderer.Enabled && (GenderController.instance.Masks.Light >> renderer.Owner.Layer & 1) == 1)
            .Select(renderer => renderer.Owner)
            .Where(structure => !PinNames.IsPin(structure));

    /// <summary>From the main camera to the nearest of what it shows, asked at so many places each way.</summary>
    public static float LeastDepth()
    {
        Camera camera = ObjectInspectionCamera.instance.mainCamera;
        MeshRenderer[] parts = [.. Structures().Select(structure => structure.Require<MeshRenderer>())];
        return (
            from x in Enumerable.Range(0, PlacesForDepth)
            from y in Enumerable.Range(0, PlacesForDepth)
            let sight = camera.ScreenPointToRay(Screen.Size * new Vector2(x + 0.5f, y + 0.5f) / PlacesForDepth)
            from part in parts
            select part.DistanceTo(sight) ?? float.PositiveInfinity).DefaultIfEmpty(float.PositiveInfinity).Min();
    }

    /// <summary>Whether any of it lies within the window.</summary>
    public static bool IsInWindow(Camera camera)
    {
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        bool Shows(Vector3 place) =>
            camera.WorldToScreenPoint(place) is { Z: > 0 } point && window.Contains(point.AsVector2());

        return Structures().Any(structure =>
        {
            MeshRenderer renderer = structure.Require<MeshRenderer>();
            if (Shows(renderer.Bounds.Center))
            {
                return true;
            }

            Vector3[] vertices = renderer.Mesh!.Positions.ToArray();
            return vertices.Where((_, index) => index % (vertices.Length / SamplesOfAMesh + 1) == 0)
                .Any(vertex => Shows(structure.PointToWorld(vertex)));
        });
    }
}
