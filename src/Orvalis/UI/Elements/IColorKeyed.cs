namespace Orvalis.UI;

/// <summary>An image or a text that takes its colour from the colour table.</summary>
public interface IColorKeyed
{
    string colorID { get; set; }
}
