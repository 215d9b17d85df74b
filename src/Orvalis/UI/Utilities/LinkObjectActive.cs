namespace Orvalis.UI;

/// <summary>Switches other objects on and off together with its own. A parent that goes off takes none of them along.</summary>
[Promised]
public sealed class LinkObjectActive : Component
{
    public List<SceneObject> linkedObjects { get; set; } = [];

    protected override void OnEnable() => linkedObjects.ForEach(linked => linked.SetActive(true));

    protected override void OnDisable()
    {
        if (!Owner.IsActive)
        {
            linkedObjects.ForEach(linked => linked.SetActive(false));
        }
    }
}
