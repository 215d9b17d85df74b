namespace Orvalis.ContentKit.Movies;

/// <summary>A label's line in the film. The words are not in the picture: the player sets them on it, in any language.</summary>
/// <param name="TargetAt">In shares of the picture from its upper left, as is <paramref name="Place"/>.</param>
/// <param name="Place">The upper left corner of the label's box.</param>
internal sealed record Pointer(string Name, Func<Moment, Vector2> TargetAt, Vector2 Place)
{
    private const int Width = Studio.Width / 2, Height = Studio.Height / 2;
    private const float Margin = 0.035f, Highest = 0.24f, Lowest = 0.72f;

    /// <summary>
    /// Points to where each structure is seen best half way through the shot, from the nearer side of the picture, and
    /// stays on that spot when it moves.
    /// </summary>
    /// <exception cref="TableException">One cannot be seen.</exception>
    public static List<Pointer> For(Shot shot, Studio studio, Selections selections)
    {
        Moment moment = studio.MomentAt(shot, shot.FirstFrame + shot.Frames * 3 / 5);
        List<Pointer> found = [];
        foreach (string name in shot.Line.List("labels", ';'))
        {
            var meshes = selections.Named(name, shot.Line);
            bool[] seen = studio.Find(shot, moment, meshes, Width, Height);
            Vector2 target = Innermost(pixel => seen[pixel]) ?? throw shot.Line.Error($"\"{name}\" cannot be seen in this shot");
            var shown = shot.Staging.Solid.Concat(shot.Staging.Faded).Select(mesh => mesh.Row).Where(meshes.Contains);
            found.Add(new(SidedName.Of(name).Name, studio.Follow(shown, moment, target), target));
        }

        return [.. found.GroupBy(pointer => pointer.Place.X < 0.5f)
            .SelectMany(side => Stack([.. side.OrderBy(one => one.Place.Y)], side.Key))];
    }

    /// <summary>Moves the labels from their targets out into the margin, one below the other.</summary>
    private static IEnumerable<Pointer> Stack(Pointer[] side, bool isLeft)
    {
        float line = float.NegativeInfinity;
        foreach ((int index, Pointer pointer) in side.Index())
        {
            float lowest = Lowest - (side.Length - 1 - index) * Cue.LabelBox.Y;
            line = Math.Max(line + Cue.LabelBox.Y, Math.Min(Math.Max(pointer.Place.Y - 0.04f, Highest), lowest));
            yield return pointer with { Place = new(isLeft ? Margin : 1 - Margin - Cue.LabelBox.X, line - Cue.LabelBox.Y) };
        }
    }

    /// <summary>
    /// Peels the area until nothing would be left. Subtitles cover the foot of the picture, so that does not count.
    /// </summary>
    private static Vector2? Innermost(Func<int, bool> isInside)
    {
        HashSet<int> area = [.. Enumerable.Range(Width * Height / 12, Width * (Height * 3 / 4)).Where(isInside)];
        while (area.Where(pixel => ((int[])[1, -1, Width, -Width]).All(step => area.Contains(pixel + step)))
            .ToHashSet() is { Count: > 0 } core)
        {
            area = core;
        }

        return area.Count > 0 && area.Order().ElementAt(area.Count / 2) is var middle
            ? new Vector2((middle % Width + 0.5f) / Width, (middle / Width + 0.5f) / Height)
            : null;
    }
}
