/*
 * Checks loading of sprites from image files and from symbols in an SVG sheet, and how images tint
 * them. The constructor writes whole and truncated files to a temporary folder and registers it as
 * a resource root, so tests load by path without extension, with a symbol's id after the sheet's
 * name.
 */
namespace Stage.Tests.Canvas;

public class SpriteTests : CanvasTest
{
    private const string Sheet = """
        <svg xmlns="http://www.w3.org/2000/svg">
        <symbol id="plain" viewBox="0 0 10 10"><path d="M0 0h10v5H0Z" fill="currentColor" fill-opacity="0.2"/>
        <path d="M0 8h10" fill="none" stroke="currentColor" stroke-width="2"/></symbol>
        <symbol id="mixed" viewBox="0 0 10 10"><path d="M0 0h10v5H0Z" fill="#00FF00"/><path d="M0 7h10v2H0Z"/></symbol>
        <symbol id="odd" viewBox="0 0 10 10"><circle r="4"/></symbol>
        </svg>
        """;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();

    public SpriteTests()
    {
        byte[] png = new Texture(1, 2, [255, 0, 0, 255, 0, 0, 255, 255]).EncodePng();
        File.WriteAllText(Path.Join(folder.FullName, "icons.svg"), Sheet);
        File.WriteAllText(Path.Join(folder.FullName, "torn.svg"), Sheet[..100]);
        File.WriteAllBytes(Path.Join(folder.FullName, "photo.png"), png);
        // Forty bytes hold the PNG signature and the header chunk, 33 together, but no pixel data,
        // so the size is known and decoding still fails.
        File.WriteAllBytes(Path.Join(folder.FullName, "cut.png"), png[..40]);
        Resources.AddRoot(folder.FullName);
    }

    public override void Dispose()
    {
        // The base class cleans up first, while the folder still exists.
        base.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// In the sheet, currentColor and a missing fill take the image's red, whereas an explicit
    /// green stays. Photo pixels are multiplied instead, so red stays red and blue turns black.
    /// </summary>
    [Theory]
    [InlineData("icons/plain", "FF000033", "FF0000FF")]
    [InlineData("icons/mixed", "00FF00FF", "FF0000FF")]
    [InlineData("photo", "FF0000FF", "000000FF")]
    public void A_sprite_takes_the_colour_of_its_image_where_it_has_none_of_its_own(string path, string upper, string lower)
    {
        Box(0, 0, 100, 100).Add(new Image { Sprite = Sprite.Load(path), Color = Red });
        Paint();

        Assert.Equal((upper, lower), (PixelAt(50, 90), PixelAt(50, 20)));
    }

    [Theory]
    [InlineData("cut", "cut")]
    [InlineData("torn", "torn")]
    [InlineData("torn/plain", "torn")]
    [InlineData("icons/odd", "icons/odd")]
    public void A_broken_picture_gives_one_log_line_and_a_stand_in(string path, string named)
    {
        // Loaded twice on purpose: the second load must not log again. An unreadable sheet is
        // named by its file, a single bad symbol by its full path.
        Sprite.Load(path);
        Box(0, 0, 100, 100).Add(new Image { Sprite = Sprite.Load(path), Color = Color.White });
        Paint();

        Assert.Contains($"\"{named}\"", Assert.Single(Errors));
        Assert.InRange(Convert.ToInt32(PixelAt(50, 50)[..2], 16), 100, 200);
    }

    [Theory]
    [InlineData("absent")]
    [InlineData("icons/absent")]
    [InlineData("../photo")]
    public void A_missing_picture_is_none(string path) => Assert.Null(Sprite.Load(path));

    [Fact]
    public void A_raw_image_follows_its_texture()
    {
        var texture = new Texture(1, 1, [255, 0, 0, 255]);
        Box(0, 0, 100, 100).Add(new RawImage { Texture = texture });
        Paint();
        Assert.Equal("FF0000FF", PixelAt(50, 50));

        // The texture is changed in place and never assigned again, so the image has to notice the
        // new content itself.
        texture.SetPixel(0, 0, Blue);
        Paint();
        Assert.Equal("0000FFFF", PixelAt(50, 50));
    }
}
