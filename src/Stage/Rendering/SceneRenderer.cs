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

    private const double FadeOver = 0.18;

    private static readonly string[] softwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render"];

    private static PictureLayers? draftLayers;
    private static PictureLayers? finishedLayers;
    private static PictureJob? draft;
    private static PictureJob? finished;
    private static float finishedShare;
    private static double changedAt;
    private static double finishedAt;
    private static bool? isSlow;

    static SceneRenderer()
    {
        World.Cleared += () => Quality = PictureQuality.Automatic;
        World.Cleared += Forget;
        GpuObject.ContextLost += Forget;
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

    /// <summary>Whether the picture will stay as it is until something in the scene changes.</summary>
    public static bool IsSettled => !Redraw.SceneChanged && (finished is null || finishedShare == 1);

    /// <summary>Counts the times that anything was drawn for the screen, for tests and measurements.</summary>
    public static long PicturesDrawn { get; private set; }

    private static bool StartsWithDraft => Quality switch
    {
        PictureQuality.Automatic => isSlow ??= softwareRenderers.Any(Gpu.Gl.GetStringS(StringName.Renderer).Contains),
        _ => Quality is PictureQuality.Draft or PictureQuality.DraftThenFinished,
    };

    /// <summary>Does this frame's share of the drawing, and says whether <see cref="Present"/> would show anything new.</summary>
    public static bool Update(int width, int height)
    {
        GpuObject.Tidy();
        if (finishedLayers is null || (finishedLayers.Width, finishedLayers.Height) != (width, height))
        {
            Forget();
            draftLayers = new PictureLayers(width, height, Effort.Draft(width, height));
            finishedLayers = new PictureLayers(width, height, Quality == PictureQuality.Plain ? Effort.Plain : Effort.Finished(width, height));
        }

        if (Redraw.SceneChanged)
        {
            Redraw.SceneChanged = false;
            if (FollowChange(CameraPlan.ForScreen(width, height)))
            {
                PicturesDrawn++;
                return true;
            }
        }

        return Refine();
    }

    /// <summary>Brings the picture to its finished state now, as before a screenshot.</summary>
    public static void Finish(int width, int height)
    {
        Update(width, height);
        finished ??= new PictureJob(finishedLayers!, draft!.Plans) { CanRecolour = true };
        finished.DrawRest();
        finishedShare = 1;
    }

    /// <summary>Copies the kept picture into a frame buffer of its size, and leaves that bound.</summary>
    public static void Present(uint frameBuffer)
    {
        PictureJob? shown = finishedShare == 1 ? finished : draft;
        shown?.Picture.CopyTo(frameBuffer, ClearBufferMask.ColorBufferBit);
        if (finishedShare is > 0 and < 1)
        {
            GL gl = Gpu.Gl;
            gl.Enable(EnableCap.Blend);
            gl.BlendColor(0, 0, 0, finishedShare);
            gl.BlendFunc(BlendingFactor.ConstantAlpha, BlendingFactor.OneMinusConstantAlpha);
            var program = GpuProgram.Get("screen.vert", "copy.frag");
            program.Use();
            program.SetTexture("picture", 0, finished!.Picture.Colors.Id);
            GpuState.CoverViewport();
        }
    }

    /// <summary>The finished picture of all running cameras at any size, without the interface.</summary>
    public static Texture Photograph(int width, int height) => Photograph(CameraPlan.ForScreen(width, height), width, height);

    internal static Texture Photograph(Camera camera, int width, int height) => Photograph(
        [new CameraPlan(camera, Lens.Of(camera, new Rect(0, 0, width, height), default), clears: true, camera.Background)], width, height);

    private static Texture Photograph(List<CameraPlan> plans, int width, int height)
    {
        GpuObject.Tidy();
        using var layers = new PictureLayers(width, height, Effort.Finished(width, height));
        new PictureJob(layers, plans).DrawRest();
        return Texture.FromBottomUp(width, height, layers.Picture.Read(), isPremultiplied: true);
    }

    private static bool FollowChange(List<CameraPlan> plans)
    {
        if ((finished ?? draft)?.Shows(plans) == true)
        {
            return false;
        }

        if (finished?.TryRecolour(plans) == true)
        {
            finishedShare = 1;
            return true;
        }

        finished = Quality == PictureQuality.Draft ? null : new PictureJob(finishedLayers!, plans) { CanRecolour = Quality != PictureQuality.Plain };
        draft = StartsWithDraft ? new PictureJob(draftLayers!, plans) : null;
        (draft ?? finished)!.DrawRest();
        finishedShare = draft is null ? 1 : 0;
        changedAt = Clock.RealTime;
        if (plans.TrueForAll(plan => plan.IsEmpty) && draft is not null)
        {
            finished = null;
        }

        return true;
    }

    private static bool Refine()
    {
        if (finished is null || finishedShare == 1 || Clock.RealTime - changedAt < RestBeforeFinishing)
        {
            return false;
        }

        if (!finished.IsDone)
        {
            finished.DrawSlice();
            Gpu.Gl.Flush();
            finishedAt = Clock.RealTime;
            return false;
        }

        finishedShare = Maths.Clamp01((float)((Clock.RealTime - finishedAt) / FadeOver));
        return true;
    }

    private static void Forget()
    {
        draftLayers?.Dispose();
        finishedLayers?.Dispose();
        (draftLayers, finishedLayers, draft, finished, finishedShare, isSlow) = (null, null, null, null, 0, null);
        Redraw.Scene();
    }
}
