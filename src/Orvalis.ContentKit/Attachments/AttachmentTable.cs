using Stage;

namespace Orvalis.ContentKit.Attachments;

/// <summary>One place where one muscle holds on, on one side and, where the two differ, in one sex.</summary>
/// <param name="Host">A bone or soft tissue; null where the body lacks it, and the pin lies on the muscle itself.</param>
/// <param name="Number">Among the muscle's places of this kind, from 1.</param>
/// <param name="Patch">Null for a pin without paint.</param>
/// <param name="IsMirrored">Made from the line of the left side.</param>
/// <param name="PatchNumber">The same for all muscles that share the patch.</param>
internal sealed record Attachment(TableRow Source, SceneRow Muscle, bool IsOrigin, int Number, SceneRow? Host, Vector3 Point,
    Vector3 Normal, Region? Patch, bool IsMirrored, int PatchNumber)
{
    public bool IsOnBone => Host?.Subtree().Any(row => Atlas.NameFor(row) is not null) == true;

    public Sex Sex => Muscle.Sex != Sex.Both ? Muscle.Sex : Host?.Sex ?? Sex.Both;

    /// <summary>Origins are red and insertions blue, each a little unlike all others: by its colour a patch is told apart.</summary>
    public Color PatchColour
    {
        get
        {
            (int r, int g, int b) = IsOrigin ? (212, 46, 44) : (52, 108, 214);
            int Shade(int digit) => PatchNumber / digit % 10 * 2 - 10;
            return Patch is null ? Color.Clear : Color.FromBytes(r + Shade(1), g + Shade(10), b + Shade(100));
        }
    }

    public string PinName => PinNames.Of(IsOrigin, Number, Muscle.Id, Host?.Id ?? "");
}

/// <summary>Reads attachments.tsv, and adds the right side.</summary>
internal sealed class AttachmentTable
{
    public const string FileName = "muscles/attachments.tsv";

    private readonly List<Attachment> all = [];

    public AttachmentTable(Sources sources)
    {
        var sides = new Sides(sources.Body);
        Dictionary<(SceneRow, bool), int> counts = [];
        Dictionary<string, int> patches = [];
        foreach (TableRow line in sources.Read(FileName).Rows)
        {
            if (sides.In(line, "muscle") is not [var muscle] || !muscle.Systems.Contains("muscular") || Sides.IsRight(muscle))
            {
                throw line.Error("\"muscle\" must be one muscle of the left side or of the midline");
            }

            bool isOrigin = line.OneOf("kind", "origin", "insertion") == "origin";
            int number = counts[(muscle, isOrigin)] = counts.GetValueOrDefault((muscle, isOrigin)) + 1;
            float[] pin = line.ParseNumbers(line.Required("pin"), "pin", 6);
            Region? patch = Region.BallsIn(line) is { Length: > 0 } balls
                ? Region.OfBalls(balls).Facing(Region.FacingIn(line))
                : null;
            patches.TryAdd(line["region"], patches.Count);
            int patchNumber = patches[line["region"]];
            foreach (SceneRow? host in sides.In(line, "bone").DefaultIfEmpty())
            {
                var left = new Attachment(
                    line, muscle, isOrigin, number, host, new Vector3(pin), new Vector3(pin.AsSpan(3)).Unit(), patch, false,
                    patchNumber);
                all.Add(patch is null || left.IsOnBone ? left : throw line.Error("only bone and cartilage can have a region"));
                if (sides.Opposite(muscle) is var right && right != muscle)
                {
                    all.Add(new Attachment(line, right, isOrigin, number, host is null ? null : sides.Opposite(host),
                        left.Point.Mirrored(), left.Normal.Mirrored(), patch?.Mirrored(), true, patchNumber));
                }
            }
        }

        ByMuscle = all.ToLookup(place => place.Muscle);
        ByBone = all.Where(place => place.IsOnBone).ToLookup(place => place.Host!);
    }

    public IReadOnlyList<Attachment> All => all;

    public ILookup<SceneRow, Attachment> ByMuscle { get; }

    public ILookup<SceneRow, Attachment> ByBone { get; }
}
