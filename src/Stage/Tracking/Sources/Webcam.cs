using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Stage.Tracking;

/// <summary>The machine's camera. Without a real window there is none, so that no test can switch one on.</summary>
public sealed unsafe class Webcam : IFrameSource
{
    private const int WantedWidth = 1280, WantedRate = 30, LongestSide = 8192;
    private const float LongestSilence = 5;

    private static readonly HashSet<SDL_CameraID> unplugged = [];
    private static Webcam? opened;

    /// <summary>SDL forgets a camera that was busy, or that failed for a moment, until it is started anew.</summary>
    private static bool isListStale;

    private SDL_Camera* device;
    private SDL_CameraID id;
    private bool hasFailed;
    private float silence;
    private byte[] data = [];

    /// <summary>A camera was plugged in or taken away.</summary>
    public static event Action? ListChanged;

    public bool IsAvailable => Listed().Length > 0;

    public SourceState State => (hasFailed, device == null) switch
    {
        (true, _) => SourceState.Failed,
        (_, true) => SourceState.Closed,

        // An unplugged camera goes on sending blank frames.
        _ when unplugged.Contains(id) => SourceState.Failed,
        _ => (int)SDL_GetCameraPermissionState(device) switch
        {
            0 => SourceState.Asking,
            > 0 => SourceState.Running,
            _ => SourceState.Failed,
        },
    };

    /// <summary>
    /// Takes the first that opens. One that looks away from the user, or was plugged in later, is likelier to see a table.
    /// </summary>
    public void Open()
    {
        Close();
        foreach (SDL_CameraID candidate in Enumerable.Reverse(Listed())
            .OrderBy(each => SDL_GetCameraPosition(each) == SDL_CameraPosition.SDL_CAMERA_POSITION_FRONT_FACING))
        {
            SDL_CameraSpec format = BestFormatOf(candidate);
            device = SDL_OpenCamera(candidate, format.width > 0 ? &format : null);
            if (device != null)
            {
                (id, opened) = (candidate, this);
                return;
            }

            Log.Info($"A camera did not open: {SDL_GetError()}");
            isListStale = true;
        }

        hasFailed = isListStale = true;
    }

    /// <summary>The exposure before must be over, since they share their memory.</summary>
    public Exposure? Take()
    {
        Exposure? newest = null;
        ulong time;
        for (SDL_Surface* surface; (surface = SDL_AcquireCameraFrame(device, &time)) != null;)
        {
            newest = Copy(surface);
            SDL_ReleaseCameraFrame(device, surface);
        }

        silence = newest is null ? silence + Clock.FrameTime : 0;
        hasFailed |= silence > LongestSilence;
        return newest;
    }

    public void Close()
    {
        if (device != null)
        {
            SDL_CloseCamera(device);
            opened = null;
        }

        device = null;
        (hasFailed, silence, data) = (false, 0, []);
    }

    internal static void CloseAny() => opened?.Close();

    internal static void Notice(SDL_CameraID camera, bool isPresent)
    {
        _ = isPresent ? unplugged.Remove(camera) : unplugged.Add(camera);
        isListStale |= !isPresent;
        ListChanged?.Invoke();
    }

    /// <summary>Skia does it, because webcams may leave out the Huffman tables, which SDL's decoder garbles in silence.</summary>
    internal static bool DecodeJpeg(ReadOnlySpan<byte> file, CameraFrame frame)
    {
        using SKData copy = SKData.CreateCopy(file);
        using SKCodec? codec = SKCodec.Create(copy);
        if (codec is null || !IsSensible(codec.Info.Width, codec.Info.Height))
        {
            return false;
        }

        frame.Resize(codec.Info.Width, codec.Info.Height);
        var layout = new SKImageInfo(frame.Width, frame.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        return codec.GetPixels(layout, frame.Pixels) == SKCodecResult.Success;
    }

    private static bool IsSensible(int width, int height) =>
        width is >= 64 and <= LongestSide && height is >= 64 and <= LongestSide;

    private static SDL_CameraID[] Listed()
    {
        const SDL_InitFlags Cameras = SDL_InitFlags.SDL_INIT_CAMERA;
        if (isListStale && opened is null && Window.Exists)
        {
            isListStale = false;
            SDL_QuitSubSystem(Cameras);
        }

        if (!Window.Exists || (SDL_WasInit(Cameras) == 0 && !SDL_InitSubSystem(Cameras)))
        {
            return [];
        }

        int count = 0;
        SDL_CameraID* list = SDL_GetCameras(&count);
        SDL_CameraID[] cameras = new ReadOnlySpan<SDL_CameraID>(list, list == null ? 0 : count).ToArray();
        SDL_free(list);

        // One that was unplugged stays listed for as long as it is open.
        return Array.FindAll(cameras, camera => !unplugged.Contains(camera));
    }

    // Only a format of the camera's own is asked for, so that SDL converts nothing.
    private static SDL_CameraSpec BestFormatOf(SDL_CameraID camera)
    {
        int count = 0;
        SDL_CameraSpec** formats = SDL_GetCameraSupportedFormats(camera, &count);
        (SDL_CameraSpec best, float least) = (default, float.MaxValue);
        for (int index = 0; formats != null && index < count; index++)
        {
            SDL_CameraSpec format = *formats[index];
            float rate = (float)format.framerate_numerator / Math.Max(1, format.framerate_denominator);
            float fault = MathF.Abs(format.width - WantedWidth) / WantedWidth + MathF.Abs(rate - WantedRate) / WantedRate;
            (best, least) = fault < least ? (format, fault) : (best, least);
        }

        SDL_free(formats);
        return best;
    }

    private Exposure Copy(SDL_Surface* surface)
    {
        (int width, int height, int pitch, SDL_PixelFormat format) = (surface->w, surface->h, surface->pitch, surface->format);
        if (!IsSensible(width, height) || pitch <= 0 || surface->pixels == 0)
        {
            return _ => false;
        }

        int length = format switch
        {
            SDL_PixelFormat.SDL_PIXELFORMAT_MJPG => pitch,
            SDL_PixelFormat.SDL_PIXELFORMAT_NV12 or SDL_PixelFormat.SDL_PIXELFORMAT_NV21 or SDL_PixelFormat.SDL_PIXELFORMAT_YV12
                or SDL_PixelFormat.SDL_PIXELFORMAT_IYUV or SDL_PixelFormat.SDL_PIXELFORMAT_P010 =>
                pitch * height + (pitch + 1) / 2 * 2 * ((height + 1) / 2),
            _ => pitch * height,
        };
        byte[] bytes = data = data.Length >= length ? data : new byte[length];
        new ReadOnlySpan<byte>((void*)surface->pixels, length).CopyTo(bytes);
        return format == SDL_PixelFormat.SDL_PIXELFORMAT_MJPG ? frame => DecodeJpeg(bytes.AsSpan(0, length), frame) : Convert;

        bool Convert(CameraFrame frame)
        {
            frame.Resize(width, height);
            fixed (byte* from = bytes, to = frame.Pixels)
            {
                return SDL_ConvertPixels(
                    width, height, format, (nint)from, pitch, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)to, 4 * width);
            }
        }
    }
}
