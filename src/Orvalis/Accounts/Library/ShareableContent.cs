using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Orvalis.Search;

namespace Orvalis.Accounts;

/// <summary>One thing that the user keeps: a saved view, a tour of saved views, or a notecard.</summary>
public sealed partial class ShareableContent
{
    public const string SHAREABLE_CONTENT_VIEW = "view";
    public const string SHAREABLE_CONTENT_TOUR = "tour";
    public const string SHAREABLE_CONTENT_NOTECARD = "notecard";
    public const string SHAREABLE_CONTENT_SHAREDVIEW = "sharedView";
    public const string SHAREABLE_CONTENT_SHAREDTOUR = "sharedTour";

    /// <summary>Keys in the custom data of a view that was opened from the library or from a link.</summary>
    public const string SHAREABLE_CONTENT_TYPE = "shareableContentType", SHAREABLE_CONTENT_ID = "shareableContentID";

    public const string ProductName = "Orvalis";

    private const int RandomNumbers = 1 << 20;

    private (string Name, string Language, string Plain) searched = ("", "", "");

    /// <summary>From a deep copy of the view.</summary>
    public ShareableContent(QuickviewJSON view, string type, string name)
    {
        Initialize(name, type);
        m_content = CopyToKeep(view, name);
    }

    private ShareableContent() { }

    public string m_contentID { get; private set; } = "";

    /// <summary>The file ID of the older library's entry that this item was converted from.</summary>
    public string? m_oldID { get; private set; }

    /// <summary>In ticks, UTC, a whole number of seconds.</summary>
    public long m_creationDate { get; set; }

    /// <inheritdoc cref="m_creationDate"/>
    public long m_lastModified { get; set; }

    public string m_contentName { get; private set; } = "";

    public string m_app { get; private set; } = "";

    public string m_appVersion { get; private set; } = "";

    public string m_contentType { get; private set; } = "";

    /// <summary>A view record or a <see cref="ShareableNotecard"/>. That of a file is parsed when first asked for.</summary>
    public ContentfulEntryJSON? m_content
    {
        get
        {
            if (unreadContent is { } text)
            {
                unreadContent = null;
                field = ReadContent(text);
            }

            return field;
        }
        private set => (field, unreadContent, Past) = (value, null, Past with { Content = "" });
    }

    public string? m_contentLink { get; private set; }

    public string m_oldContentLink { get; private set; } = "";

    /// <summary>Where the times of items come from. Only a test sets it, to be as wrong as some computers are.</summary>
    public static TimeProvider Calendar { get; set; } = TimeProvider.System;

    internal static long WholeSecondsNow =>
        Calendar.GetUtcNow().Ticks / TimeSpan.TicksPerSecond * TimeSpan.TicksPerSecond;

    /// <summary>What is done to the item is later than its last change, whatever any clock says.</summary>
    internal long TimeOfNextAct => Math.Max(NextSecond, WholeSecondsNow);

    internal long NextSecond => SecondAfter(Math.Max(m_lastModified, SentTime));

    /// <summary>
    /// The time of the copy that was last sent, until the server confirms it: it may have it before this device knows, or without the
    /// device ever hearing of it.
    /// </summary>
    internal long SentTime => SentTimes.All.GetValueOrDefault(m_contentID);

    public bool IsTour => m_contentType == SHAREABLE_CONTENT_TOUR;

    public bool IsSample => LibrarySamples.IsFileID(m_oldID);

    public bool IsUntouchedSample => IsSample && IsUntouched;

    /// <summary>Since it was made, converted or taken from the samples.</summary>
    internal bool IsUntouched => m_lastModified == m_creationDate;

    /// <summary>The record of a view or tour.</summary>
    public QuickviewJSON? View => m_content as QuickviewJSON;

    /// <summary>A copy of the view for whoever opens its link. Only what the user has named goes by that name there too.</summary>
    public static ShareableContent ForLink(QuickviewJSON view)
    {
        var copy = QuickviewJSON.CreateFromQuickviewJSON(view);
        if (view.GetStringValue(SHAREABLE_CONTENT_TYPE) == "")
        {
            copy.ForgetTranslatedNames();
        }

        return new(copy, SHAREABLE_CONTENT_SHAREDVIEW, copy.fields.name ?? "");
    }

    /// <summary>An ID becomes the name of files, so nothing but digits, "_" and digits is one.</summary>
    public static bool IsValidID(string? id) => id is not null && IDForm().IsMatch(id);

