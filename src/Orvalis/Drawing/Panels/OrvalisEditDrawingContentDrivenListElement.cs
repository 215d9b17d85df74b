/*
 * Extends the common list row with a framed picture and a delete button. Template sets up the
 * parts; the list then gives each row its texture and its delete action, and the row disposes of
 * the texture when it is destroyed.
 */
using Orvalis.Menus;

namespace Orvalis.Drawing;

/// <summary>A row with the picture of one drawing and a button that deletes it.</summary>
public sealed class OrvalisEditDrawingContentDrivenListElement : OrvalisContentDrivenListElement
{
    public const string TemplatePath = ListTemplates.Folder + nameof(OrvalisEditDrawingContentDrivenListElement);

    private const float PictureHeight = 260;

    public RawImage image { get; private set; } = null!;

    public AnimatedButton deleteButton { get; private set; } = null!;

    public static SceneObject Template()
    {
        var row = ListTemplates.Row<OrvalisEditDrawingContentDrivenListElement>();
        SceneObject thumbnailArea = row.Owner.Box("Thumbnail");
        row.image = thumbnailArea.Add(new RawImage { Radii = Sizes.ButtonRadius, CatchesPointer = false });
        Image frame = thumbnailArea.Box("Frame").Rect.Stretch().Owner.Fill(Tone.Line, Sizes.ButtonRadius);
        (frame.IsOutline, frame.BorderWidth, frame.CatchesPointer) = (true, Sizes.Line, false);
        // Moving the title and then the right area to the end leaves the picture first, the title
        // after it and the delete button last.
        row.leftTextTitle.Owner.Parent!.MoveToLast();
        row.rightArea.MoveToLast();
        row.deleteButton = row.rightArea.TextButton("Delete", "delete", "clear", ButtonLook.Plain with { Ink = "alert_red" });
        return row.Owner;
    }

    /// <summary>The row owns the picture from now on. It takes at most half of the row's width.</summary>
    public void SetThumbnailImage(Texture texture)
    {
        float rowWidth = UniversalAppMaster.IsIPad() ? Sizes.ListWindowWidth : ScalingManager.ScaledScreenWidth;
        float aspect = (float)texture.Width / texture.Height;
        // Half of what is left after margins and spacing is the limit, and the height follows from
        // the width to keep the proportions. A 400 by 200 texture would be 520 by 260, but with a
        // limit of 300 it becomes 300 by 150.
        float width = Math.Min(aspect * PictureHeight, (rowWidth - 2 * Space.Wide - layoutGroup.Spacing) / 2);
        image.Sized(width, width / aspect).Texture = texture;
    }

    public void SetDeleteButtonPressWithAction(Action? delete)
    {
        // A null action greys the button out of use. An action is added to those already there, so
        // calling this twice makes both run on one press.
        deleteButton.button.Interactable = delete is not null;
        deleteButton.button.Clicked += delete;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        image.Texture?.Dispose();
    }
}
