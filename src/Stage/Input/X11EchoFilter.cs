using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Stage.Input;

/// <summary>
/// Keeps one click from counting twice on X11. The server reports each button event for the physical device and again
/// for the pointer as a whole. A window manager that watches clicks holds the second report back, so that after a
/// quick tap the window library sees press, release, press, release. Only the server's own time tells the echo from a
/// true double click, and only here can that time be read.
/// </summary>
internal static unsafe class X11EchoFilter
{
    private const int GenericEvent = 35;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int Remembered = 64;

    private static readonly Queue<(int Kind, int Source, nuint Time)> originals = [];

    public static void Install()
    {
        if (SDL3.SDL_GetCurrentVideoDriver() == "x11")
        {
            SDL3.SDL_SetX11EventHook(&LetsThrough, 0);
        }
    }

    internal static bool IsEcho(int kind, int device, int source, nuint time)
    {
        if (device != source)
        {
            return originals.Contains((kind, source, time));
        }

        originals.Enqueue((kind, source, time));
        if (originals.Count > Remembered)
        {
            originals.Dequeue();
        }

        return false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool LetsThrough(nint unused, nint happened)
    {
        var cookie = (Cookie*)happened;
        if (cookie->Header is not { Type: GenericEvent, Kind: ButtonPress or ButtonRelease } || cookie->Data is null)
        {
            return true;
        }

        return !IsEcho(cookie->Header.Kind, cookie->Data->Device, cookie->Data->Source, cookie->Data->Time);
    }

    // The layouts of XGenericEvent, XGenericEventCookie and the start of XIDeviceEvent.
    private readonly record struct Header(int Type, nuint Serial, int WasSent, nint Display, int Extension, int Kind);

    private readonly record struct DeviceEvent(Header Header, nuint Time, int Device, int Source);

    [StructLayout(LayoutKind.Sequential)]
    private struct Cookie
    {
        public Header Header;
        public uint Number;
        public DeviceEvent* Data;
    }
}