    /// <summary>Whoever knows the ID of a shared view can fetch it, so one ID must not give away the next.</summary>
    public static string NewID() => $"{DateTime.UtcNow.Ticks}_{RandomNumberGenerator.GetInt32(RandomNumbers)}";

    public void Initialize(string name, string type)
    {
        m_contentID = NewID();
        SetLastModifiedDateToNow();
        m_creationDate = m_lastModified;
        m_contentLink = m_contentID + "_v1";
        (m_contentName, m_contentType, m_app, m_appVersion) = (name, type, ProductName, Constants.ModifiedVersionNumber);
    }

    public string GetId() => m_contentID;

    public string GetOldId() => m_oldID ?? "";

    public string GetContentLink() => m_contentLink = string.IsNullOrEmpty(m_contentLink) ? m_contentID : m_contentLink;

    public void SetContentLink(string? link) => m_contentLink = link;

    public void IncrementLinkVersion()
    {
        string link = m_oldContentLink = GetContentLink();
        if (!link.Contains("_v"))
        {
            m_contentLink = link + "_v1";
            return;
        }

        string version = link.Split('v')[1];
        if (Numbers.TryParse(version, out int number))
        {
            m_contentLink = $"{m_contentID}_v{number + 1L}";
        }
        else
        {
            Log.Error($"Content link is invalid. {(version == "" ? "Missing" : "Invalid")} version number.");
        }
    }

    /// <summary>The server takes the word "null" for none.</summary>
    public string GetOldContentLinkForDeletion() => m_oldContentLink == "" ? "null" : m_oldContentLink;

    public string GetName() => m_contentName;

    /// <summary>Its name as searches compare it. Each letter asks it of every item.</summary>
    internal string SearchName
    {
        get
        {
            string language = LocalizationManager.Language;
            if (searched.Name != m_contentName || searched.Language != language)
            {
                searched = (m_contentName, language, SearchText.Plain(m_contentName, language));
            }

            return searched.Plain;
        }
    }

    /// <summary>The record is renamed too: the info box takes its title from there.</summary>
    public void Rename(string name)
    {
        m_contentName = name;
        View?.fields.name = name;
    }

    public string GetContentType() => m_contentType;

    public bool IsValidType() => m_contentType is SHAREABLE_CONTENT_VIEW or SHAREABLE_CONTENT_TOUR
        or SHAREABLE_CONTENT_NOTECARD or SHAREABLE_CONTENT_SHAREDVIEW or SHAREABLE_CONTENT_SHAREDTOUR;

    public ContentfulEntryJSON? GetContent() => m_content;

    public void SetContent(ContentfulEntryJSON? content) => m_content = content;

    [Promised]
    public long GetCreationDate() => m_creationDate;

    [Promised]
    public long GetModifiedDate() => m_lastModified;

    public void SetLastModifiedDateToNow() => m_lastModified = TimeOfNextAct;

    internal static long SecondAfter(long time) => Math.Min(time + TimeSpan.TicksPerSecond, DateTime.MaxValue.Ticks);

    /// <summary>A copy that nothing on the screen writes into, and that no longer says where it was opened from.</summary>
    internal static QuickviewJSON CopyToKeep(QuickviewJSON view, string? name)
    {
        QuickviewJSON copy = Prepared(QuickviewJSON.CreateFromQuickviewJSON(view));
        copy.fields.name = name;
        copy.RemoveCustomDataKey(ViewLibraryEntry.AdaptedKey);
        return copy;
    }

    private static QuickviewJSON Prepared(QuickviewJSON view)
    {
        view.BecomePrepared();
        view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_TITLE_TYPE, ViewSettings.INFO_BOX_PARENT_QUICKVIEW_NAME);
        ForgetOpened(view);

        // The stop on the screen is remembered by its view ID, and views saved from one prepared view all share that.
        HashSet<string?> taken = [];
        foreach ((int index, QuickviewJSON stop) in (view.GetSubviews() ?? []).Index())
        {
            ForgetOpened(stop);
            while (!taken.Add(stop.fields.id))
            {
                stop.fields.id += "_" + Numbers.Format(index);
            }
        }

        return view;
    }

    [GeneratedRegex(@"\A[0-9]{1,20}_[0-9]{1,10}\z")]
    private static partial Regex IDForm();
}
