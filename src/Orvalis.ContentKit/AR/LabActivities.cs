/*
 * Makes an augmented-reality activity out of each row of the card table, based on a view that
 * already exists. Write pairs each card's code with its new view, writes the pairs as a text file
 * and prints a PDF for each language, then returns the new views. ActivityOf takes over the source
 * view's texts, staging and settings. PlacementOf and Item work out beforehand the piece of
 * timeline that the view's Finish step later appends to its record.
 */
using Orvalis.AR;
using Orvalis.Views;
using Stage.Tracking;

namespace Orvalis.ContentKit.AR;

/// <summary>Reads the table of cards, makes a view for each, and writes what the user prints.</summary>
public static class LabActivities
{
    /// <summary>
    /// A unit is thus ten centimetres.
    /// </summary>
    private const float UnitsInACentimetre = 0.1f, RiseSeconds = 1.2f;

    /// <summary>
    /// The result holds the new activities alone, not the views passed in.
    /// </summary>
    public static IReadOnlyList<PreparedView> Write(Sources sources, IReadOnlyList<PreparedView> views, PackFiles files)
    {
        Table table = sources.Read("ar/cards.tsv");
        table.By("view");
        (int Code, PreparedView View)[] cards = [.. table.By("code").Values.Select(row => (CodeOf(row), ActivityOf(row, views)))];
        files.AddText(ARPrints.CardsPath + ".txt", string.Concat(cards.Select(card => $"{card.Code}\t{card.View.Id}\n")));
        foreach (string language in Languages.All)
        {
            // A soft hyphen marks where a word may be broken. The sheet sets each text on a single
            // line, so it has no use there.
            string Text(string key) => sources.Texts.In(key, language).Replace("\u00AD", "");
            files.Add(ARPrints.DocumentPath(language) + ".pdf", PrintedSheet.Make(
                language, Text("ar_sheet_caption"), Text("ar_cards_caption"),
                [.. cards.Select(card => (card.Code, Text(card.View.NameKey)))]));
        }

        return [.. cards.Select(card => card.View)];
    }

    /// <summary>
    /// CodeCount itself is already out of range, hence the 1 taken off in the message.
    /// </summary>
    private static int CodeOf(TableRow row) =>
        Numbers.TryParse(row["code"], out int code) && code is >= MarkerBoard.FirstCard and < MarkerBoard.CodeCount
            ? code
            : throw row.Error($"a card's code runs from {MarkerBoard.FirstCard} to {MarkerBoard.CodeCount - 1}");

    private static PreparedView ActivityOf(TableRow row, IReadOnlyList<PreparedView> views)
    {
        // The pattern fails both for an unknown ID and for a view without a staging, so one
        // message covers the two.
        if (views.FirstOrDefault(view => view.Id == row["view"]) is not { Staging: { } staging } source)
        {
            throw row.Error($"there is no view \"{row["view"]}\" that shows something itself");
        }

        string id = "activity_" + source.Id;
        string placement = PlacementOf(
            staging, row.Number("size") is >= 1 and <= 100 and var size ? size : throw row.Error("the size runs from 1 to 100"));
        return new PreparedView
        {
            Id = id,
            EntryId = EntryIds.View(id),
            Staging = staging,
            About = source.About,
            NameKey = source.NameKey,
            InfoKey = source.InfoKey,
            System = "lab_activity",
            Settings = source.Settings,
            Sex = source.Sex,
            CustomData = source.CustomData,
            Finish = record =>
            {
                // Appended, so that what the timeline already holds stays. The placement was
                // computed before, so a bad size fails with its row and not when the record is
                // finished.
                record.fields.timeline += placement;
                record.AddCustomDataKeyVal(ViewSettings.AR_GLASS_BODY, false);
            },
        };
    }

    // It stands on its lowest point and turns to the user the side that the view's own camera sees.
    private static string PlacementOf(Staging staging, float centimetres)
    {
        Bounds box = Bounds.Around(staging.Solid.Concat(staging.Faded).Select(mesh => mesh.Bounds));
        // The longest edge gets the wanted size: for 20 centimetres and a longest edge of 4 units,
        // 20 * 0.1 / 4 gives a scale of 0.5. Faded meshes count towards the box too.
        float scale = centimetres * UnitsInACentimetre / MathF.Max(box.Size.X, MathF.Max(box.Size.Y, box.Size.Z));
        return staging.LiesFaceUp is null
            ? Item(box.Center with { Y = box.Min.Y }, staging.Camera.Yaw, scale, box.Size.Y)
            : Item(ARConfigurationObject.BelowLyingBody, 0, scale, box.Size.Y);
    }

    private static string Item(Vector3 bottom, float yaw, float scale, float rise)
    {
        // The offset is divided by the scale so that the distance stays the same once the scale is
        // applied: at 0.5 it is (0, 6, -10), which shrinks back to (0, 3, -5). Turning it by the
        // yaw puts the camera on the side to be shown.
        Vector3 camera = bottom + Vector3.Transform(new Vector3(0, 3, -5) / scale, Stage.Rotations.FromEuler(0, yaw, 0));
        return TimelineScript.Item(TimelineScript.ARConfig, string.Join('|',
            Numbers.Format(camera), Numbers.Format(bottom), Numbers.Format(new Vector3(scale, RiseSeconds, rise))));
    }
}
