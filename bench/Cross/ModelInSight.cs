namespace Orvalis.Bench.Cross;

/// <summary>What the camera draws of the model.</summary>
internal static class ModelInSight
{
    private const int SamplesOfAMesh = 60;

    /// <summary>Those that are drawn in the present body, pins left out.</summary>
    public static IEnumerable<SceneObject> Structures() =>
        KestruneSceneManager.instance.GetAllRenderers()
            .Where(renderer => renderer.Enabled && (GenderController.instance.Masks.Light >> renderer.Owner.Layer & 1) == 1)
            .Select(renderer => renderer.Owner)
            .Where(structure => !PinNames.IsPin(structure));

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
