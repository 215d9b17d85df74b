using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// The first tap has a shader to compile, tables to read and a font to open. Asking its questions beforehand, just after
/// the body has come into sight, takes that off the tap.
/// </summary>
internal static class TapRehearsal
{
    /// <summary>In shares of the window. Several, since not every structure has diseases, a view or related content.</summary>
    private static readonly Vector2[] Places = [new(0.5f, 0.5f), new(0.47f, 0.65f), new(0.5f, 0.8f)];

    public static IEnumerator Play()
    {
        yield return SystemLoader.UntilBodyIsInSight;
        if (!Gpu.IsAvailable)
        {
            yield break;
        }

        foreach (Vector2 place in Places)
        {
            yield return null;
            Camera camera = ObjectInspectionCamera.instance.mainCamera;
            if (SecretColorManager.instance.GetStructureAtScreenPoint(Screen.Size * place, camera, false) is { } picked)
            {
                AskAbout(picked);
            }
        }

        TextLayout.Of("Corpus", new TextSettings { Font = Font.Default with { Serif = true, Italic = true } });

        // What the start has left behind would be collected in the middle of the tap.
        Housekeeping.CompactAfterLoad();
    }

    private static void AskAbout(SceneObject picked)
    {
        // A muscle's attachment, painted on its bone, has an ID but no record.
        SceneObject structure = SelectionFunctions.Bubble(picked);
        if (StructureManager.Find(UtilityFunctions.getID(structure)) is null)
        {
            return;
        }

        Framing.Outline([picked]);
        RadiusBlaster.HasRadiusBlastAvailable(picked);
        DefinitionsAndDiseasesControl.DiseasesOf(structure);
        StructureManager.GetStructureExploreView(UtilityFunctions.getID(structure));
        StructureManager.GetStructureExploreViewIcon(UtilityFunctions.getID(structure));
        StructureManager.GetStructureRelatedContent(structure)?.FirstOrDefault()?.GetThumbnail(null, null);
        MusclePinsControl.CheckPinsExistForID(UtilityFunctions.getID(structure));
        StateScript.OnScreen();
    }
}
