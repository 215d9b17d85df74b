using Orvalis.Anatomy;
using Orvalis.Overlays;

namespace Orvalis.Content;

// Puts the view's map of landmarks on its objects, and takes it off again.
public partial class QuickviewJSON
{
    private bool HasRainbowMap => fields.rainbowMaps is [_, ..];

    /// <summary>Those that the view names or else the structure that it tracks. What is not in the scene is left out.</summary>
    public List<SceneObject> GetObjectsThatNeedRainbowTexture()
    {
        if (m_objectsThatNeedRainbowMap is null || (m_objectsThatNeedRainbowMap is [var first, ..] && !first.IsPresent()))
        {
            List<string> named = ContentfulReferenceLinkJSON.EntryIDs(fields.objectsToReceiveRainbowMap);
            HashSet<SceneObject> all = [.. named.DefaultIfEmpty(GetTrackedStructureID()).Where(id => id != "")
                .Select(StructureManager.GetStructureSceneObject).OfType<SceneObject>()];

            // A group brings its parts along.
            m_objectsThatNeedRainbowMap = [.. all.Where(structure => !IsBelow(structure, all))];
        }

        return m_objectsThatNeedRainbowMap;
    }

    public IEnumerator SetObjectsToRainbowTextures()
    {
        if (HasRainbowMap)
        {
            yield return Wait.EndOfFrame;
            GetObjectsThatNeedRainbowTexture().ForEach(AssignRainbowTextures);
        }
    }

    public void AssignRainbowTextures(SceneObject structure)
    {
        if (structure.Get<MeshRenderer>() is not { } renderer)
        {
            structure.Children.Where(child => !child.Name.Contains("eyelash", StringComparison.OrdinalIgnoreCase)).ToList()
                .ForEach(AssignRainbowTextures);
            return;
        }

        BodyHighlightManager.instance.SwitchObjectToLandmarkShader(structure);
        Material material = renderer.OwnMaterial;

        // The material is given up with the view, so a map that comes too late does no harm.
        AssetAddressLoader.instance!.StartGetAddressableAsset<Texture>(ContentPaths.LandmarkMap(fields.rainbowMaps![0]), null,
            map => material.SetTexture(landmarkPropertyID, map), showSpinner: true, AssetAddressLoader.ASSET_RAINBOWMAP);
    }

    public void SetObjectsToNormalTextures()
    {
        if (HasRainbowMap)
        {
            GetObjectsThatNeedRainbowTexture().ForEach(ResetShader);
        }
    }

    public void ResetShader(SceneObject structure)
    {
        foreach (SceneObject mesh in structure.SelfAndDescendants()
            .Where(GenericLandmarkManager.instance.DoesObjectHaveLandmarkShader))
        {
            BodyHighlightManager.instance.ResetShader(mesh);
        }
    }

    private static bool IsBelow(SceneObject structure, HashSet<SceneObject> groups) =>
        structure.Parent is { } group && (groups.Contains(group) || IsBelow(group, groups));
}
