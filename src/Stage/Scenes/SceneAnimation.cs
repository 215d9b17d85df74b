namespace Stage.Scenes;

/// <summary>
/// The first animation of a scene file. It has no clock of its own: its owner calls <see cref="Advance"/>, and until a time is
/// set the objects stand as the file places them.
/// </summary>
public sealed class SceneAnimation
{
    private readonly (AnimationChannel Channel, SceneObject Target, MeshMorph[] Morphs)[] tracks;
    private readonly float[] value;

    internal SceneAnimation((AnimationChannel Channel, SceneObject Target, MeshMorph[] Morphs)[] tracks)
    {
        this.tracks = tracks;
        value = new float[tracks.Max(track => track.Channel.Width)];
        Length = tracks.Max(track => track.Channel.Length);
    }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>From 0 to <see cref="Length"/>. Setting it poses the objects at once.</summary>
    public float Time
    {
        get;
        set
        {
            field = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, Length);
            Pose();
        }
    }

    /// <summary>Whether it starts over at its end, or stops there.</summary>
    public bool IsLooping { get; set; }

    public bool HasRunOut => !IsLooping && Time >= Length;

    public void Advance(float seconds) => Time = IsLooping ? (Time + seconds) % Length : Time + seconds;

    private void Pose()
    {
        foreach ((AnimationChannel channel, SceneObject target, MeshMorph[] morphs) in tracks)
        {
            if (target.IsDestroyed)
            {
                continue;
            }

            channel.Sample(Time, value);
            switch (channel.Path)
            {
                case AnimationChannel.Translation:
                    target.LocalPosition = new Vector3(value);
                    break;
                case AnimationChannel.Scale:
                    target.LocalScale = new Vector3(value);
                    break;
                case AnimationChannel.Rotation:
                    var turn = new Vector4(value).AsQuaternion();
                    target.LocalRotation = turn.LengthSquared() > 1e-12f ? Quaternion.Normalize(turn) : Quaternion.Identity;
                    break;
                default:
                    Array.ForEach(morphs, morph => morph.Mix(value.AsSpan(0, channel.Width)));
                    break;
            }
        }
    }
}
