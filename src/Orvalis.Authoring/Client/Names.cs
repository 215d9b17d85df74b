namespace Orvalis.Authoring;

/// <summary>The content types of the service, and the other keys under which its space keeps things.</summary>
public static class Names
{
    public const string Animation = "animation";
    public const string AnimationPack = "animationPack";
    public const string BonyLandmark = "bonyLandmark";
    public const string BonyLandmarkView = "bonyLandmarkView";
    public const string CrossSection = "crossSection";
    public const string CrossSectionSlice = "crossSectionSlice";
    public const string Definition = "definition";
    public const string DentalLandmark = "dentalLandmark";
    public const string DentalLandmarkView = "dentalLandmarkView";
    public const string Disease = "nihDisease";
    public const string GenericLandmark = "genericLandmark";
    public const string GenericLandmarkView = "genericLandmarkView";
    public const string LatinName = "latinName";
    public const string MuscleAction = "muscleAction";
    public const string MuscleDetailsView = "muscleDetailsView";
    public const string OnboardingBullet = "onboardingBullet";
    public const string OnboardingSlide = "onboardingSlide";
    public const string OnboardingSlideshow = "onboardingSlideshow";
    public const string PromotedApp = "promotedApp";
    public const string PronunciationFile = "pronunciationFile";
    public const string Quickview = "quickview";
    public const string QuickviewList = "quickviewList";
    public const string Quiz = "orvalisSelectionQuiz";
    public const string QuizList = "orvalisSelectionQuizList";
    public const string QuizQuestion = "orvalisSelectionQuizQuestion";
    public const string Structure = "structure";
    public const string UIText = "uiText";
    public const string ViewSettings = "viewSettings";

    public const string ViewSettingsPrefix = "orvalis_2020_1_";
    public const string CrossSectionListPrefix = "orvalis_cross_section_";
    public const string EditionMarker = "Orvalis2020";
    public const string EditionKey = "orvalis";

    /// <summary>What the IDs of animations and pathology views, and the titles of index thumbnails, begin with.</summary>
    public const string MediaPrefix = "corvantic_";

    public const string IndexFolder = "trelmoorfiles";
    public const string DiseaseExportFile = "nih_to_velquor.csv";
}
