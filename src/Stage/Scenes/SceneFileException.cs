namespace Stage.Scenes;

/// <summary>A scene file is missing or too damaged to show anything of it. The message starts with its path.</summary>
public sealed class SceneFileException(string path, string reason, Exception? cause = null)
    : Exception($"{path}: {reason}", cause);
