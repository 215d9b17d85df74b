using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// One label: a card with a structure's names, which the user places anywhere and which points at the structure.
/// </summary>
public sealed partial class StructureTag : Component, IPointerClickHandler
{
    public const string BlankSettingKey = "structure_tags_blank";

    private const float FadeSeconds = 0.5f, GlideSeconds = 0.25f;

    /// <summary>The longer of two lines takes about so much of a name.</summary>
    private const float FoldedShare = 0.66f;

    public required Text title { get; init; }

    public required Text subtitle { get; init; }

    public required Image backgroundImage { get; init; }

    public required Image Outline { get; init; }

    public required CanvasRect closeButton { get; init; }

    public required Image closeButtonImage { get; init; }

    public TagLeaderLine leaderLine { get; private set; } = null!;

    public string originalStructureID { get; private set; } = "";

    public string fixedStructureID => guiMenu.ConvertSpecialIDToNormal(originalStructureID);

    /// <summary>0 until the user has resized it.</summary>
    public float manualWidthOverride { get; private set; }

    public bool isStructureObscured { get; private set; }

    /// <summary>In the world: what it pointed at before, or when its view was left.</summary>
    internal Vector3? LastSpot { get; set; }

    /// <summary>Where somebody has dragged it, in fractions of the free area. None for one that stands wherever there is room.</summary>
    internal Vector2? Wanted { get; private set; }

    /// <summary>And not in one of another shape, where something else may lie there.</summary>
    internal bool IsWantedInThisWindow => wantedOn == TagArea.Current.Screen;

    /// <summary>In canvas units.</summary>
    public Rect Card => Rect.At(Place, Size);

    internal TagPath Path =>
        TagPath.From(Rect.At(Shown, Size), leaderLine.Target, StructureTagManager.instance.Cards);

    /// <summary>There is no room for it at the moment.</summary>
    internal bool IsWaiting { get; set; }

    internal bool IsGliding => Shown != Place;

    /// <summary>Where it stands, or will in a moment.</summary>
    internal Vector2 Place
    {
        get;
        set
        {
            Glide.Stop();
            Owner.Rect.AnchoredPosition = field = value;
        }
    }

    private Vector2 Shown => Owner.Rect.AnchoredPosition;

    private ClipPlayer Glide => leaderLine.Owner.GetOrAdd<ClipPlayer>();

    private Vector2 wantedOn;

    private bool hasStood;

    private Vector2 Size => Owner.Rect.Size;

    private ClipPlayer anim => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>Several whole cards, or one beside the info box, would leave a phone little of the body. The Latin name is a tap away.</summary>
    private static bool IsShort =>
        UniversalAppMaster.IsIPhone() && (StructureTagManager.instance.Tags.Count > 1 || StructureTagManager.BoxOnScreen is not null);

    private TagColors Colors => isStructureObscured ? TagColors.Obscured : TagColors.Normal;

    public static bool ShouldTagBeBlank() => Settings.GetInt(BlankSettingKey, 0) == 1;

    /// <param name="startingPosition">Fractions of the free area; negative infinity asks for the next free place.</param>
    public void InitializeWithStructure(string id, TagLeaderLine line, Vector2 startingPosition, float widthOverride)
    {
        (originalStructureID, leaderLine, manualWidthOverride) = (id, line, Math.Max(0, widthOverride));
        line.InitializeWithStructure(this);
        UpdateText();
        Owner.Rect.Size = MeasureCard();
        if (startingPosition == Vector2.NegativeInfinity)
        {
            StructureTagManager.instance.SetStartingTagPosition(this, rightSideOfScreen: false);
        }
        else
        {
            Place = UnnormalizeScreenCoordinates(startingPosition);
            Want(startingPosition);
        }

        AnimateColors(TagColors.Zero, force: true);
        UpdateDisplay();
        AnimateColors(Colors);
    }

    public string GetStructureID() => originalStructureID;

    public float GetManualWidthOverride() => manualWidthOverride;

