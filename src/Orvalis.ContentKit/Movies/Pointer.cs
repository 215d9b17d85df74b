namespace Orvalis.ContentKit.Movies;

/// <summary>A label's line in the film. The words are not in the picture: the player sets them on it, in any language.</summary>
/// <param name="Target">In shares of the picture from its upper left, as is <paramref name="Place"/>.</param>
/// <param name="Place">The upper left corner of the label's box.</param>
internal sealed record Pointer(string Name, Vector2 Target, Vector2 Place)
{
    private const int Width = Studio.Width / 2, Height = Studio.Height / 2;
    private const float Margin = 0.035f, Highest = 0.24f, Lowest = 0.72f;

    /// <summary>Points to where each structure is seen best in all poses, from the nearer side of the picture.</summary>
    /// <exception cref="TableException">One cannot be seen.</exception>
    public static List<Pointer> For(Shot shot, Studio studio, Selections selections)
    {
        float[] poses = [.. Enumerable.Range(1, 3).Select(third => studio.PoseAt(shot, shot.FirstFrame + shot.Frames * third / 3))
            .Distinct()];
        List<Pointer> found = [];
        foreach (string name in shot.Line.List("labels", ';'))
        {
            bool[][] seen =
                Array.ConvertAll(poses, pose => studio.Find(shot, pose, selections.Named(name, shot.Line), Width, Height));
            Vector2 target = Innermost(pixel => seen.All(picture => picture[pixel])) ?? Innermost(pixel => seen[^1][pixel])
                ?? throw shot.Line.Error($"\"{name}\" cannot be seen in this shot");
            found.Add(new(SidedName.Of(name).Name, target, default));
        }

        return [.. found.GroupBy(pointer => pointer.Target.X < 0.5f)
            .SelectMany(side => Stack([.. side.OrderBy(one => one.Target.Y)], side.Key))];
    }

    private static IEnumerable<Pointer> Stack(Pointer[] side, bool isLeft)
    {
        float line = float.NegativeInfinity;
        foreach ((int index, Pointer pointer) in side.Index())
        {
            float lowest = Lowest - (side.Length - 1 - index) * Cue.LabelBox.Y;
            line = Math.Max(line + Cue.LabelBox.Y, Math.Min(Math.Max(pointer.Target.Y - 0.04f, Highest), lowest));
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
