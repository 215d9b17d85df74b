/*
 * Stands the body in the room and takes it out again; arModeOn decides which of the two is
 * possible, so they exclude each other.
 */
namespace Orvalis.Bench.Cross;

internal sealed class RoomActions : IActions
{
    public const string Leave = "leave the room";

    private static ARModeController? Room => ARModeController.instance;

    private static SceneObject Button => ARButton.instance.arModeButton.Owner;

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        new("stand the body in the room", () => Room is { arModeOn: false } && PatientUser.CanPress(Button), () =>
            {
                user.Press(Button);
                // The click in the middle places something only on a plane that is found, so up to
                // ten seconds are given for that.
                user.Until(() => Room!.arFocusSquare?.IsTargetingFoundPlane() == true, atMostSeconds: 10);
                user.Click(Screen.Size / 2);
            }),

        // The main camera follows only now a window that has changed meanwhile.
        new(Leave, () => Room is { arModeOn: true }, () =>
        {
            Room!.TurnARModeOff();
            user.Seconds(SettingActions.SecondsUntilNoted);
        }),
    ];
}
