/*
 * Adds the colour table, the application icon, the icon sheets and the single icon pictures to the
 * files of the pack. Colours and picture paths are checked before they are added, and an error is
 * raised on the row at fault. All of it goes into PackFiles, so nothing is written to disk here.
 */
using System.Xml.Linq;

namespace Orvalis.ContentKit.Records;

/// <summary>Puts colours and icons into the pack.</summary>
public static class LookFiles
{
    public const string Colours = App.ColorManager.TablePath;
    public const string ApplicationIcon = "universal_assets/loading/orvalis 2020_ios_subscription_app icon_loading";

    /// <summary>
    /// Both the name of the sheet file and the prefix that picks the symbols for it, so renaming
    /// one means renaming the other.
    /// </summary>
    private const string InstructionArt = "instruction_area_popup_graphics";

    public static void Write(Sources sources, PackFiles files)
    {
        Table colours = sources.Read("look/colours.tsv");
        foreach (TableRow row in colours.By("id").Values)
        {
            if (row["rgba"].Length != 8 || !row["rgba"].All(char.IsAsciiHexDigit))
            {
                throw row.Error($"\"{row["rgba"]}\" is not a colour of eight hexadecimal digits");
            }
        }

        PlainTables.Add(files, Colours, colours);
        XDocument applicationIcon = IconSheet.Load(sources.PathOf("look/app-icon.svg"));
        files.AddText(ApplicationIcon + ".svg", applicationIcon.ToString(SaveOptions.DisableFormatting));
        sources.Icons.WriteSheet(files, IconSheet.Resource);
        sources.Icons.WriteSheet(files, "universal_assets/sprites/popup_sprites/" + InstructionArt, InstructionArt);
        foreach (TableRow row in sources.Read("look/sprites.tsv").Rows)
        {
            // An entry is a symbol's name or file=symbol. "close=cross" writes the symbol cross to
            // a file named close; plain "cross" splits into one part, which is then both first and
            // last.
            foreach (string[] names in row.List("icons").Select(icon => icon.Split('=', 2)))
            {
                string resource = $"{row.Required("folder")}/{names[0]}";
                // The resource becomes a path below the pack's folder, so a part that is empty, a
                // dot name or holds a colon is refused: "icons/../x" fails on its second part.
                // Backslashes split too, because Windows takes them as separators.
                if (resource.Split('/', '\\').Any(name => name is "" or "." or ".." || name.Contains(':')))
                {
                    throw row.Error($"\"{resource}\" does not lie inside the pack");
                }

                sources.Icons.WritePicture(files, resource, names[^1], row);
            }
        }
    }
}
