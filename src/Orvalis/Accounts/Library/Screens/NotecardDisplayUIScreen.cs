using Orvalis.Search;

namespace Orvalis.Accounts;

/// <summary>Shows a notecard's picture as large as the window allows, under its name.</summary>
public sealed class NotecardDisplayUIScreen : ComponentSingleton<NotecardDisplayUIScreen>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/NotecardDisplay";

    public required Image img { get; init; }

    public required Text textBox { get; init; }

    /// <summary>Title bar and picture, which keep clear of the screen's unsafe strips.</summary>
    public required CanvasRect SafeArea { get; init; }

    /// <summary>Stands in for a picture that cannot be read.</summary>
    public required SceneObject Missing { get; init; }

    public static SceneObject Template()
    {
        SceneObject screen = LayoutBlocks.Box(null, "Notecard Display").Rect.Stretch().Owner;
        screen.Fill(Tone.PanelSpecial);
        SceneObject safe = screen.Column("Safe Area");
        SceneObject top =
            safe.Row("Top Area", Space.Medium, new Edges(Space.Wide, 0, Space.Medium, 0)).Sized(height: Sizes.TopBarHeight);
        top.Fill(Tone.Panel);
        Text title = top.Words("Title", TextStyle.Heading.OneLine).ShareWidth();
        title.RichText = false;
        AnimatedButton close = top.IconButton("Close Notecard", "close");
        safe.Divider();

        SceneObject area = safe.Box("Picture Area").Grow(height: 1);
        CanvasRect picture = area.Box("Picture").Rect.Stretch(Space.Large, Space.Large, Space.Large, Space.Large);
        NotecardDisplayUIScreen display = screen.Add(new NotecardDisplayUIScreen
        {
            img = picture.Owner.Add(new Image { PreservesAspect = true }),
            textBox = title,
            SafeArea = safe.Rect,
            Missing = area.Label("user_accounts_sharing_unknown_error", TextStyle.Body.Centred, Tone.Quiet).Rect.Stretch().Owner,
        });
        close.OnClick(display.DeactivateNotecardDisplay);
        return screen;
    }

    public bool IsOpen() => Owner.IsActive;

    public void ActivateNotecardDisplay(string name, Texture? picture)
    {
        Owner.SetActive(true);
        Themed.Apply(Owner, Theme.Current);
        textBox.Value = name;
        (img.Sprite, img.Enabled) = (picture is null ? null : Sprite.FromTexture(picture), picture is not null);
        Missing.SetActive(picture is null);
        UpdateNotecardSize(OrientationManager.IsLandscape);
    }

    public void DeactivateNotecardDisplay()
    {
        img.Sprite = null;
        Owner.SetActive(false);
        if (SearchScreen.instance?.IsOpen() == true)
        {
            AssetStoreAnalytics.changeScreen("Content Search");
        }
    }

    public void UpdateNotecardSize(bool isLandscape)
    {
        SetCanvasBounds bounds = SetCanvasBounds.instance;
        SafeArea.Stretch(bounds.Left(), bounds.Top(), bounds.Right(), bounds.Bottom());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        OrientationManager.Instance.onOrientationChange += UpdateNotecardSize;
        Owner.SetActive(false);
    }
}
