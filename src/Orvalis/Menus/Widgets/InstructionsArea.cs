/*
 * Builds a band of instructions from a content record and fits it to phone, tablet and rotation.
 * Template makes the empty parts, Initialize fills them with words and a button, and ReadJsonData
 * adds the custom extras. Subclasses influence the record's main button through Offers and supply
 * what buttons do through ActionNamed. The band leaves in one of two ways: Release animates it out
 * and destroys it, while the hide button folds it to zero height and keeps the object.
 */
using System.Text.Json.Nodes;

namespace Orvalis.Menus;

/// <summary>A coloured band above a level with a few words on it, perhaps pictures and buttons. It may be folded away.</summary>
public class InstructionsArea : MenuWidget
{
    private const float FoldSeconds = 0.25f;

    private KestruneImageCS background = null!;
    private SceneObject horizontalAreaObj = null!;
    private SceneObject mainColumn = null!;
    private SceneObject subColumn = null!;
    private AnimatedButton hideButton = null!;
    private TwoStateAnimation m_inOutAnimation = null!;
    private string m_contentColorId = "";

    private static bool IsPhone => UniversalAppMaster.IsIPhone();

    public static SceneObject Template<T>()
        where T : InstructionsArea, new()
    {
        InstructionsArea area = new T();
        SceneObject band = LayoutBlocks.Column(null, "Instructions");
        band.Add(new LayoutElement { FlexibleHeight = 0 });
        area.background = band.Add<KestruneImageCS>();
        SceneObject row = area.horizontalAreaObj = band.Row("Row", Space.Large);
        row.Add(new LayoutElement { MinHeight = IsPhone ? 80 : 110 });
        var padding = new Edges(0, IsPhone ? 15 : Space.Large);
        area.mainColumn = row.Column("Content", IsPhone ? 10 : Space.Medium, padding).ShareWidth();
        area.mainColumn.Require<ColumnLayout>().ExpandsWidth = false;
        area.mainColumn.Require<ColumnLayout>().ChildAlignment = Alignment.MiddleCenter;
        // The same object carries a column and a row layout, and UpdateFromRotation keeps exactly
        // one enabled. The row starts disabled so that the two do not compete.
        area.mainColumn.Add(new RowLayout { Spacing = Space.Large, ChildAlignment = Alignment.MiddleCenter, Enabled = false });
        area.subColumn = row.Column("Pictures", Space.Small);
        area.subColumn.SetActive(false);
        area.hideButton = row.IconButton("Hide Instructions", "close", Sizes.SmallIcon).OnClick(area.UI_HideButtonPressed);
        area.m_inOutAnimation = LevelFade.AddTo(band);
        // Joined last, because OnEnable relies on horizontalAreaObj and mainColumn being set.
        return band.Add(area).Owner;
    }

    /// <param name="record">The fields of a node's instructions record.</param>
    public override void Initialize(JsonNode? record, ContentSelector? parentSelector)
    {
        base.Initialize(record, parentSelector);
        background.colorID = record.Member("backgroundColorId").Text() ?? "popup_bar_2";
        // Set before any words are added, since AddText and the hide button take their colour from
        // it.
        m_contentColorId = record.Member("contentTextColorId").Text() ?? "bar_items_color";
        hideButton.Looks(ButtonLook.Plain with { Ink = m_contentColorId });
        // When Offers refuses the action, the hide button shows whatever isHideable says, and no
        // action button is made. An empty action makes no button either.
        string action = record.Member("buttonAction").Text() ?? "";

        // A band stays for the sake of its button; without that it may go like any other.
        hideButton.Owner.SetActive(Json.IsTrue(record.Member("isHideable").Text()) || !Offers(action));
        AddText(record.Member("description").Text() ?? "");
        if (action != "" && Offers(action))
        {
            AddButton(record.Member("buttonText").Text(), action);
        }

        ReadJsonData(record.Member("customData"));
        UpdateFromRotation(false);
        m_inOutAnimation.Animate(animateIn: true);
    }

    public override IEnumerator Release()
    {
        m_inOutAnimation.Animate(animateIn: false);
        yield return Wait.While(() => m_inOutAnimation.IsAnimating);
        Owner.Destroy();
    }

    public void UpdateFromRotation(bool landscape)
    {
        // Rounded up so that the padding is not narrower than the unsafe margin: 47.2 counts as
        // 48.
        float side = (IsPhone ? Space.Large : Space.Huge) + MathF.Ceiling(SetCanvasBounds.instance.Left());
        horizontalAreaObj.Require<RowLayout>().Padding = new Edges(side, 0);

        // A phone on its side has no height to spare for a button below the words.
        bool isOneLine = IsPhone && OrientationManager.IsLandscape;
        (mainColumn.Require<RowLayout>().Enabled, mainColumn.Require<ColumnLayout>().Enabled) = (isOneLine, !isOneLine);
    }

