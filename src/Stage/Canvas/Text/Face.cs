using System.Diagnostics.CodeAnalysis;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Stage.Canvas;

/// <summary>One cut of a system font, ready for shaping and drawing. It lives as long as the program.</summary>
[SuppressMessage("Design", "CA1001", Justification = "It is never let go.")]
internal sealed class Face
{
    private const float FeignedSlant = -0.2f;

    // Ligatures would leave the caret no place between their letters.
    private static readonly Feature[] Features = [Feature.Parse("-liga"), Feature.Parse("-clig")];

    private readonly SKTypeface typeface;
    private readonly HarfBuzzSharp.Font shaper;
    private readonly bool feignsBold;
    private readonly bool feignsItalic;

    public Face(SKTypeface typeface, bool bold, bool italic)
    {
        this.typeface = typeface;
        feignsBold = bold && !typeface.IsBold;
        feignsItalic = italic && !typeface.IsItalic;
        using Blob blob = typeface.OpenStream(out int index)?.ToHarfBuzzBlob() ?? Blob.Empty;
        using var face = new HarfBuzzSharp.Face(blob, index);
        UnitsPerEm = face.UnitsPerEm;
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetScale(UnitsPerEm, UnitsPerEm);
        shaper.SetFunctionsOpenType();
    }

    public string Family => typeface.FamilyName;

    public int UnitsPerEm { get; }

    public bool Has(int codePoint) => shaper.TryGetNominalGlyph(codePoint, out _);

    public void Shape(HarfBuzzSharp.Buffer buffer) => shaper.Shape(buffer, Features);

    /// <summary>
    /// Slight hinting sharpens horizontal strokes and moves nothing sideways, so measured widths hold at any scale.
    /// </summary>
    public SKFont AtSize(float pixels, bool hinted) => new(typeface, pixels)
    {
        Edging = SKFontEdging.Antialias,
        Hinting = hinted ? SKFontHinting.Slight : SKFontHinting.None,
        Subpixel = true,
        BaselineSnap = hinted,
        Embolden = feignsBold,
        SkewX = feignsItalic ? FeignedSlant : 0,
    };
}
