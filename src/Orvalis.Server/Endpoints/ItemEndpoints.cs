using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvalis.Server;

/// <summary>The items of a library, and views that are shared by link.</summary>
internal sealed class ItemEndpoints(Database database, ServerOptions options)
{
    private const int MostWaitingUploads = 20;

    private static readonly Reply Full = Reply.Failure("account_is_full");
    private static readonly Reply NewerHere = Reply.Failure("newer_on_server");
    private static readonly Reply NotUploaded = Reply.Failure("payload_not_uploaded");

    public IEnumerable<Endpoint> All =>
    [
        new("get_last_modified_date.php", Access.Owner, LastChange) { IsPlain = true },
        new("get_all_user_content.php", Access.Owner, call => List(call, onlyDeleted: false)),
        new("get_deleted_user_content.php", Access.Owner, call => List(call, onlyDeleted: true)),
        new("account_contains_shareable_content.php", Access.Owner, Owns),
        new("server_shareable_content_upload.php", Access.SignedIn, Upload) { TakesPayload = true },
        new("update_shareable_content.php", Access.Owner, call => database.AsOne(() => Store(call))),
        new("mark_deleted_content.php", Access.SignedIn, call => database.AsOne(() => MarkDeleted(call))),
        new("undo_deleted_content.php", Access.SignedIn, call => database.AsOne(() => Restore(call))),
        new("update_share_link.php", Access.Owner, call => database.AsOne(() => Share(call))),
        new("get_share_link_content.php", Access.Anyone, OpenLink),
        new("get_shareable_content.php", Access.Anyone, Describe),
        new("server_shareable_content_download.php", Access.Anyone, Download),
    ];

    // It is put into replies as it is, so it must not be able to reach out of its place there.
    private static bool IsJsonObject(string text)
    {
        try
        {
            using var document = JsonDocument.Parse(text, new JsonDocumentOptions { MaxDepth = 8 });
            return document.RootElement.ValueKind == JsonValueKind.Object;
        }
        catch (Exception error) when (error is JsonException or ArgumentException)
        {
            return false;
        }
    }

    // The same answer for what is another's and what is nobody's.
    private static Reply Missing(Call call) => call.Session is null ? Reply.NeedsSignIn : Reply.NoSuchItem;

    private Reply LastChange(Call call) =>
        new($"\"{Entry.Format(database.Number("SELECT changed FROM accounts WHERE id = $1", call.Caller) ?? 0)}\"");

    private Reply List(Call call, bool onlyDeleted) => Reply.Success(new JsonObject
    {
        ["results"] = new JsonArray(
        [
            .. Entries("items WHERE account = $1 AND deleted >= $2 ORDER BY id", call.Caller, onlyDeleted)
            .Select(entry => entry.ToJson()),
        ]),
    });

    private Reply Owns(Call call) => Reply.Success(
        Entries("items WHERE account = $1 AND id = $2 AND NOT deleted", call.Caller, call["contentId"]).Count
        + Entries("shares WHERE account = $1 AND id = $2", call.Caller, call["contentId"]).Count > 0);

    /// <summary>The payload named by "oldContent" goes when the metadata arrives, not before: it is still the item's.</summary>
    private Reply Upload(Call call)
    {
        (string link, string payload) = (call["contentId"], call["contentData"]);
        int size = Encoding.UTF8.GetByteCount(payload);
        if (Entry.IDIn(link) is null || size > options.MostPayloadBytes || !IsJsonObject(payload))
        {
            return Reply.Malformed;
        }

        return database.AsOne(() =>
        {
            // A new password may have ended the session while the payload was on its way.
            if (database.Number("SELECT 1 FROM sessions WHERE digest = $1", call.Session!.Digest) is null)
            {
                return Reply.NeedsSignIn;
            }

            database.Run("""
                DELETE FROM uploads WHERE account = $1
                AND (created < $2 OR rowid IN (SELECT rowid FROM uploads WHERE account = $1 ORDER BY rowid DESC LIMIT -1 OFFSET $3))
                """, call.Caller, options.Now - 3600, MostWaitingUploads);
            if (!Fits(call, size) && !FitsAfterClearing(call, size))
            {
                return Full;
            }

            database.Run("INSERT OR REPLACE INTO uploads VALUES ($1, $2, $3, $4, $5, $6)",
                call.Session.Digest, link, call.Caller, options.Now, size, payload);
            return Reply.Done;
        });
    }

    private bool Fits(Call call, int size) => options.MostAccountBytes - size >= database.Number("""
        SELECT coalesce(sum(size), 0) FROM (SELECT size FROM items WHERE account = $1
        UNION ALL SELECT size FROM shares WHERE account = $1 UNION ALL SELECT size FROM uploads WHERE account = $1)
        """, call.Caller);

    /// <summary>Only when room is short does what was deleted, or has expired, go for good.</summary>
    private bool FitsAfterClearing(Call call, int size)
    {
        database.Run("UPDATE items SET payload = '{}', size = 0 WHERE account = $1 AND deleted AND size > 0", call.Caller);
        database.Run("UPDATE shares SET payload = '{}', size = 0 WHERE account = $1 AND expires <= $2", call.Caller, options.Now);
        return Fits(call, size);
    }

