/*
 * Shows the third-party notices as a child list of the screen in front, so one must be open.
 * ReadTable cuts the embedded Markdown table into cells, and each line with exactly four becomes a
 * row; the second cell is not shown.
 */
namespace Orvalis.Menus;

/// <summary>The help's list of the libraries that the program ships, read from the notices that are built into it.</summary>
public static class LibraryCredits
{
    private const string Notices = "THIRD-PARTY-NOTICES.md";
    private const int HeaderLines = 2;

    public static void OpenLibraryCredits(this OrvalisContentDrivenListManager lists) =>
        lists.OpenChild(lists.FrontScreen!, "help_libraries", "credits_libraries", screen =>
        {
            screen.SetTopInstructionsArea("credits_libraries_text");
            foreach (string[] cells in ReadTable())
            {
                if (cells is [var name, _, var licence, var copyright])
                {
                    ContentDrivenListElement row = screen.AddRow(name, "");
                    // The row was added with an empty title ID, because a library's name is shown
                    // as it is and not looked up.
                    row.leftTextTitle.ShowWords(name);
                    row.SetSubtitle($"{licence} · © {copyright}", isTranslated: true);
                }
            }
        });

    private static IEnumerable<string[]> ReadTable()
    {
        using var file = new StreamReader(typeof(LibraryCredits).Assembly.GetManifestResourceStream(Notices)!);
        // The outer bars leave an empty cell at each end, which the range cuts off: "| a | b | c |
        // d |" splits into six parts and keeps four. Trimming also removes a carriage return.
        return file.ReadToEnd().Split('\n').Where(line => line.StartsWith('|')).Skip(HeaderLines)
            .Select(line => line.Split('|', StringSplitOptions.TrimEntries)[1..^1]);
    }
}
