namespace Orvalis.AR;

// Who would take part in a shared session. Nothing creates them, and no connection is ever made.

/// <summary>Would host a session, or join one.</summary>
[Promised]
public sealed class OrvalisNetworkManager : Component;

/// <summary>Would announce a session on the local network, and look for others.</summary>
[Promised]
public sealed class OrvalisNetworkDiscovery : Component;

/// <summary>Something that every device of a session would have a copy of.</summary>
[Promised]
public sealed class OrvalisPlayer : Component;

/// <inheritdoc cref="OrvalisPlayer"/>
[Promised]
public sealed class OrvalisMultiPeerARBehavior : Component;
