namespace Orvalis.Bench.Cross;

/// <summary>
/// Labels something that is faded or lies behind something faded, and judges by the picture alone whether its dot lies where nobody
/// takes it for something else: everything is painted over for a moment, first what the label names and then all others.
/// </summary>
internal sealed class VeiledLabelActions : IActions
{
    private const string Label = "label something veiled";

    /// <summary>In pixels: half a side of a place that nobody calls too small, and of what somebody sees at the dot.</summary>
    private const int WideEnough = 10, AroundDot = 3;

    /// <summary>Of 255. What paint changes less does not stand out.</summary>
    private const int LeastChange = 16;

    private const int PlacesAsked = 40;

    private static readonly string[] Numbers = [.. Enumerable.Range(0, 10_000).Select(number => $"{number}")];

    /// <summary>A prepared view in which something is veiled, which is known only once it is open.</summary>
    public static IEnumerable<string> Question(int number, string[] views)
    {
        var random = new Random(number);
        do
        {
            yield return views[random.Next(views.Length)];
        }
        while (Veiled().Length == 0);

        yield return $"{Label} {number}";
    }

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        new(Label, () => Sight.IsOn && PatientUser.MayTouchBody && Veiled().Length > 0 ? Numbers : [], number =>
        {
            SceneObject[] veiled = Veiled();
            string id = UtilityFunctions.getID(veiled[new Random(int.Parse(number)).Next(veiled.Length)]);
            SelectionFunctions.instance.SelectEvent(null);
            StructureTagManager.instance.CreateTag(id);
            user.Rest();
            if (Sight.CanJudge && StructureTagManager.instance.Tags.FirstOrDefault(label => label.GetStructureID() == id) is { } label)
            {
                Judge(user, label);
            }
        }) { Weight = UserAction.Rare },
    ];

    /// <summary>What one meets first where that is faded, and what one sees through it.</summary>
    private static SceneObject[] Veiled()
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        Vector2[] places =
        [
            .. from x in Enumerable.Range(0, PlacesAsked)
               from y in Enumerable.Range(0, PlacesAsked)
               let place = Vector2.Round(Screen.Size * new Vector2(x + 0.5f, y + 0.5f) / PlacesAsked)
               where HitTest.TopmostAt(place) is null
               select place,
        ];
        SceneObject?[] At(bool ignoreFaded) => SecretColorManager.instance.GetStructuresAtScreenPoints(
            places, ObjectInspectionCamera.instance.mainCamera, ignoreFaded);
        return
        [
            .. At(ignoreFaded: false).Zip(At(ignoreFaded: true)).Where(met => met.First is not null && looks.IsFaded(met.First))
                .SelectMany(met => new[] { met.First, met.Second }).OfType<SceneObject>().Distinct()
                .Where(structure => StructureTagManager.CanBeTagged(UtilityFunctions.getID(structure))
                    && !StructureTagManager.instance.HasTag(UtilityFunctions.getID(structure)))
                .OrderBy(structure => structure.Name, StringComparer.Ordinal),
        ];
    }

    private static void Judge(PatientUser user, StructureTag label)
    {
        SceneObject named = VisibilityFunctions.CopyInUse(KestruneSceneManager.instance.GetStructureByID(label.GetStructureID())!);
        ILookup<bool, MeshRenderer> parts = ModelInSight.Structures().ToLookup(part => part.IsWithin(named), part => part.Require<MeshRenderer>());

        // Its own dot would hide what lies there.
        label.leaderLine.Owner.SetActive(false);
        Screenshot plain = Take(user), own = Painted(user, parts[true]), others = Painted(user, parts[false]);
        label.leaderLine.Owner.SetActive(true);

        int[,] bad = new int[plain.Width + 1, plain.Height + 1];
        for (int x = 0; x < plain.Width; x++)
        {
            for (int y = 0; y < plain.Height; y++)
            {
                bool isItsOwn = Change(plain, own, x, y) >= LeastChange && Change(plain, others, x, y) < LeastChange;
                bad[x + 1, y + 1] = bad[x, y + 1] + bad[x + 1, y] - bad[x, y] + (isItsOwn ? 0 : 1);
            }
        }

        Vector2 dot = label.leaderLine.targetPoint.ScreenRect.Center;
        if (IsItsOwn(dot, AroundDot))
        {
            return;
        }

        Vector2[] better =
        [
            .. from x in Enumerable.Range(0, plain.Width / WideEnough)
               from y in Enumerable.Range(0, plain.Height / WideEnough)
               let place = WideEnough * new Vector2(x, y)
               where IsItsOwn(place, WideEnough) && HitTest.TopmostAt(place) is null
               select place,
        ];
        if (better.Length > 0)
        {
            user.Complain(
            [
                $"the dot of \"{label.title.Value}\" at {dot.X:F0} {dot.Y:F0} lies among other things, and at {better[0].X} {better[0].Y} it would not",
            ]);
        }

        bool IsItsOwn(Vector2 place, int around)
        {
            (int left, int low) = ((int)place.X - around, (int)place.Y - around);
            (int right, int high) = (left + 2 * around + 1, low + 2 * around + 1);
            return left >= 0 && low >= 0 && right <= plain.Width && high <= plain.Height
                && bad[right, high] - bad[left, high] - bad[right, low] + bad[left, low] == 0;
        }
    }

    private static Screenshot Painted(PatientUser user, IEnumerable<MeshRenderer> parts)
    {
        (MeshRenderer Part, Color Tint)[] tints = [.. parts.Select(part => (part, part.Tint))];
        Array.ForEach(tints, part => part.Part.Tint = Color.Black.WithAlpha(part.Tint.A));
        Screenshot painted = Take(user);
        Array.ForEach(tints, part => part.Part.Tint = part.Tint);
        return painted;
    }

    private static Screenshot Take(PatientUser user)
    {
        user.Frames();
        return Screenshot.Take();
    }

    private static int Change(Screenshot one, Screenshot other, int x, int y)
    {
        ReadOnlySpan<byte> here = one.Pixels.AsSpan(4 * (y * one.Width + x), 3), there = other.Pixels.AsSpan(4 * (y * one.Width + x), 3);
        return Math.Max(Math.Abs(here[0] - there[0]), Math.Max(Math.Abs(here[1] - there[1]), Math.Abs(here[2] - there[2])));
    }
}
