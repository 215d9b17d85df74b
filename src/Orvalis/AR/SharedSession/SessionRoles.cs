namespace Orvalis.AR;

// Who would take part in a shared session. Nothing creates them, and no connection is ever made.

/// <summary>Would host a session, or join one.</summary>
public sealed class OrvalisNetworkManager : Component;

/// <summary>Would announce a session on the local network, and look for others.</summary>
public sealed class OrvalisNetworkDiscovery : Component;

/// <summary>Something that every device of a session has a copy of. Neither kind has any state to send.</summary>
public abstract class NetworkedBehaviour : Component
{
    /// <returns>Whether anything has changed.</returns>
    public virtual bool OnSerialize(BinaryWriter writer) => false;

    public virtual void OnDeserialize(BinaryReader reader) { }
}

public sealed class OrvalisPlayer : NetworkedBehaviour
{
    public SceneObject? avatar { get; set; }
}

public sealed class OrvalisMultiPeerARBehavior : NetworkedBehaviour;
