namespace Orvalis.Content;

/// <summary>What a character means for the breaking of Japanese lines. Ideographs, letters and digits have no type.</summary>
[Flags]
public enum JapaneseCharacterType
{
    None = 0,
    Hiragana = 1,
    Katakana = 2,
    NotAllowedAtStart = 4,
    NotAllowedAtEnd = 8,
}
