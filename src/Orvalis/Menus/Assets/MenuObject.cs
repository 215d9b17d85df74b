namespace Orvalis.Menus;

/// <summary>The base of movies and of the entries of the older library.</summary>
public class MenuObject : MenuObjectBase
{
    public string category = "";
    public int index;
}
