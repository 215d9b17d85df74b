namespace Orvalis.ContentKit.Tables;

/// <summary>Which of the two bodies a shape or an object belongs to.</summary>
public enum Sex
{
    Both,
    Male,
    Female,
}
