namespace Orvalis.Anatomy;

/// <summary>The look of skin and hair, which are drawn after everything that can be seen through them.</summary>
public sealed class SkinAppearanceController : BodyAppearanceController
{
    private const int SkinQueue = 3010, LowerHairQueue = 3011, UpperHairQueue = 3012;

    public override void Initialize(string modelTypePrefix)
    {
        base.Initialize(modelTypePrefix);
        solidMat.RenderQueue = solidMat.Name switch
        {
            var name when name.Contains("Female_Hair_Top") => UpperHairQueue,
            var name when name.Contains("Female_Hair_Underneath") => LowerHairQueue,
            _ => SkinQueue,
        };

        bool isHair = solidMat.RenderQueue != SkinQueue || solidMat.Name.Contains("Eyelashes");
        if (!isHair)
        {
            transMat = solidMat.Copy();
            transMat.Shader = AnatomyShaders.SkinTransparent;
        }
    }
}
