namespace Stage;

/// <summary>The callbacks of a <see cref="Component"/>, each named as its method without "On".</summary>
[Flags]
internal enum Callback
{
    None = 0,
    Create = 1 << 0,
    Enable = 1 << 1,
    FirstFrame = 1 << 2,
    PhysicsStep = 1 << 3,
    Update = 1 << 4,
    AfterUpdate = 1 << 5,
    PauseChanged = 1 << 6,
    FocusChanged = 1 << 7,
    Quit = 1 << 8,
    Disable = 1 << 9,
    Destroy = 1 << 10,
}
