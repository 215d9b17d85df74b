namespace Orvalis.Bench.Cross;

/// <summary>Who reads a label finds the structure that it names, as the lines lie on the screen.</summary>
internal sealed class LabelRules : IRules
{
    /// <summary>In pixels: so far the line comes out of its card at least, and so near two things may touch.</summary>
    private const float LeastOfLine = 4, Hair = 1, RadiusOfDot = 5;

    /// <summary>At so many places each way it is asked what shows, and what does at fewer is a speck.</summary>
    private const int PlacesAsked = 32, LeastPlaces = 3;

    public IEnumerable<string> Breaches()
    {
        // They wait for what moves to come to rest, and on a phone nobody reads them beside the open tray.
        bool isUnread = AnimatedSceneController.instance?.isPlaying() == true
            || (UniversalAppMaster.IsIPhone() && SystemsTray.instance.IsOpen());
        StructureTag[] labels = isUnread ? []
            : [.. (StructureTagManager.instance?.Tags ?? []).Where(label => label.Owner.IsActiveInHierarchy)];
        Vector2[][] lines = Array.ConvertAll(labels, LineOf);
        for (int one = 0; one < labels.Length; one++)
        {
            string name = labels[one].title.Value;
            Rect card = labels[one].Owner.Rect.ScreenRect;
            if (Pieces(lines[one]).Sum(piece => Vector2.Distance(piece.From, piece.To)) - LengthUnder(card, lines[one]) < LeastOfLine)
            {
                yield return $"the line of the label \"{name}\" cannot be seen";
            }

            for (int other = 0; other < labels.Length; other++)
            {
                if (other == one)
                {
                    continue;
                }

                if (LengthUnder(labels[other].Owner.Rect.ScreenRect, lines[one]) > Hair)
                {
                    yield return $"the line of the label \"{name}\" passes under \"{labels[other].title.Value}\"";
                }

                Vector2 dot = lines[other][1];
                if (Vector2.Distance(dot, lines[one][1]) > RadiusOfDot && Pieces(lines[one]).Any(piece => Distance(piece, dot) < Hair))
                {
                    yield return $"the line of the label \"{name}\" passes through the dot of \"{labels[other].title.Value}\"";
                }

                if (other > one && Pieces(lines[one]).Any(piece => Pieces(lines[other]).Any(next => Cross(piece, next))))
                {
                    yield return $"the lines of the labels \"{name}\" and \"{labels[other].title.Value}\" cross";
                }

                if (other > one && card.Grown(-Hair).Overlaps(labels[other].Owner.Rect.ScreenRect.Grown(-Hair)))
                {
                    yield return $"the labels \"{name}\" and \"{labels[other].title.Value}\" lie on each other";
                }
            }
        }

        foreach (string breach in DotBreaches(labels))
        {
            yield return breach;
        }
    }

    private static IEnumerable<string> DotBreaches(StructureTag[] labels)
    {
        Vector2[] free = labels.Length == 0 ? [] :
        [
            .. from x in Enumerable.Range(0, PlacesAsked)
               from y in Enumerable.Range(0, PlacesAsked)
               let place = Vector2.Round(Screen.Size * new Vector2(x + 0.5f, y + 0.5f) / PlacesAsked)
               where HitTest.TopmostAt(place) is null
               select place,
        ];
        BodyHighlightManager looks = BodyHighlightManager.instance;
        foreach (StructureTag label in labels)
        {
            SceneObject structure = VisibilityFunctions.CopyInUse(KestruneSceneManager.instance.GetStructureByID(label.GetStructureID())!);
            bool[] shows =
            [
                .. SecretColorManager.instance.GetStructuresAtScreenPoints(
                    [label.leaderLine.targetPoint.ScreenRect.Center, .. free], StructureTagManager.BodyCamera, ignoreFadedObjects: false,
                    part => !looks.IsFaded(part) || part.IsWithin(structure)).Select(seen => seen?.IsWithin(structure) == true),
            ];
            if (!shows[0] && shows.Count(isSeen => isSeen) >= LeastPlaces)
            {
                yield return $"the label \"{label.title.Value}\" points at something else";
            }
        }
    }

    /// <summary>From the elbow to the dot, and from the card to the elbow.</summary>
    private static Vector2[] LineOf(StructureTag label)
    {
        CanvasRect[] parts = [label.leaderLine.angledLine, label.leaderLine.horizontalLine];
        return [.. parts.SelectMany(part => new[] { End(part, 0), End(part, part.Width) })];

        static Vector2 End(CanvasRect part, float along) => ScalingManager.ScaleFactor
            * (part.AnchoredPosition + Vector3.Transform(new Vector3(along, 0, 0), part.Owner.LocalRotation).AsVector2());
    }

    private static IEnumerable<(Vector2 From, Vector2 To)> Pieces(Vector2[] line) => line.Chunk(2).Select(ends => (ends[0], ends[1]));

    private static float LengthUnder(Rect card, Vector2[] line) => Pieces(line).Sum(piece =>
    {
        const int Steps = 200;
        return Enumerable.Range(0, Steps).Count(step =>
            card.Grown(-Hair).Contains(Vector2.Lerp(piece.From, piece.To, (step + 0.5f) / Steps))) * Vector2.Distance(piece.From, piece.To) / Steps;
    });

    /// <summary>Where somebody can see it.</summary>
    private static bool Cross((Vector2 From, Vector2 To) piece, (Vector2 From, Vector2 To) other)
    {
        (float from, float to) = (Beside(other, piece.From), Beside(other, piece.To));
        return from * to < 0 && Beside(piece, other.From) * Beside(piece, other.To) < 0
            && new Rect(0, 0, Screen.Width, Screen.Height).Grown(-Hair).Contains(Vector2.Lerp(piece.From, piece.To, from / (from - to)));
    }

    private static float Distance((Vector2 From, Vector2 To) piece, Vector2 point)
    {
        Vector2 way = piece.To - piece.From;
        float share = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(point - piece.From, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(piece.From + share * way, point);
    }

    /// <summary>How far to its left, in lengths of the piece; less than zero to its right.</summary>
    private static float Beside((Vector2 From, Vector2 To) piece, Vector2 point)
    {
        (Vector2 way, Vector2 there) = (piece.To - piece.From, point - piece.From);
        return way.X * there.Y - way.Y * there.X;
    }
}
