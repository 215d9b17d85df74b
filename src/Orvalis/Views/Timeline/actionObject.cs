namespace Orvalis.Views;

/// <summary>What a keyframe does to one structure.</summary>
public sealed record actionObject(SceneObject obj, actionObject.Visibility visibility, actionObject.Selection selected)
{
    public enum Visibility
    {
        Unchanged = -1,
        Show = 0,

        /// <summary>Unless the keyframe has the structure among its disabled ones.</summary>
        Fade = 1,
        Disable = 3,
        Enable = 4,
    }

    public enum Selection
    {
        Deselect,
        Select,
        Unchanged,
    }
}
