/*
 * Lists the drawing modes, stored by number, so their order matters.
 */
namespace Orvalis.Drawing;

public enum DrawingMode
{
    Edit,
    MovingBody,
    PositionPlane,
    Off,
}
