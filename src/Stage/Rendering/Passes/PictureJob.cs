using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// Draws the plans of some cameras into one picture, at once or a slice at a time, and can patch it afterwards.
/// </summary>
internal sealed class PictureJob
{
    /// <summary>What a software renderer draws in the time of a frame.</summary>
    public const int TrianglesPerFrame = 150_000;

    private readonly PictureLayers layers;
    private readonly IEnumerator<bool> slices;
    private readonly bool isSieved;
    private readonly Allowance allowance = new();

    public PictureJob(PictureLayers layers, List<CameraPlan> plans)
    {
        this.layers = layers;
        Plans = plans;
        slices = Slices().GetEnumerator();
        isSieved = layers.Effort.IsHurried && plans.Sum(plan => plan.TriangleCount) > TrianglesPerFrame;
        if (isSieved && plans.SelectMany(plan => plan.Items).Any(item => MeshSimplifier.Lacks(item.Mesh)))
        {
            MeshSimplifier.SupplyCoarseLevels(MeshRenderer.Showing(~0).Select(renderer => renderer.Mesh!));
        }
    }

    public List<CameraPlan> Plans { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Whether the job keeps what a patch needs.</summary>
    public bool CanBePatched { get; init; }

    public DrawTarget Picture => layers.Picture;

    /// <summary>Whether the last camera's things lie over nothing but colours, which need not be kept for a patch.</summary>
    private bool HasPlainBackdrop => Plans.SkipLast(1).All(plan => plan.IsEmpty);

    /// <summary>Waits for the slice before: a software renderer takes tens of megabytes for each one that queues up.</summary>
    public void DrawSlice()
    {
        Gpu.GL.Finish();
        Continue(TrianglesPerFrame);
    }

    public void DrawRest()
    {
        while (!IsDone)
        {
            if (Gpu.IsSoftware && layers.Effort.Scale > 1)
            {
                DrawSlice();
            }
            else
            {
                Continue(long.MaxValue);
            }
        }
    }

    /// <summary>Whether these plans give the very picture that this job draws.</summary>
    public bool Shows(List<CameraPlan> plans) => plans.Count == Plans.Count && SameUpTo(plans, plans.Count);

    /// <summary>
    /// What would bring the picture up to date with these plans. There is a patch only when the cameras stand still and
    /// all changes are in the last one's things, whose layers are still there.
    /// </summary>
    public Patch? PatchFor(List<CameraPlan> plans) =>
        IsDone && CanBePatched && plans.Count == Plans.Count && (Plans, plans) is ([.., { IsEmpty: false } before], [.., var now])
        && before.Setup == now.Setup && SameUpTo(plans, plans.Count - 1)
            ? new Patch(before, now)
            : null;

    public void Apply(Patch patch)
    {
        Plans = [.. Plans[..^1], patch.After];
        allowance.Triangles = long.MaxValue;
        var painter = new CameraPainter(layers, patch.After, allowance) { Patch = patch, Sieve = isSieved ? layers.Sieve : null };
        foreach (bool _ in painter.DrawLayers())
        {
            // A patch is small enough to go through without a pause.
        }

        if (HasPlainBackdrop)
        {
            Plans.ForEach(plan => Clear(plan, patch.Affected));
        }
        else
        {
            layers.Backdrop.CopyTo(layers.Picture.Id, ClearBufferMask.ColorBufferBit, patch.Affected);
        }

        painter.Compose();
    }

    private bool SameUpTo(List<CameraPlan> plans, int count) => Enumerable.Range(0, count).All(i => plans[i].IsSameAs(Plans[i]));

    private void Clear(CameraPlan plan, Rect within)
    {
        Rect area = plan == Plans[0] ? layers.Picture.Whole : plan.Setup.Lens.Area;
        if (plan.Setup.ClearColor is { } color && area.Overlaps(within))
        {
            Vector4 premultiplied = new Vector4(color.R, color.G, color.B, 1) * color.A;
            var part = Rect.Between(Vector2.Max(area.Min, within.Min), Vector2.Min(area.Max, within.Max));
            layers.Picture.Clear(premultiplied, withDepths: false, part);
        }
    }

    private void Continue(long triangles)
    {
        allowance.Triangles = triangles;
        IsDone = !slices.MoveNext();
    }

    private IEnumerable<bool> Slices()
    {
        if (Plans.Count == 0)
        {
            layers.Picture.Clear(Vector4.One, withDepths: false);
        }

        foreach (CameraPlan plan in Plans)
        {
            Clear(plan, layers.Picture.Whole);
            if (plan.IsEmpty)
            {
                continue;
            }

            var painter = new CameraPainter(layers, plan, allowance) { Sieve = isSieved ? layers.Sieve : null };
            foreach (bool pause in painter.DrawLayers())
            {
                yield return pause;
            }

            if (CanBePatched && plan == Plans[^1] && !HasPlainBackdrop)
            {
                layers.Picture.CopyTo(layers.Backdrop.Id, ClearBufferMask.ColorBufferBit);
            }

            painter.Compose();
        }
    }
}
