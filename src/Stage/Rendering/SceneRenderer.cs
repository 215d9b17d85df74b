using System.Security.Cryptography;
using System.Text;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// Keeps the 3D picture of the screen up to date and draws nothing while it is. On a software renderer it shows a
/// draft while things change, finishes the picture a slice a frame once they rest, and then fades over to it.
/// </summary>
public static class SceneRenderer
{
    /// <summary>Longer than the gaps between the movements of one drag.</summary>
    private const double RestBeforeFinishing = 0.12;

    /// <summary>Longer than a click lasts. A slice that is under way when it ends would hold up its answer.</summary>
    private const double RestAfterPress = 0.2;

    private const double FadeOver = 0.18;
    private const double RestBeforeRehearsing = 0.6;

    private static PictureLayers? draftLayers;
    private static PictureLayers? finishedLayers;
    private static PictureJob? draft;
    private static PictureJob? finished;
    private static float finishedShare;
    private static double changedAt;
    private static double pressedAt;
    private static double finishedAt;
    private static double ranLongAt;
    private static Rehearsal? rehearsal;
    private static bool isStale = true;

    static SceneRenderer()
    {
        World.Cleared += () => Quality = PictureQuality.Automatic;
        World.Cleared += Forget;
        Gpu.Closing += Forget;
        Gpu.Closing += () =>
        {
            rehearsal?.Dispose();
            rehearsal = null;
        };
    }

