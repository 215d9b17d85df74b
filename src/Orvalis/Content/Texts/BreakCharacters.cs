/*
 * Supplies LineBreaker with its character sets. Chinese breaking searches its two strings
 * directly, while Japanese breaking goes through TypeOf, which merges four sets into flags.
 */
namespace Orvalis.Content;

/// <summary>The characters that decide where a line of Chinese or Japanese may break.</summary>
internal static class BreakCharacters
{
    // The ideograph for "one" is among these on purpose.
    public const string ChineseNotAtStart =
        "!),.:;?]}、。·ˉˇ¨〃々—一～‖…’”〕〉》」』〗】∶！＂＇），．：；？］｀｜｝";

    /// <summary>
    /// Full-width digits count as well as opening brackets, so a break after "１２" moves in front of
    /// both digits.
    /// </summary>
    public const string ChineseNotAtEnd =
        "([{‘“〔〈《「『〖【（．０１２３４５６７８９［｛";

    public const string Hiragana =
        "あいうえおかきくけこさしすせそたちつてとなにぬねのはひふへほまみむめもやゆよらりるれろわゐゑ"
        + "をんゃゅょっゝゞがぎぐげござじずぜぞだぢづでどばびぶべぼぱぴぷぺぽ";

    public const string Katakana =
        "アイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワヰヱ"
        + "ヲンッャュョーヽヾガギグゲゴザジズゼゾダヂヅデドバビブベボパピプペポ";

    public const string JapaneseNotAtStart =
        ")]｝〕〉》」』】〙〗〟’”｠»ヽヾーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎゕゖㇰㇱㇲ"
        + "ㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ々〻‐゠–〜?!‼⁇⁈⁉・、:;,。.%}｡｣､･ｧｨｩｪｫｬｭｮ"
        + "ｯｰﾞﾟ，．：；？！゛゜ゝゞ）］°′″℃￠％‰";

    public const string JapaneseNotAtEnd =
        "([｛〔〈《「『【〘〖〝‘“｟«$¥{｢（［￥＄￡";

    /// <summary>
    /// Sets overlap, so flags combine: "ゃ" is Hiragana and NotAllowedAtStart, 1 | 4 = 5. A
    /// character in no set gives None, which LineBreaker treats as part of a word.
    /// </summary>
    public static JapaneseCharacterType TypeOf(char character) =>
        (Hiragana.Contains(character) ? JapaneseCharacterType.Hiragana : 0)
        | (Katakana.Contains(character) ? JapaneseCharacterType.Katakana : 0)
        | (JapaneseNotAtStart.Contains(character) ? JapaneseCharacterType.NotAllowedAtStart : 0)
        | (JapaneseNotAtEnd.Contains(character) ? JapaneseCharacterType.NotAllowedAtEnd : 0);
}
