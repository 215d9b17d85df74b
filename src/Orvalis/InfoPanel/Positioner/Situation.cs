namespace Orvalis.InfoPanel;

/// <summary>What decides where the body stands. As long as it stays the same, the body stays where it is.</summary>
/// <param name="Thing">The selected structure, or the name of a landmark.</param>
/// <param name="Window">Its size, and the shape to which the camera has been fitted.</param>
/// <param name="Body">His or hers, which differ in shape.</param>
internal readonly record struct Situation(object? Thing, object? Task, FreeArea Room, Vector3 Window, string Body, bool IsCameraMoving)
{
    /// <summary>On a phone, whether the body has room below or left of a note, and not at its other side. None without one.</summary>
    public bool? IsBeforeCard => Room is { IsBesideCard: true, Card: { } card } ? Room.Rect.Max.X <= card.X || Room.Rect.Max.Y <= card.Y : null;

    /// <summary>
    /// By name, since the scene of a movement is built anew each time. While nothing is selected, the body itself is looked at.
    /// </summary>
    public (string Thing, bool? IsBeforeCard) Asked => ((Thing as SceneObject)?.Name ?? Thing as string ?? Body, IsBeforeCard);

    /// <summary>Without what changes by itself.</summary>
    public FreeArea Walls => Room with { Card = null, Note = null, Navigation = null, Buttons = [] };

    // Nothing moves for a card that is dragged, unless it changes sides with the body.
    public bool Equals(Situation other) =>
        Equals(Thing, other.Thing) && Equals(Task, other.Task) && Window == other.Window && IsBeforeCard == other.IsBeforeCard
        && Body == other.Body && IsCameraMoving == other.IsCameraMoving && Walls == other.Walls;

    public override int GetHashCode() => HashCode.Combine(Thing, Window);
}

/// <summary>In what a situation differs from the one before.</summary>
internal readonly record struct Change(Situation Before, Situation Now)
{
    public bool IsThingNew => !Equals(Now.Thing, Before.Thing);

    /// <summary>Nothing is selected any more.</summary>
    public bool IsLetGo => IsThingNew && Now.Thing is null;

    public bool IsTaskNew => !Equals(Now.Task, Before.Task);

    /// <summary>The camera has stopped, a phone has been turned, or body and card have changed sides.</summary>
    public bool IsPictureNew => Before.IsCameraMoving || (Now.Window != Before.Window && Now.Room.IsOnPhone) || Now.IsBeforeCard != Before.IsBeforeCard;

    /// <summary>A box that only goes or comes, as with hidden menus, leaves an exhibit where somebody is looking at it.</summary>
    public bool IsRoomOfExhibitNew => Now.Room.Corner is { } corner
        ? Before.Room.Corner is { } former && corner != former

        // Between the box and a scan there is only what both leave.
        : Now.Room.IsBesideCard && Now.Room.Panel != Before.Room.Panel && RoomClaim.First(claim => claim.Exhibit) is not null;
}
