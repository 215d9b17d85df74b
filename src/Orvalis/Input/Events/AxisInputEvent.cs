/*
 * Makes an input event of an axis reading: true while Devices reports a value other than zero, and
 * free otherwise.
 */
namespace Quorvane.EventSystem.Events.Inputs;

/// <summary>A named axis, such as the wheel, being off zero.</summary>
public sealed class AxisInputEvent : InputEvent
{
    public AxisInputEvent(string axisName)
        : base(InputState.None)
    {
        AxisName = axisName;
        // An unknown name is dropped here, so Evaluate answers false without asking Devices and
        // the event always counts as free.
        if (!Devices.HasAxis(axisName))
        {
            Log.Warning($"Invalid axis name.\nThere is no axis \"{axisName}\".");
            AxisName = "";
        }
    }

    public string AxisName { get; }

    public override bool Evaluate() => AxisName != "" && Devices.Axis(AxisName) != 0;

    public override bool IsFree() => !Evaluate();

    protected override bool WaitsForTheSameAs(InputEvent other) => other is AxisInputEvent axis && axis.AxisName == AxisName;
}