    /// <summary>It stays away until its level is built again.</summary>
    public void UI_HideButtonPressed() => StartRoutine(HideVisibleArea());

    /// <summary>What a button may do. Names come from content, so they are looked up here and nowhere else.</summary>
    protected virtual Action? ActionNamed(string name) => null;

    /// <summary>False leaves out a button that could do nothing.</summary>
    protected virtual bool Offers(string action) => true;

    protected override void OnEnable()
    {
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        // Catches up with a rotation that took place while the band was disabled and not
        // listening.
        UpdateFromRotation(false);
    }

    /// <summary>
    /// Without this the manager would go on calling a band that is disabled or destroyed.
    /// </summary>
    protected override void OnDisable() => OrientationManager.Instance.onOrientationChange -= UpdateFromRotation;

    private void ReadJsonData(JsonNode? data)
    {
        if (data is not JsonObject)
        {
            return;
        }

        // Nested objects are read before the object's own entries, and the other device's branch
        // is skipped. On a phone, a text under "Phone" is therefore added ahead of the outer one.
        foreach (string part in (string[])[IsPhone ? "Phone" : "Tablet", "Portrait", "Landscape"])
        {
            ReadJsonData(data.Member(part));
        }

        if (data.Member("AddText").Member("text").Text() is { } text)
        {
            AddText(text);
        }

        if (data.Member("AddImage") is { } image)
        {
            AddImage(ContentPaths.InstructionsImage(image.Member("resourcePath").Text()), image.Member("AddText").Elements());
        }

        if (data.Member("AddButton") is { } button)
        {
            AddButton(button.Member("buttonText").Text(), button.Member("action").Text() ?? "");
        }
    }

    private void AddText(string textID) => InstructionsText.AddTo(mainColumn, textID, localized: true, IsPhone, m_contentColorId);

    private void AddButton(string? textID, string action) => SceneObject.Build(() =>
    {
        bool hasLabel = !string.IsNullOrEmpty(textID);
        TextStyle style = new TextStyle(IsPhone ? 21 : 28, TextStyle.SemiBold).OneLine;
        AnimatedButton button = mainColumn.TextButton(action, hasLabel ? textID : null, look: ButtonLook.Coloured, style: style);
        // A missing or empty textID gets this fixed caption; otherwise the label's value is left
        // as it was.
        button.text!.Value = hasLabel ? button.text.Value : "Click Me!";
        button.Owner.Require<LayoutElement>().MinWidth = IsPhone ? 203 : 270;
        // The part before the first "|" is looked up, so "Name|extra" finds "Name". The lookup
        // happens now, not at the press; an unknown name still gives a button, which logs an error
        // when pressed.
        return button.OnClick(ActionNamed(action.Split('|')[0]) ?? (() => Log.Error($"Instructions cannot do \"{action}\".")));
    });

    private void AddImage(string path, IEnumerable<JsonNode?> captions)
    {
        // Without a sprite the captions are skipped too, and subColumn stays hidden unless an
        // earlier picture showed it.
        if (Sprite.Load(path) is not { } sprite)
        {
            return;
        }

        subColumn.SetActive(true);
        SceneObject picture = subColumn.Box("Picture").Sized(sprite.Size.X, sprite.Size.Y);
        picture.Add(new KestruneImageCS { Sprite = sprite, colorID = "button", PreservesAspect = true });
        // Puts the newest picture first, so pictures stand in the reverse of the order in which
        // they were added.
        picture.MoveToFirst();
        foreach (JsonNode? caption in captions)
        {
            // Split gives at least one part, so index 0 exists. "0.5|0.2" becomes (0.5, 0.2), and
            // a missing position becomes (0, 0).
            string[] position = (caption.Member("position").Text() ?? "").Split('|');
            var place = new Vector2(Numbers.ParseOr(position[0], 0), Numbers.ParseOr(position.ElementAtOrDefault(1), 0));
            SceneObject.Build(() => picture.Label(caption.Member("text").Text() ?? "", TextStyle.Caption, "button_text"))
                .Rect.Place(new Vector2(0.5f), place, new Vector2(sprite.Size.X, Sizes.Icon));
        }
    }

    private IEnumerator HideVisibleArea()
    {
        // Read before the row is hidden, as the fold starts from this height.
        float height = Owner.Rect.Height;
        horizontalAreaObj.SetActive(false);
        try
        {
            yield return Easing.Move(height, 0, FoldSeconds, Easing.In, shown => Owner.Sized(height: shown));
        }
        finally
        {
            // Runs also if the routine is disposed part way, so the band does not stay half
            // folded.
            Owner.Sized(height: 0);
        }

        MainMenuScreen.instance.UpdateDisplay(animate: false, fromRotation: false);
    }
}
