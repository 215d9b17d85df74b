namespace Orvalis.Menus;

/// <summary>The cell that shows one item. It is filled when it first comes into sight, and hidden while out of it.</summary>
public class AssetContainerContentElement : Component
{
    private Routine? downloadWatch;
    private string? filledLanguage;
    private CellPicture? cellPicture;

    public AssetContainerContent content { get; private set; } = null!;

    /// <summary>Its object is the cell's whole body, a child of the cell.</summary>
    public Button button { get; set; } = null!;

    public Image image { get; set; } = null!;

    public Text title { get; set; } = null!;

    /// <summary>Stands where the picture is missing.</summary>
    public SceneObject? neutralPicture { get; set; }

    public SceneObject? downloadableIconObj { get; set; }

    public Image? downloadingIcon { get; set; }

    /// <summary>Empties as the download goes on.</summary>
    public Image? downloadingIconPie { get; set; }

    public SceneObject? tourIcon { get; set; }

    /// <summary>Its parent is switched on for a movie that has a running time.</summary>
    public Text? animationVideoLength { get; set; }

    public SceneObject? loadingSpinner { get; set; }

    public SceneObject? editButtonParentObj { get; set; }

    /// <summary>Its item has filled it.</summary>
    public bool initialized { get; private set; }

    public bool withinBounds { get; private set; }

    public virtual void SetContent(AssetContainerContent item) => (content, item.myElement) = (item, this);

    /// <param name="forcedSize">Its height; negative for that of its rectangle.</param>
    public virtual void UpdateDisplay(float topPos, float bottomPos, float currPos, bool animate, float forcedSize)
    {
        withinBounds = content.WithinBounds(topPos, bottomPos, currPos, forcedSize >= 0 ? forcedSize : Owner.Rect.Height);
        button.Owner.SetActive(withinBounds);
        if (!withinBounds)
        {
            return;
        }

        if (!initialized)
        {
            (initialized, filledLanguage) = (true, LocalizationManager.Language);
            content.UpdateDisplay(Owner);
        }
        else if (ContentNeedsUpdate())
        {
            DoDelayedUpdate();
        }

        UpdateDisplayStyle();
    }

    public virtual void Disable() => button.Owner.SetActive(false);

    public void ActivateTourIcon(bool on) => tourIcon?.SetActive(on);

    public virtual void ActivateEditButton(bool shown) => editButtonParentObj?.SetActive(shown);

    public virtual void UI_EditButton() => content.OnEditButtonClick();

    public virtual void UpdateDisplayStyle()
    {
        if (!content.NeedsDownload || content.IsDownloaded())
        {
            ChangeToReadyStyle();
        }
        else if (content.IsDownloading())
        {
            ChangeToDownloadingStyle();
        }
        else
        {
            ChangeToDownloadableStyle();
        }
    }

    public virtual void ChangeToReadyStyle() => ShowStyle(isReady: true, isDownloading: false);

    public virtual void ChangeToDownloadableStyle() => ShowStyle(isReady: false, isDownloading: false);

    public void ChangeToDownloadingStyle()
    {
        ShowStyle(isReady: false, isDownloading: true);
        if (downloadWatch is not { IsRunning: true })
        {
            downloadWatch = StartRoutine(UpdateDuringSingleDownload());
        }
    }

    /// <summary>Shows a title as it stands, with the line breaks that Chinese and Japanese need.</summary>
    public void SetTitle(string text) =>
        title.Value = text == "" ? "" : LocalizationManager.instance.ModifyLanguageEndings(text, title.Settings);

    /// <summary>Nothing shows the neutral picture.</summary>
    public void SetPicture(Sprite? picture)
    {
        image.Sprite = picture;
        image.Enabled = picture is not null;
        neutralPicture?.SetActive(picture is null);
        loadingSpinner?.SetActive(false);
    }

    /// <inheritdoc cref="CellPicture.Load"/>
    public void LoadPicture(Action<Action?, Action<Sprite>?> getThumbnail) =>
        (cellPicture ??= Owner.Add(new CellPicture(this))).Load(getThumbnail);

    public virtual void LanguageChange()
    {
        if (initialized)
        {
            content.MarkExpired();
            StartRoutine(WaitForLanguageChange());
        }
    }

    public virtual bool ContentNeedsUpdate() => content.NeedsUpdate() || filledLanguage != LocalizationManager.Language;

    public virtual void DoDelayedUpdate()
    {
        filledLanguage = LocalizationManager.Language;
        content.UpdateText(Owner);
        content.MarkUpToDate();
    }

    protected override void OnEnable() => LocalizationManager.instance?.languageChangeEvent += LanguageChange;

    protected override void OnDisable() => LocalizationManager.instance?.languageChangeEvent -= LanguageChange;

    private void ShowStyle(bool isReady, bool isDownloading)
    {
        downloadingIcon?.Owner.SetActive(isDownloading);
        downloadableIconObj?.SetActive(!isReady && !isDownloading);
        ActivateEditButton(isReady && content.UseEditButton());
        image.Tint = Color.White.WithAlpha(isReady ? 1 : 0.6f);
    }

    private IEnumerator UpdateDuringSingleDownload()
    {
        while (content.IsDownloading())
        {
            downloadingIconPie?.FillAmount = 1 - Math.Max(0, content.GetDownloadProgress());
            yield return null;
        }

        UpdateDisplayStyle();
    }

    // The names of structures arrive a few frames after the other texts.
    private IEnumerator WaitForLanguageChange()
    {
        yield return Wait.Until(() => Anatomy.StructureManager.doneLoading);
        if (withinBounds)
        {
            DoDelayedUpdate();
        }
    }
}
