using System.Text.Json.Nodes;
using Orvalis.Anatomy;

namespace Orvalis.Overlays;

/// <summary>
/// Greys the muscles of a muscle action while they relax, and gives them their colour back when they work again.
/// </summary>
public sealed class MuscleActionSaturationManager : Component
{
    public const string FrameRateKey = "frameRate";

    private const float Grey = 0.3f, FadeSeconds = 0.5f;

    private bool m_saturated = true;
    private float m_deltaTime = 1;

    /// <summary>The frame of the animation at which the muscles turn grey.</summary>
    public required int m_desaturationStartTime { get; init; }

    /// <summary>The frame from which, until the other one, they have their colour.</summary>
    public required int m_saturationStartTime { get; init; }

    public required IReadOnlyList<MeshRenderer> m_muscleMeshRenderers { get; init; }

    /// <summary>The animation's time, multiplied by its frame rate.</summary>
    public required Func<float> CurrentFrame { get; init; }

    public float m_saturationEffect => m_saturated ? float.Lerp(Grey, 1, m_deltaTime) : float.Lerp(1, Grey, m_deltaTime);

    /// <summary>Makes the component from its settings in a scene file, in which the muscles go by their names.</summary>
    public static void AddFromScene(SceneObject owner, JsonObject settings, LoadedScene scene)
    {
        int Whole(string key) => settings[key]?.GetValue<int>() ?? 0;

        int frameRate = Whole(FrameRateKey);
        owner.Add(new MuscleActionSaturationManager
        {
            m_desaturationStartTime = Whole(nameof(m_desaturationStartTime)),
            m_saturationStartTime = Whole(nameof(m_saturationStartTime)),
            m_muscleMeshRenderers = [.. settings[nameof(m_muscleMeshRenderers)].Elements()
                .Select(name => scene.Find(name.Text() ?? "")?.Get<MeshRenderer>()).OfType<MeshRenderer>()],
            CurrentFrame = () => (scene.Animation?.Time ?? 0) * frameRate,
        });
    }

    protected override void OnUpdate()
    {
        float frame = CurrentFrame();
        bool saturated = frame < m_desaturationStartTime && (m_saturated || frame >= m_saturationStartTime);
        if (saturated != m_saturated)
        {
            (m_saturated, m_deltaTime) = (saturated, 0);
        }

        if (m_deltaTime < 1)
        {
            m_deltaTime = MathF.Min(m_deltaTime + Clock.FrameTime / FadeSeconds, 1);
            foreach (MeshRenderer muscle in m_muscleMeshRenderers)
            {
                muscle.SetFloat(AnatomyShaders.Saturation, m_saturationEffect);
            }
        }
    }
}