    public Vector2 NormalizeScreenCoordinates(Vector2 place) => TagArea.Current.FractionsOf(place, Size);

    public Vector2 UnnormalizeScreenCoordinates(Vector2 fractions) => TagArea.Current.PlaceAt(fractions, Size);

    public StructureTagData GetStructureTagData()
    {
        Vector2 fractions = Wanted ?? NormalizeScreenCoordinates(Place);
        return new(originalStructureID, fixedStructureID, fractions.X, fractions.Y, manualWidthOverride);
    }

    public void UpdateDisplay()
    {
        UpdateText();
        Owner.Rect.Size = MeasureCard();
        UpdateLeaderLineDisplayOnly();
        UpdateSprite();
        SetShown(!IsWaiting && !leaderLine.IsTargetBehindCamera
            && ARModeController.instance is not { arModeOn: true, isBodyInvisible: true }
            && !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(originalStructureID));
    }

    public void UpdateLeaderLineDisplayOnly()
    {
        leaderLine.UpdatePoint();
        leaderLine.UpdateLine();
    }

    public void UpdateText()
    {
        title.Value = StructureManager.GetStructureName(fixedStructureID);
        subtitle.Value = IsShort ? "" : StructureManager.GetStructureLatinName(fixedStructureID)?.Trim();
        bool isBlank = ShouldTagBeBlank();

        // A blank label keeps its size, so that nothing jumps when the names come back.
        title.Owner.SetActive(!isBlank);
        subtitle.Owner.SetActive(!isBlank && subtitle.Value != "");
    }

    /// <summary>Puts the close button on the side of the structure, and the texts beside it.</summary>
    public void UpdateSprite()
    {
        bool isLeft = IsLeaderLinePointToLeftOfTab();
        closeButton.Place(new Vector2(isLeft ? 0 : 1, 0.5f), Vector2.Zero, closeButton.Size);
        float x = isLeft ? closeButton.Width : StructureTagTemplate.Margin;
        float top = (Size.Y - TextHeight(Size.X)) / 2;
        foreach (Text text in new[] { title, subtitle })
        {
            text.Rect.Place(Vector2.UnitY, new Vector2(x, -top),
                new Vector2(TextWidth(Size.X), text.HeightAt(TextWidth(Size.X))));
            top += text.Rect.Height;
        }
    }

    public void MarkAsObscured() => SetObscured(true);

    public void MarkAsUnobscured() => SetObscured(false);

    public bool IsLeaderLinePointToLeftOfTab() => leaderLine.Target.X < Card.Center.X;

    [Promised]
    public bool IsLeaderLinePointAboveTab() => leaderLine.Target.Y > Card.Center.Y;

    [Promised]
    public Vector2 GetLeaderLineAttachmentPoint() => Path.Start;

    public void FocusTag() => Owner.MoveToLast();

    public void CloseButton() => StructureTagManager.instance.RemoveTag(originalStructureID, saveTags: true);

