using System.Globalization;
using System.Text;
using HarfBuzzSharp;

namespace Stage.Canvas;

/// <param name="Character">The index of the first shown character that it stands for.</param>
/// <param name="Offset">From that character's place on the baseline, y up.</param>
internal readonly record struct Glyph(ushort Id, Face Face, int Character, Vector2 Offset);

/// <summary>
/// A text turned into glyphs on one endless line, in canvas units. Indices count shown characters, without tags.
/// </summary>
internal sealed class ShapedText
{
    private const int SpacesPerTab = 4;

    private static readonly RecentCache<(
        string, Font, float, bool, IReadOnlyList<CharacterStyle>?), ShapedText> recent = new(500, key => WeightOf(key.Item1));

    private readonly StyledText styled;
    private readonly Font font;
    private readonly List<Glyph> glyphs;
    private readonly float[] positions;
    private readonly int[] firstGlyphs;
    private readonly bool[] boundaries;

    private ShapedText(string source, Font font, float size, bool readsTags, IReadOnlyList<CharacterStyle>? styles)
    {
        this.font = font;
        styled = new StyledText(source, size, readsTags, styles);
        glyphs = new List<Glyph>(Length);
        positions = new float[Length + 1];
        firstGlyphs = new int[Length + 1];
        boundaries = new bool[Length + 1];
        ShapeRuns();
        for (int i = 0; i < Length; i++)
        {
            positions[i + 1] += positions[i];
            firstGlyphs[i + 1] += firstGlyphs[i];
        }
    }

    public string Plain => styled.Plain;

    public int Length => Plain.Length;

    /// <summary>In a cache of recent texts. A long one that is being typed is another at every key, and would soon fill the memory.</summary>
    public static int WeightOf(string text) => 1 + text.Length / 100;

    public static ShapedText Of(string source, Font font, float size, bool readsTags,
        IReadOnlyList<CharacterStyle>? styles = null) =>
        recent.Get(
            (source, font, size, readsTags, styles), key =>
                new ShapedText(key.Item1, key.Item2, key.Item3, key.Item4, key.Item5));

    public float WidthOf(int from, int to) => positions[to] - positions[from];

    public CharacterStyle StyleAt(int index) => styled.Styles[index];

    /// <summary>False inside what a reader takes for one character: a surrogate pair, a letter with its accents.</summary>
    public bool IsBoundary(int index) => index == Length || boundaries[index];

    public IEnumerable<Glyph> GlyphsOf(int from, int to) => glyphs.Take(firstGlyphs[from]..firstGlyphs[to]);

    /// <summary>The source index right after the character before this one, so ahead of any tags between the two.</summary>
    public int ToSource(int index) => index == 0 ? 0 : styled.SourceIndices[index - 1] + 1;

    public int FromSource(int sourceIndex)
    {
        int found = styled.SourceIndices.BinarySearch(sourceIndex);
        return found >= 0 ? found : ~found;
    }

    /// <summary>A mark such as the ellipsis, in the style of one of the characters.</summary>
    public ShapedText MarkLike(int index, string mark) => Of(mark, FontAt(index), StyleAt(index).Size, readsTags: false);

    private Font FontAt(int index)
    {
        CharacterStyle style = StyleAt(index);
        int weight = style.Bold ? Math.Max(font.Weight, Font.Bold) : font.Weight;
        return style.Bold || style.Italic ? font with { Weight = weight, Italic = font.Italic || style.Italic } : font;
    }

    private void ShapeRuns()
    {
        using var buffer = new HarfBuzzSharp.Buffer();
        int start = 0;
        Face? runFace = null;
        for (int i = 0; i < Length; i += StringInfo.GetNextTextElementLength(Plain, i))
        {
            boundaries[i] = true;
            Rune.DecodeFromUtf16(Plain.AsSpan(i), out Rune first, out _);
            bool isUnseen = Rune.GetUnicodeCategory(first) is UnicodeCategory.Control or UnicodeCategory.Format;
            Face face = FontLibrary.FaceFor(FontAt(i), isUnseen ? ' ' : first.Value);
            if (runFace is not null && (face != runFace || StyleAt(i).Size != StyleAt(start).Size))
            {
                ShapeRun(buffer, runFace, start, i);
                start = i;
            }

            runFace = face;
        }

        if (runFace is not null)
        {
            ShapeRun(buffer, runFace, start, Length);
        }
    }

    // Leaves each character's own width and number of glyphs in the tables; the constructor sums them up.
    private void ShapeRun(HarfBuzzSharp.Buffer buffer, Face face, int start, int end)
    {
        buffer.ClearContents();
        buffer.AddUtf16(Plain, start, end - start);
        buffer.Direction = Direction.LeftToRight;
        buffer.Language = new Language(font.Language);
        buffer.GuessSegmentProperties();
        face.Shape(buffer);

        float scale = StyleAt(start).Size / face.UnitsPerEm;
        ReadOnlySpan<GlyphInfo> infos = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<GlyphPosition> places = buffer.GetGlyphPositionSpan();
        for (int i = 0; i < infos.Length; i++)
        {
            int character = (int)infos[i].Cluster;
            if (char.IsControl(Plain[character]))
            {
                positions[character + 1] = Plain[character] == '\t' ? SpacesPerTab * MarkLike(character, " ").WidthOf(0, 1) : 0;
                continue;
            }

            var offset = new Vector2(positions[character + 1] + places[i].XOffset * scale, places[i].YOffset * scale);
            glyphs.Add(new Glyph((ushort)infos[i].Codepoint, face, character, offset));
            firstGlyphs[character + 1]++;
            positions[character + 1] += places[i].XAdvance * scale;
        }
    }
}
