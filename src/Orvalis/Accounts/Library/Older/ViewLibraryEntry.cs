/*
 * Holds one saved view as plain strings and builds its quickview on first request. A view without
 * an appVersion also passes through LegacyQuickviewConverter, so that field decides which path the
 * data takes. Reading and writing run through Take and OwnElements, which share the field names as
 * element names.
 */
using System.Xml.Linq;
using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>A saved view of the older library.</summary>
public sealed class ViewLibraryEntry : LibraryEntry
{
    public const string FileExtension = ".view";

    /// <summary>In the custom data of a view that had to be adapted to today's scenes and structures.</summary>
    public const string AdaptedKey = "adaptedFromOldestVersion";

    public string timeline = "";
    /// <summary>
    /// Stays in force when the file has no such element or an empty one, since Read passes only
    /// elements with content to Take.
    /// </summary>
    public string gender = "male";
    public string scene = "";

    /// <summary>Empty for the views of the oldest versions, whose scenes and IDs have changed since.</summary>
    public string appVersion = "";

    public string viewSettings = "";
    public string infoText = "";

    private QuickviewJSON? quickview;

    public ViewLibraryEntry() { }

    public ViewLibraryEntry(string name)
        : base(name) { }

    public override string entryTypeString => "_view";

    protected override string Extension => FileExtension;

    public static ViewLibraryEntry? Deserialize(string path) => Read<ViewLibraryEntry>(path);

    public override QuickviewJSON GetQuickviewJSON()
    {
        // The result is kept, so the converter runs at most once on it and later changes to the
        // fields have no effect.
        if (quickview is null)
        {
            quickview = QuickviewJSON.CreateForFavorite(timeline, gender, scene, viewSettings, infoText);
            // Set apart because CreateForFavorite is not given the name.
            quickview.fields.name = name;
            if (appVersion == "")
            {
                LegacyQuickviewConverter.ConvertQuickview(quickview, updateZoomFactor: true);
                quickview.AddCustomDataKeyVal(AdaptedKey, "true");
            }
        }

        return quickview;
    }

    public override bool Save()
    {
        // Stamps a view that has no version, so that after reading it back GetQuickviewJSON does
        // not convert it; a version already present is kept.
        appVersion = appVersion == "" ? Constants.ModifiedVersionNumber : appVersion;
        return base.Save();
    }

    /// <summary>
    /// Either one is enough. The gender has a default and the other fields may be empty, so they
    /// cannot show that the file held a view.
    /// </summary>
    protected override bool IsWhole() => timeline != "" || scene != "";

    protected override XElement?[] OwnElements() =>
    [
        Element(nameof(timeline), timeline), Element(nameof(gender), gender), Element(nameof(scene), scene),
        Element(nameof(appVersion), appVersion), Element(nameof(viewSettings), viewSettings), Element(nameof(infoText), infoText),
    ];

    protected override void Take(string field, XElement element)
    {
        switch (field)
        {
            case nameof(timeline): timeline = TextIn(element); break;
            case nameof(gender): gender = TextIn(element); break;
            case nameof(scene): scene = TextIn(element); break;
            case nameof(appVersion): appVersion = TextIn(element); break;
            case nameof(viewSettings): viewSettings = TextIn(element); break;
            case nameof(infoText): infoText = TextIn(element); break;
            // Leaves the name, index, order and file names to the base class, which ignores fields
            // it does not know.
            default: base.Take(field, element); break;
        }
    }
}