    private Reply Store(Call call)
    {
        if (Entry.From(call) is not { } entry)
        {
            return Reply.Malformed;
        }

        // Another device may have been quicker since this one looked. Of the same second, a deletion is the newer; and of two
        // changes the first stays, or its device would take the second for its own.
        long? earliest = database.Number("""
            SELECT modified + (deleted OR (modified = $3 AND (name != $4 OR payload !=
                coalesce((SELECT payload FROM uploads WHERE session = $5 AND link = $6), items.payload))))
            FROM items WHERE account = $1 AND id = $2
            """, call.Caller, entry.ID, entry.Modified, entry.Name, call.Session!.Digest, entry.Link);
        return entry.Modified < earliest || HasChangedUnseen(call, entry) ? NewerHere
            : earliest is null && IsAtBound("items", call) ? Full
            : TakeUpload(call, entry, "items", "deleted", 0) ? Changed(call) : NotUploaded;
    }

    /// <summary>Earlier clients do not say what they have seen. The same may come twice: its reply may have been lost.</summary>
    private bool HasChangedUnseen(Call call, Entry entry) => call.UnmodifiedSince is { } seen && database.Number(
        "SELECT 1 FROM items WHERE account = $1 AND id = $2 AND modified > $3 AND modified != $4",
        call.Caller, entry.ID, seen, entry.Modified) is not null;

    private Reply MarkDeleted(Call call)
    {
        if (Entry.ParseTime(call["deletionDate"]) is not { } time)
        {
            return Reply.Malformed;
        }

        if (database.Run("""
            UPDATE items SET deleted = 1, modified = max(modified, $3)
            WHERE account = $1 AND id = $2 AND NOT deleted AND modified <= $4
            """, call.Caller, call["contentID"], time, call.UnmodifiedSince ?? long.MaxValue) > 0)
        {
            return Changed(call);
        }

        return database.Number("SELECT deleted FROM items WHERE account = $1 AND id = $2", call.Caller, call["contentID"]) switch
        {
            null => Reply.NoSuchItem,
            0 => NewerHere,
            _ => Reply.Failure("shareable_content_already_deleted"),
        };
    }

    private Reply Restore(Call call) =>
        database.Run("UPDATE items SET deleted = 0 WHERE account = $1 AND id = $2", call.Caller, call["contentID"]) > 0
            ? Changed(call)
            : Reply.NoSuchItem;

    /// <summary>What a link shows never changes. A default link does not expire.</summary>
    private Reply Share(Call call)
    {
        if (Entry.From(call) is not { } entry)
        {
            return Reply.Malformed;
        }

        if (Entries("shares WHERE id = $1", entry.ID).Count == 0)
        {
            long expires = call["isDefault"] == "true" ? long.MaxValue : options.Now + (long)options.LinkLifetime.TotalSeconds;
            if (IsAtBound("shares", call))
            {
                return Full;
            }

            if (!TakeUpload(call, entry, "shares", "share, expires", Secrets.New(), expires))
            {
                return NotUploaded;
            }
        }

        return database.Text("SELECT share FROM shares WHERE account = $1 AND link = $2", call.Caller, entry.Link) is { } share
            ? Reply.Success($"{share}_{entry.Link}")
            : Reply.Failure("already_shared");
    }

    private Reply OpenLink(Call call) =>
        Entries("shares WHERE share = $1 AND link = $2", call["sharelinkID"], call["contentID"]) is not [var entry]
            ? Reply.Failure("share_link_not_found")
            : database.Number("SELECT expires FROM shares WHERE share = $1", call["sharelinkID"]) <= options.Now
                ? Reply.Failure("share_link_expired")
                : Reply.Success(entry.ToJson());

    private Reply Describe(Call call) =>
        Entries("items WHERE account = $1 AND id = $2 AND NOT deleted", call.Caller, call["contentID"])
            .Concat(Entries("shares WHERE id = $1 AND expires > $2", call["contentID"], options.Now))
            .Select(entry => Reply.Success(entry.ToJson())).FirstOrDefault() ?? Missing(call);

    private Reply Download(Call call)
    {
        string link = call["contentId"];
        string? payload =
            database.Text("SELECT payload FROM items WHERE account = $1 AND id = $2 AND link = $3", call.Caller,
                Entry.IDIn(link) ?? "", link)
            ?? database.Text("SELECT payload FROM shares WHERE link = $1 AND expires > $2", link, options.Now);
        return payload is null ? Missing(call) : Reply.SuccessWithJson(payload);
    }

    private List<Entry> Entries(string source, params object[] values) =>
        database.Rows(Entry.Read, $"SELECT {Entry.Columns} FROM {source}", values);

    private bool IsAtBound(string table, Call call) =>
        database.Number($"SELECT count(*) FROM {table} WHERE account = $1", call.Caller) >= options.MostItems;

    /// <summary>Makes a row of the entry and of the payload that this client has uploaded under its link.</summary>
    private bool TakeUpload(Call call, Entry entry, string table, string moreColumns, params object[] more)
    {
        object[] values = [call.Session!.Digest, entry.Link, .. entry.Values, .. more];
        string places = string.Join(", ", Enumerable.Range(3, values.Length - 2).Select(number => $"${number}"));
        database.Run($"""
            INSERT OR REPLACE INTO {table} (account, size, payload, {Entry.Columns}, {moreColumns})
            SELECT account, size, payload, {places} FROM uploads WHERE session = $1 AND link = $2
            """, values);
        return database.Run("DELETE FROM uploads WHERE session = $1 AND link = $2", values[..2]) > 0;
    }

    private Reply Changed(Call call)
    {
        database.Run("UPDATE accounts SET changed = $2 WHERE id = $1", call.Caller, options.Now);
        return Reply.Done;
    }
}
