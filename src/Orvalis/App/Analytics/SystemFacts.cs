/*
 * Lists the machine's facts as triples of action, label and value, which
 * AssetStoreAnalytics.OnCreate sends as one event each. All reads the window, screen, device and
 * graphics card afresh at each call and mixes in fixed entries. Small helpers shape the triples,
 * so that texts, yes-or-no facts and numbers each follow one pattern.
 */
using System.Globalization;

namespace Orvalis.App;

/// <summary>What is reported about the machine once for each version. What a desktop does not tell is 0 or "no".</summary>
internal static class SystemFacts
{
    /// <summary>The value is below 0 where a fact is no number.</summary>
    public static (string Action, string Label, int Value)[] All() =>
    [
        Words("ScreenResolution", $"{Window.DisplaySize.Width}x{Window.DisplaySize.Height}"),
        Words("ViewportSize", $"{Screen.Width}x{Screen.Height}"),
        Number("ScreenDPI", (int)Screen.Dpi),
        Words("operatingSystem", Device.SystemName),
        Words("processorType", Device.ProcessorType),
        Number("processorCount", Device.ProcessorCount),
        Number("systemMemorySize", Device.MemoryMegabytes, step: 128),
        Number("graphicsMemorySize", 0, step: 16),
        Words("graphicsDeviceName", Gpu.Name),
        Words("graphicsDeviceVendor", Gpu.Vendor),
        Number("graphicsDeviceID", 0),
        Number("graphicsDeviceVendorID", 0),
        Words("graphicsDeviceVersion", Gpu.Version),

        // These follow from OpenGL 4.1, which the program asks for and cannot start without.
        Number("graphicsShaderLevel", 41),
        Flag("graphicsMultiThreaded", false),
        Words("deviceType", "Desktop"),
        Number("maxTextureSize", Gpu.MaxTextureSize, step: 512),
        Flag("supports3DTextures", true),
        Flag("supportsComputeShaders", false),
        Flag("supportsInstancing", true),
        Words("npotSupport", "Full"),
        Flag("supportsShadows", true),
        Flag("supportsRenderTextures", true),
        Number("supportedRenderTargetCount", 8),
        Words("deviceModel", Device.Model),
        Flag("supportsAccelerometer", false),
        Flag("supportsGyroscope", false),
        Flag("supportsLocationService", false),
        Flag("supportsVibration", false),
        Flag("supportsImageEffects", true),
    ];

    /// <summary>
    /// The -1 makes EventHit leave the value out, so that only the text is reported.
    /// </summary>
    private static (string, string, int) Words(string action, string label) => (action, label, -1);

    /// <summary>
    /// The 0 of a "no" is reported too, since EventHit drops only values below 0.
    /// </summary>
    private static (string, string, int) Flag(string action, bool holds) => (action, holds ? "yes" : "no", holds ? 1 : 0);

    /// <summary>
    /// Only the label is rounded down to a multiple of step, by integer division; the value stays
    /// exact. With 1000 and step 128, 1000 / 128 gives 7, so the label is "896" and the value 1000.
    /// </summary>
    private static (string, string, int) Number(string action, int value, int step = 1) =>
        (action, (value / step * step).ToString(CultureInfo.InvariantCulture), value);
}