    public void BackgroundButton()
    {
        FocusTag();
        SelectionFunctions selection = SelectionFunctions.instance;
        using SelectionFunctions.Change change = selection.BeginChange();
        if (!selection.MultiSelect && selection.SelectedObjects.Count > 0)
        {
            selection.deselectAll();
            HistoryManager.instance.RecordEvent(isDeselectAll: true);
        }

        if (UtilityFunctions.getID(selection.LastSelectedObject) != originalStructureID)
        {
            selection.selectObjectByID(originalStructureID, ContentBoxMode.BubbledUp);
            HistoryManager.instance.RecordEvent(toSelect: originalStructureID);
        }

        ViewNavigationController.UpdateViewNavigatorData();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary && !pointer.IsDragging)
        {
            BackgroundButton();
        }
    }

    /// <param name="fractions">Of the free area; none if it need not stay anywhere.</param>
    internal void Want(Vector2? fractions, bool isOfThisWindow = true) =>
        (Wanted, wantedOn) = (fractions, isOfThisWindow ? TagArea.Current.Screen : default);

    /// <summary>A new label is there at once.</summary>
    internal void GlideTo(Vector2 place)
    {
        if (!hasStood)
        {
            (Place, hasStood) = (place, true);
        }
        else if (place != Place)
        {
            Vector2 from = Shown;
            Place = place;
            Owner.Rect.AnchoredPosition = from;
            Glide.Clear();
            Glide.EaseTo(Owner.Rect, CanvasProperties.AnchoredX, place.X, GlideSeconds);
            Glide.EaseTo(Owner.Rect, CanvasProperties.AnchoredY, place.Y, GlideSeconds);
            Glide.Play();
        }
    }

    /// <summary>Keeps its share of the free area.</summary>
    internal void MoveOver(TagArea from) => Place = UnnormalizeScreenCoordinates(Wanted ?? from.FractionsOf(Place, Size));

    /// <param name="spot">None for the structure's usual anchor.</param>
    internal void AimAt(TagSpot? spot)
    {
        leaderLine.Spot = spot;
        UpdateLeaderLineDisplayOnly();
        UpdateSprite();
    }

    protected override void OnDestroy() => leaderLine.OrNull()?.Owner.Destroy();

    private float TextWidth(float cardWidth) => cardWidth - closeButton.Width - StructureTagTemplate.Margin;

    private float TextHeight(float cardWidth) =>
        title.HeightAt(TextWidth(cardWidth)) + (subtitle.Value == "" ? 0 : subtitle.HeightAt(TextWidth(cardWidth)));

    private Vector2 MeasureCard()
    {
        bool isOnPhone = UniversalAppMaster.IsIPhone();
        float text = isOnPhone
            ? Math.Max(FoldedWidth(title), FoldedWidth(subtitle)) : Math.Max(title.PreferredWidth, subtitle.PreferredWidth);
        float natural = MathF.Ceiling(text - TextWidth(0));
        float greatest = isOnPhone ? StructureTagTemplate.GreatestWidthOnPhone : StructureTagTemplate.GreatestWidth;
        float wanted = manualWidthOverride > 0 ? manualWidthOverride : Math.Min(natural, greatest);
        float width = Math.Max(Math.Min(wanted, TagArea.Current.Free.Width), StructureTagTemplate.LeastWidth);
        return new Vector2(width, Math.Max(Sizes.Pressable, MathF.Ceiling(TextHeight(width) + 2 * Space.Tight)));
    }

    /// <summary>Of a text in two lines, or more if a word would have to be broken for that.</summary>
    private static float FoldedWidth(Text text)
    {
        TextLayout Within(float width, string words) => TextLayout.Of(words, text.Settings with { Width = width });
        float longestWord = text.Value.Split(' ').Max(word => Within(float.PositiveInfinity, word).Width);
        return Within(Math.Max(FoldedShare * text.PreferredWidth, longestWord), text.Value).Width;
    }

    private void SetShown(bool isShown)
    {
        if (Owner.IsActive != isShown)
        {
            Place = Place;
            Owner.SetActive(isShown);
            leaderLine.Owner.SetActive(isShown);

            // Switching off has stopped a fade half way.
            AnimateColors(Colors, force: true);
        }
    }

    private void SetObscured(bool isObscured)
    {
        if (isStructureObscured != isObscured)
        {
            isStructureObscured = isObscured;
            AnimateColors(Colors);
        }
    }

    private void AnimateColors(TagColors colors, bool force = false)
    {
        anim.Clear();
        Fade(colors.Background, backgroundImage);
        Fade(colors.Text, title, subtitle);
        Fade(colors.Close, closeButtonImage);
        Fade(colors.White, leaderLine.WhiteLayers);
        Fade(colors.Black, [Outline, .. leaderLine.BlackLayers]);
        if (force)
        {
            anim.Finish();
        }
        else
        {
            anim.Play();
        }

        void Fade(Color color, params IEnumerable<Graphic> graphics)
        {
            foreach (Graphic graphic in graphics)
            {
                anim.EaseColorTo(graphic, color, FadeSeconds);
            }
        }
    }
}
