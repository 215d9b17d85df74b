namespace Orvalis.Accounts;

/// <summary>
/// The pen starts out black on a light background and white on the black one. A drawing that is shared from the one to the other
/// would vanish there, so its ink is turned round as the link opens.
/// </summary>
internal static class SharedInk
{
    private const string BackgroundKey = "sharedOnBackground";
    private const string Black = "\"drawColorHexString\":\"000000", White = "\"drawColorHexString\":\"FFFFFF";

    public static void NoteBackground(QuickviewJSON view) => view.AddCustomDataKeyVal(BackgroundKey, Theme.Current);

    public static void Adapt(QuickviewJSON view)
    {
        bool isDark = Theme.Current == Theme.Black;
        if (view.GetStringValue(BackgroundKey) is { Length: > 0 } theirs && (theirs == Theme.Black) != isDark)
        {
            Replace(view, isDark ? Black : White, isDark ? White : Black);
        }

        view.RemoveCustomDataKey(BackgroundKey);
    }

    private static void Replace(QuickviewJSON view, string unseen, string seen)
    {
        view.fields.drawingData = view.fields.drawingData?.Replace(unseen, seen);
        view.GetSubviews()?.ForEach(stop => Replace(stop, unseen, seen));
    }
}
