/*
 * Works out style changes as plain edits on a tagged string, with no parsed form in between. An
 * edit finds spans by regex, cuts the text at the selection and puts back the tags that the pieces
 * need. Nothing is changed in place, so a caller must take up the returned state. Positions count
 * the characters of the tags too, and a changed text comes back with a bare caret in place of the
 * selection. A separate converter builds such text from a list of styled characters.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Orvalis.Drawing;

/// <summary>
/// A text with style tags in it, and a selection; each edit answers the next such state. A span's closing tag is its
/// opening tag with a "/" after the "&lt;".
/// </summary>
public sealed partial record TaggedText(string Text, int Start, int End)
{
    private const string ZeroWidthSpace = "\u200B";

    /// <summary>
    /// Writes tags only where a character's style differs from that of the one before, so a run of
    /// equal style shares one set. An empty list gives "".
    /// </summary>
    public static string ConvertJSONFormatToHTML(CustomDisplayCharacterList list)
    {
        var text = new StringBuilder();
        CustomTextEditTags? running = null;
        foreach ((char character, CustomTextEditTags style) in list.characterList)
        {
            void Span(bool differs, string closing, string opening) =>
                text.Append(!differs ? "" : (running is null ? "" : closing) + opening);
            void Switch(bool was, bool isOn, string tag) => text.Append(was == isOn ? "" : isOn ? tag : Closing(tag));

            Span(style.color != running?.color, NotepadManager.TAG_COLOR_END, $"{NotepadManager.TAG_COLOR_START}{style.color}>");
            Span(style.fontSize != running?.fontSize, NotepadManager.TAG_SIZE_END,
                $"{NotepadManager.TAG_SIZE_START}{style.fontSize}>");
            Switch(running?.bold ?? false, style.bold, NotepadManager.TAG_BOLD_START);
            Switch(running?.italic ?? false, style.italic, NotepadManager.TAG_ITALIC_START);
            text.Append(character);
            running = style;
        }

        return running is not { } last ? "" : text + NotepadManager.TAG_COLOR_END + NotepadManager.TAG_SIZE_END
            + (last.bold ? NotepadManager.TAG_BOLD_END : "") + (last.italic ? NotepadManager.TAG_ITALIC_END : "");
    }

    public static string RemoveAllStyleTags(string text) => AnyTag().Replace(text, "");

    /// <summary>Each span of that tag, from its opening tag to just after its closing one.</summary>
    public IEnumerable<(int Start, int End)> ExtractTagMatches(string tag) =>
        Regex.Matches(Text, $"{Regex.Escape(tag)}(.*?){Regex.Escape(Closing(tag))}", RegexOptions.Singleline)
            .Select(match => (match.Index, match.Index + match.Length));

    /// <summary>
    /// A closing tag is one character longer than its opening tag, so a caret right before it
    /// stands tag.Length + 1 short of the span's end. In "&lt;b&gt;ab&lt;/b&gt;" that is position 5
    /// of 9.
    /// </summary>
    public bool RightBeforeEndTag(string tag) => ExtractTagMatches(tag).Any(span => span.End == Start + tag.Length + 1);

    /// <summary>
    /// A selection may begin on the opening tag itself if it is not empty and ends by the closing
    /// tag. In "&lt;b&gt;ab&lt;/b&gt;", 0 to 5 counts as inside, but a caret at 0 does not.
    /// </summary>
    public bool IsInsideTag(string tag) => ExtractTagMatches(tag).Any(span =>
        (Start == span.Start && Start != End && End + 1 + tag.Length <= span.End) || (Start > span.Start && End < span.End));

    /// <summary>The innermost colour around the selection as "#RRGGBB", or none.</summary>
    public string? FindCurrentColorTag() => ColorValue().Matches(Text).Select(match => match.Value).Distinct()
        .SelectMany(color =>
            ExtractTagMatches($"{NotepadManager.TAG_COLOR_START}{color}>").Select(span => (Color: "#" + color, Span: span)))
        .Where(found => Start >= found.Span.Start && End <= found.Span.End)
        .OrderBy(found => found.Span.End - found.Span.Start)
        .Select(found => found.Color)
        .FirstOrDefault();

    /// <param name="rivals">A pattern for the tags of this kind, which the new one replaces within the selection.</param>
    public TaggedText AddStyleTag(string tag, string? rivals = null)
    {
        if (Start == End)
        {
            return At(Text.Insert(Start, tag + Closing(tag)), Start + tag.Length);
        }

        (string inner, int opened, int closed) = Stripped(Text[Start..End], rivals ?? Regex.Escape(tag));
        // The tags found in the selection decide which go back. With "b<b>c" selected in
        // "ab<b>cd</b>", one opening tag is counted and no closing one, so only "<b>" is put in
        // front and the closing tag further on still serves: "a<b>bcd</b>". With rivals, an uneven
        // count leaves the state as it is, since the partner outside may carry another value.
        return rivals is not null && opened != closed
            ? this
            : At(Text[..Start] + (opened >= closed ? tag : "") + inner + (opened <= closed ? Closing(tag) : "") + Text[End..]);
    }

    public TaggedText TurnStyleTagOff(string tag)
    {
        string closing = Closing(tag);
        if (Start == End)
        {
            // At a span's end the caret moves past the closing tag and a new zero-width space.
            // Elsewhere the span is split around the caret: with | for the caret, "<b>x|y</b>"
            // becomes "<b>x</b>|<b>y</b>".
            TaggedText split = RightBeforeEndTag(tag)
                ? At(Text.Insert(Start + closing.Length, ZeroWidthSpace), Start + closing.Length + 1)
                : At(Text.Insert(Start, closing + tag), Start + closing.Length);
            return split.RemoveEmptyStyleTags();
        }

        // Tags are not seen, so a selection may end just short of those of its own span.
        int from = Text[..Start].EndsWith(tag, StringComparison.Ordinal) ? Start - tag.Length : Start;
        int to = Text[End..].StartsWith(closing, StringComparison.Ordinal) ? End + closing.Length : End;
        (string inner, int opened, int closed) = Stripped(Text[from..to], Regex.Escape(tag));
        // A stretch without such tags is taken for the middle of a span, so the caller must know
        // that the style is on there. "bc" in "<b>abcd</b>" gives "<b>a</b>bc<b>d</b>", while "cd"
        // takes in the closing tag and gives "<b>ab</b>cd".
        bool isWithin = opened + closed == 0;
        (string before, string after) = (isWithin || opened < closed ? closing : "", isWithin || closed < opened ? tag : "");
        return At(Text[..from] + before + inner + after + Text[to..]).RemoveEmptyStyleTags();
    }

    public TaggedText RemoveEmptyStyleTags()
    {
        bool IsEmpty((int Start, int End) span) => RemoveAllStyleTags(Text[span.Start..span.End]) == "";
        foreach (string tag in AnyTag().Matches(Text).Select(match => match.Value).Where(tag => !tag.Contains('/')).Distinct())
        {
            // One removal shifts all later positions, so the search starts over on the shorter
            // text until no empty pair is left. Other tags inside the pair are kept. A caret
            // behind the pair moves back by the length of both tags, 7 for "<b></b>".
            foreach ((int from, int to) in ExtractTagMatches(tag).Where(IsEmpty))
            {
                string inner = Text[(from + tag.Length)..(to - tag.Length - 1)];
                int caret = Start >= to ? Start - 2 * tag.Length - 1 : Math.Min(Start, from);
                return At(Text[..from] + inner + Text[to..], caret).RemoveEmptyStyleTags();
            }
        }

        return this;
    }

    private static string Closing(string tag) => tag.Insert(1, "/");

    private static TaggedText At(string text, int? caret = null) => new(text, caret ?? text.Length, caret ?? text.Length);

    /// <summary>
    /// The opening is a regex pattern and must begin with "&lt;", because Closing puts the "/" at
    /// index 1. Regex.Escape leaves "&lt;" alone, so an escaped tag fits.
    /// </summary>
    private static (string Text, int Opened, int Closed) Stripped(string stretch, string opening) => (
        Regex.Replace(stretch, $"{opening}|{Closing(opening)}", ""),
        Regex.Count(stretch, opening), Regex.Count(stretch, Closing(opening)));

    [GeneratedRegex("<.*?>")]
    private static partial Regex AnyTag();

    /// <summary>
    /// Closing tags match as well, which is why FindCurrentColorTag needs Distinct.
    /// </summary>
    [GeneratedRegex("(?<=color=#)(......)", RegexOptions.Singleline)]
    private static partial Regex ColorValue();
}
