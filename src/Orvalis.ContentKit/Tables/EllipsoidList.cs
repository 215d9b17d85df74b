/*
 * Turns the text of a cell into two lists of ellipsoids, which OnBothSides doubles by mirroring
 * and ToField blends into one field, with the cut list carved out of the added one.
 */
namespace Orvalis.ContentKit.Tables;

/// <summary>The ellipsoids of a table cell: those that make a solid and those that are cut out of it.</summary>
internal sealed record EllipsoidList(Ellipsoid[] Added, Ellipsoid[] Cut)
{
    public Bounds Bounds => Bounds.Around(Added.Select(ellipsoid => ellipsoid.Bounds));

    public static EllipsoidList Parse(TableRow row, string column) => Parse(row, column, row.Required(column), ';');

    public static EllipsoidList Parse(TableRow row, string column, string text, char separator)
    {
        List<Ellipsoid> added = [], cut = [];
        foreach (string item in text.Split(separator, StringSplitOptions.TrimEntries))
        {
            // The space matters: "-4 0 2 1 1 1" begins with a negative number and adds, while "- 4
            // 0 2 1 1 1" cuts.
            bool cuts = item.StartsWith("- ", StringComparison.Ordinal);
            float[] n = row.ParseNumbers(cuts ? item[2..] : item, column, 6, 9);
            if (n[3..6].Min() <= 0)
            {
                throw row.Error($"the radii of \"{item}\" must be above 0");
            }

            // Each Vector3 takes three values from where its span starts: numbers 3 to 5, counted
            // from 0, are the radii, and a rotation follows only when nine are given.
            Vector3 rotation = n.Length == 9 ? new Vector3(n.AsSpan(6)) : Vector3.Zero;
            (cuts ? cut : added).Add(Ellipsoid.Create(new Vector3(n), new Vector3(n.AsSpan(3)), rotation));
        }

        return added.Count > 0 ? new EllipsoidList([.. added], [.. cut]) : throw row.Error("all ellipsoids cut away, none adds");
    }

    public EllipsoidList OnBothSides() =>
        new([.. Added, .. Added.Select(ellipsoid => ellipsoid.Mirrored())],
            [.. Cut, .. Cut.Select(ellipsoid => ellipsoid.Mirrored())]);

    public Field ToField(float blend) => Cut.Length == 0
        ? new EllipsoidUnion(Added, blend)
        : new Combination(new EllipsoidUnion(Added, blend), new EllipsoidUnion(Cut, blend), blend, carves: true);
}