    public static PictureQuality Quality
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Forget();
            }
        }
    }

    /// <summary>Something hides the whole 3D picture, so that frames need not draw it.</summary>
    public static bool IsCovered { get; set; }

    /// <summary>Whether the picture will stay as it is until something in the scene changes.</summary>
    public static bool IsSettled => !Redraw.SceneChanged && !isStale && (finished is null || finishedShare == 1);

    /// <summary>Changes whenever the shaders do: for those who keep pictures from one build to the next.</summary>
    public static string LookVersion =>
        field ??= Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(GpuProgram.AllSources())), 0, 6);

    private static PictureJob? Current => finishedShare == 1 ? finished : draft;

    private static bool StartsWithDraft => Quality switch
    {
        PictureQuality.Automatic => Gpu.IsSoftware,
        _ => Quality is PictureQuality.Draft or PictureQuality.DraftThenFinished,
    };

    /// <summary>The finished picture of all running cameras at any size, without the interface.</summary>
    public static Texture Photograph(int width, int height) => Photograph(CameraPlan.ForScreen(width, height), width, height);

    /// <summary>The 3D picture that the window shows, without the interface: at once, and maybe a draft. None before the first.</summary>
    public static Texture? Shown() => Current?.Picture is { Whole: var area } picture
        ? Texture.FromBottomUp((int)area.Width, (int)area.Height, picture.Read(), isPremultiplied: true)
        : null;

    internal static Texture Photograph(Camera camera, int width, int height)
    {
        var lens = Lens.Of(camera, new Rect(0, 0, width, height), shift: default);
        return Photograph([new CameraPlan(camera, lens, clears: true, camera.Background)], width, height);
    }

    internal static void MarkStale() => isStale = true;

    /// <summary>
    /// Gives back the graphics memory that a finished picture has no more use for. For a software renderer that is ordinary
    /// memory, and filling it again is only a copy.
    /// </summary>
    internal static void ReleaseUnused()
    {
        foreach (MeshRenderer renderer in World.FindAll<MeshRenderer>(includeInactive: true))
        {
            renderer.Mesh?.Dispose();
        }

        // The draft's layers stay, or the next turn would begin with a jerk.
        draftLayers?.Sieve.ReleaseMap();
        if (IsSettled && finished?.Plans.TrueForAll(plan => plan.SeeThrough.Count + plan.Unlit.Count == 0) == true)
        {
            finishedLayers!.ReleaseFrontLayers();
        }
    }

    /// <summary>Does this frame's share of the drawing, and says whether <see cref="Present"/> would show anything new.</summary>
    /// <param name="finish">Leaves nothing for later frames, as a screenshot needs.</param>
    internal static bool Update(bool finish)
    {
        GpuObject.Tidy();
        if (IsCovered && !finish)
        {
            return false;
        }

        if (InputState.WentDown(MouseButton.Left) || InputState.Touches.Any(touch => touch.Phase == TouchPhase.Began))
        {
            pressedAt = Clock.RealTime;
        }

        (int width, int height) = (Screen.Width, Screen.Height);
        bool isResized = finishedLayers is not null && (finishedLayers.Width, finishedLayers.Height) != (width, height);
        if (finishedLayers is null || isResized)
        {
            Forget();
            Effort effort = Quality == PictureQuality.Plain ? Effort.Plain : Effort.Finished(width, height);
            finishedLayers = new PictureLayers(width, height, effort);
            draftLayers = new PictureLayers(width, height, Effort.Draft(width, height));
        }

        if (isStale)
        {
            isStale = false;
            if (FollowChange(CameraPlan.ForScreen(width, height), finish))
            {
                if (isResized && Gpu.IsSoftware)
                {
                    DisplaceOldBatches();
                }

                return true;
            }
        }

        if (finished is not null && finishedShare < 1)
        {
            return finish ? FinishNow(finished) : Refine(finished);
        }

        if (!finish && Clock.RealTime - changedAt > RestBeforeRehearsing)
        {
            rehearsal?.Continue();
            if (rehearsal is { IsDone: true })
            {
                draftLayers!.MakeFrontLayers();
            }
        }

        return false;
    }

    /// <summary>Copies the kept picture into a frame buffer of its size, and leaves that bound.</summary>
    internal static void Present(uint frameBuffer)
    {
        PictureJob? shown = Current;
        if (CameraBackdrop.IsShown)
        {
            CameraBackdrop.Present(frameBuffer, shown?.Picture);
            return;
        }

        shown?.Picture.CopyTo(frameBuffer, ClearBufferMask.ColorBufferBit);
        if (finishedShare is > 0 and < 1)
        {
            GL gl = Gpu.GL;
            gl.Enable(EnableCap.Blend);
            gl.BlendColor(0, 0, 0, finishedShare);
            gl.BlendFunc(BlendingFactor.ConstantAlpha, BlendingFactor.OneMinusConstantAlpha);
            var program = GpuProgram.Get("screen.vert", "copy.frag");
            program.Use();
            program.SetTexture("picture", 0, finished!.Picture.Colors.Id);
            GpuState.CoverViewport();
        }
    }

    private static Texture Photograph(List<CameraPlan> plans, int width, int height)
    {
        GpuObject.Tidy();
        using var layers = new PictureLayers(width, height, Effort.Finished(width, height));
        new PictureJob(layers, plans).DrawRest();
        return Texture.FromBottomUp(width, height, layers.Picture.Read(), isPremultiplied: true);
    }

    private static bool FollowChange(List<CameraPlan> plans, bool finish)
    {
        if ((finished ?? draft)?.Shows(plans) == true)
        {
            return false;
        }

        if (finished?.PatchFor(plans) is { } patch && CanAfford(patch))
        {
            finished.Apply(patch);
            changedAt = Clock.RealTime;
            finishedShare = 1;
            return true;
        }

        bool isDraftOnly = Quality == PictureQuality.Draft;
        bool isDraftFirst = StartsWithDraft && !finish && !plans.TrueForAll(plan => plan.IsEmpty);
        finished = isDraftOnly ? null : new PictureJob(finishedLayers!, plans) { CanBePatched = Quality != PictureQuality.Plain };
        if (isDraftOnly || isDraftFirst)
        {
            BringDraftTo(plans);
        }
        else
        {
            draft = null;
            finished!.DrawRest();
        }

        finishedShare = draft is null ? 1 : 0;
        changedAt = Clock.RealTime;
        return true;
    }

    // Before the finished picture is there, a click only marks something in the draft.
    private static void BringDraftTo(List<CameraPlan> plans)
    {
        if (draft?.PatchFor(plans) is { OnlyRecolours: true } patch)
        {
            draft.Apply(patch);
            return;
        }

        draft = new PictureJob(draftLayers!, plans) { CanBePatched = true };
        draft.DrawRest();
    }

    // One frame may run long, as when something starts to fade and what was under it must be drawn; several in a row may take as long
    // as drafts would.
    private static bool CanAfford(Patch patch)
    {
        bool mayRunLong = Clock.RealTime - ranLongAt > RestBeforeFinishing;
        int limit = (int)((mayRunLong ? 2.4 : 1.5) * PictureJob.TrianglesPerFrame);
        long cost = patch.Cost(limit);
        ranLongAt = cost > PictureJob.TrianglesPerFrame ? Clock.RealTime : ranLongAt;
        return cost <= limit;
    }

    private static bool FinishNow(PictureJob job)
    {
        job.DrawRest();
        finishedShare = 1;
        return true;
    }

    private static bool Refine(PictureJob job)
    {
        if (Clock.RealTime - changedAt < RestBeforeFinishing || (!job.IsDone && Clock.RealTime - pressedAt < RestAfterPress))
        {
            return false;
        }

        if (rehearsal is null && job.Plans is [.., { Solid.Count: > 0 } plan])
        {
            rehearsal = new Rehearsal(plan);
            return false;
        }

        if (!job.IsDone)
        {
            job.DrawSlice();
            Gpu.GL.Flush();
            finishedAt = Clock.RealTime;
            return false;
        }

        finishedShare = Maths.Clamp01((float)((Clock.RealTime - finishedAt) / FadeOver));
        return true;
    }

    /// <summary>
    /// The software driver keeps each batch of work, with the layers that it drew into, until its place in a pool is used
    /// again. Tiny batches that queue up behind a picture still being drawn take every place, which frees the old layers.
    /// </summary>
    private static void DisplaceOldBatches()
    {
        const int Places = 64;
        using var pixel = GpuTexture.ForColors(1, 1);
        using var target = new DrawTarget(pixel, null);
        for (int place = 0; place < Places; place++)
        {
            target.Clear(Vector4.Zero, withDepths: false);
            Gpu.GL.Flush();
        }
    }

    private static void Forget()
    {
        draftLayers?.Dispose();
        finishedLayers?.Dispose();
        (draftLayers, finishedLayers, draft, finished, finishedShare) = (null, null, null, null, 0);
        ranLongAt = pressedAt = double.MinValue;
        isStale = true;
    }
}
