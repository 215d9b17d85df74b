namespace Orvalis.UI;

/// <summary>The steps of spacing and padding, in canvas units. Nothing lies between them.</summary>
public static class Space
{
    public const float Hair = 4;
    public const float Tight = 8;
    public const float Small = 12;
    public const float Medium = 16;
    public const float Large = 24;
    public const float Wide = 32;
    public const float Huge = 48;
}
