namespace Orvalis.Menus;

/// <summary>The groups in which the results of a search are shown.</summary>
public enum AssetContainerType
{
    Structures = 0,
    Landmarks = 1,
    MuscleDetails = 2,
    Views = 3,
    Pathologies = 4,
    MyContent = 5,
    CrossSections = 6,
    MuscleActions = 7,
    Quizzes = 8,
}
