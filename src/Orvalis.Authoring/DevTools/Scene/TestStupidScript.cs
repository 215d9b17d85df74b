namespace Orvalis.Authoring.DevTools;

/// <summary>Gives everything below its object a matcap copy of its material, one copy for each material name.</summary>
public sealed class TestStupidScript : Component
{
    public const string BothSidesShader = "Matcap Modifier/Super MatCap NoCull Modifier";
    public const string SolidShader = "Matcap Modifier/Super MatCap Bumped Specular Modifier";

    public Dictionary<string, Material> stupidSharedMaterials { get; } = [];

    /// <summary>What hangs below a renderer is left alone.</summary>
    public void RecursiveThing(SceneObject trans)
    {
        if (trans.Get<MeshRenderer>() is not { } renderer)
        {
            trans.Children.ToList().ForEach(RecursiveThing);
            return;
        }

        Material original = renderer.SharedMaterial;
        if (!stupidSharedMaterials.TryGetValue(original.Name, out Material? copy))
        {
            copy = stupidSharedMaterials[original.Name] = original.Copy();
            bool showsBothSides = copy.Shader.Name.Contains("No Cull") || copy.Shader.Name.Contains("NoCull");
            copy.Shader = Shader.Find(showsBothSides ? BothSidesShader : SolidShader) ?? copy.Shader;
        }

        renderer.SharedMaterial = copy;
    }

    protected override void OnFirstFrame() => RecursiveThing(Owner);
}
