using Orvalis.InfoPanel;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>Joins moving scenes and their time bar to the main scene.</summary>
public static class AnimationSetup
{
    public static void Build()
    {
        SceneComponents.Register(nameof(AnimatedSceneController),
            (owner, _, scene) => owner.Add(new AnimatedSceneController { loadedAnimation = scene.Animation }));
        SceneComponents.Register(nameof(MuscleActionSaturationManager), MuscleActionSaturationManager.AddFromScene);
        InfoBoxTemplate.AddSection(InfoBoxSlot.TimelineControls, TimelineControl.Template);
    }
}
