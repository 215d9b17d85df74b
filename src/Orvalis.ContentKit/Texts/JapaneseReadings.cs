using System.Text;

namespace Orvalis.ContentKit.Texts;

/// <summary>How Japanese names are read, put together from the readings of the words in them.</summary>
public sealed class JapaneseReadings
{
    private const int KatakanaToHiragana = 'ア' - 'あ';

    private readonly Dictionary<string, string> kana;
    private readonly int longest;

    public JapaneseReadings(Table table)
    {
        kana = table.By("word").ToDictionary(word => word.Key, word => word.Value.Required("kana"));
        longest = kana.Keys.Max(word => word.Length);
    }

    /// <summary>In hiragana, as people type it; what no word of the table covers stays as it is.</summary>
    public string Of(string name)
    {
        var reading = new StringBuilder();
        for (int i = 0; i < name.Length;)
        {
            string? word = Enumerable.Range(1, Math.Min(longest, name.Length - i)).Reverse()
                .Select(length => name.Substring(i, length)).FirstOrDefault(kana.ContainsKey);
            reading.Append(word is null ? Hiragana(name[i]) : kana[word]);
            i += word?.Length ?? 1;
        }

        return reading.ToString();
    }

    private static char Hiragana(char character) =>
        character is >= 'ァ' and <= 'ヶ' ? (char)(character - KatakanaToHiragana) : character;
}
