namespace Orvalis.Menus;

/// <summary>The kinds of content that a <see cref="KestruneAsset"/> can name.</summary>
public static class AssetKind
{
    public const string View = "view";
    public const string Quiz = "quiz";
    public const string Pathology = "pathology";
    public const string MuscleAction = "action";
    public const string CrossSection = "xsection";
    public const string Structure = "structure";

    /// <summary>A structure of a scene other than the body.</summary>
    public const string Sense = "sense";

    /// <summary>A structure's own view, or one landmark in it.</summary>
    public const string Explore = "explore";

    public const string Animation = "animation";
    public const string UserItem = "shareable_content";

    /// <summary>A saved view that is offered as a stop of a new tour.</summary>
    public const string TourCreation = "tourcreation";

    public const string Notecard = "notecard";
    public const string Favorite = "favorite";
    public const string Tour = "tour";
    public const string CreateTour = "createtour";

    public static bool IsView(string kind) => kind is View or Quiz or Pathology or MuscleAction or CrossSection;
}
