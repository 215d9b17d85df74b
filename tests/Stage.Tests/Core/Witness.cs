namespace Stage.Tests.Core;

/// <summary>Writes down every callback that it gets.</summary>
internal sealed class Witness(List<string> diary, string name = "") : Component
{
    public Action? AtUpdate { get; set; }

    public Action? AtCreation { get; set; }

    protected override void OnCreate()
    {
        Note("create");
        AtCreation?.Invoke();
    }

    protected override void OnEnable() => Note("enable");

    protected override void OnFirstFrame() => Note("first frame");

    protected override void OnPhysicsStep() => Note("physics");

    protected override void OnUpdate()
    {
        Note("update");
        AtUpdate?.Invoke();
    }

    protected override void OnAfterUpdate() => Note("after update");

    protected override void OnDisable() => Note("disable");

    protected override void OnDestroy() => Note("destroy");

    private void Note(string callback) => diary.Add($"{name} {callback}".Trim());
}
