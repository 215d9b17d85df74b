namespace Orvalis.Anatomy;

/// <summary>Knows which body is shown.</summary>
[Placeholder]
public sealed class GenderController : Manager<GenderController>
{
    public string m_gender = "male";

    public string GetGenderOfObject(string objectID) => "";

    public bool IsGenderMale() => m_gender == "male";

    public void switchToMaleViews(bool shouldSkipSwitch) { }

    public void switchToFemaleViews(bool shouldSkipSwitch) { }

    public bool IsGenderedObject(string objectID) => false;

    public string getGender() => m_gender;

    public event Action<string>? genderChangeEvent { add { } remove { } }
}
