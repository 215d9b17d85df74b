namespace Orvalis.Anatomy;

/// <summary>Knows which body is shown.</summary>
[Placeholder]
public sealed class GenderController : ComponentSingleton<GenderController>
{
    public string m_gender = "male";

    public string GetGenderOfObject(string objectID) => "";
}
