using System.Text;

namespace Orvalis.ContentKit.Texts;

/// <summary>How Japanese names are read, put together from the readings of the words in them.</summary>
public sealed class JapaneseReadings
{
    private const int KatakanaToHiragana = 'ア' - 'あ';

    private readonly Dictionary<string, string[]> kana;
    private readonly int longest;

    public JapaneseReadings(Table table)
    {
        kana = table.By("word").ToDictionary(word => word.Key, word => word.Value.Required("kana").Split('|'));
        longest = kana.Keys.Max(word => word.Length);
    }

    /// <summary>
    /// In hiragana, as people type it; what no word of the table covers stays as it is. Two readings when a word in the name is
    /// read otherwise by itself: 舌 is both した and ぜつ.
    /// </summary>
    public IEnumerable<string> Of(string name) => new[] { Read(name, mindsNeighbours: true), Read(name, mindsNeighbours: false) }.Distinct();

    public static bool IsKanji(char character) => character is (>= '一' and <= '鿿') or '々';

    private static bool Joins(char neighbour) => IsKanji(neighbour) || neighbour is >= 'ァ' and <= 'ー';

    private string Read(string name, bool mindsNeighbours)
    {
        var reading = new StringBuilder();
        for (int i = 0; i < name.Length;)
        {
            string? word = Enumerable.Range(1, Math.Min(longest, name.Length - i)).Reverse()
                .Select(length => name.Substring(i, length)).FirstOrDefault(kana.ContainsKey);
            int end = i + (word?.Length ?? 1);
            bool standsAlone = mindsNeighbours && !Joins(name.ElementAtOrDefault(i - 1)) && !Joins(name.ElementAtOrDefault(end));
            reading.Append(word is null ? Hiragana(name[i]) : kana[word][standsAlone ? ^1 : 0]);
            i = end;
        }

        return reading.ToString();
    }

    private static char Hiragana(char character) =>
        character is >= 'ァ' and <= 'ヶ' ? (char)(character - KatakanaToHiragana) : character;
}
