using System.Net;
using MimeKit;
using Orvalis.Views;
using SkiaSharp;

namespace Orvalis.Accounts;

// The e-mail of a view: an unsent draft, which the system opens in the user's mail program.
public sealed partial class EmailAndScreenshotFunctions
{
    private const string AttachmentName = "zq_screenshot.jpg", DraftName = "Orvalis.eml";
    private const int AttachmentQuality = 70;

    /// <summary>The mail program needs a while to open, or not to.</summary>
    private const float AlertSeconds = 8;

    private Screenshot? emailPicture;

    /// <summary>For an e-mail whose link is yet to be made. That takes a while, and the user may be at another view by then.</summary>
    public static void TakeEmailPicture()
    {
        instance.emailPicture = null;
        instance.StartRoutine(CleanPicture.Take(taken => instance.emailPicture = taken));
    }

    public static void OpenEmailComposer() => instance.StartRoutine(OpenEmailWithScreenshot());

    public static void EmailComposerFinished(string status) => Settings.SetInt(guiMenu.EmailFinishedKey, 1);

    public static IEnumerator OpenEmailWithScreenshot()
    {
        string link = TimelineLinkFunctions.WebForm(Settings.GetText(guiMenu.EmailLinkKey));
        Settings.SetText(guiMenu.EmailLinkKey, "");
        (Screenshot? picture, instance.emailPicture) = (instance.emailPicture, null);
        if (picture is null)
        {
            yield return Wait.Settled(instance.StartRoutine(CleanPicture.Take(taken => picture = taken)));
        }

        EmailComposerFinished("");

        (string subject, string body, string folder) = (AppDataRootManager.GetAppName(), EmailBody(link), DataFolder.Location);
        Pending<string> draft = Background.Run(() => WriteDraft(folder, subject, body, picture!));
        yield return draft;
        if (draft.Result is { } path)
        {
            Browser.OpenOwnFile(path);
        }
        else
        {
            Log.Error("The e-mail could not be written: " + draft.Error?.Message);
        }

        // Not every mail program lets a draft be edited. Whether there is one at all, not every system says.
        if (link != "")
        {
            Clipboard.Text = link;
            string textID = ServerAddress.IsOwn ? "email_link_own_server" : "email_link_copied";
            AccountNotices.Alert(alerts => alerts.GenericAlertFromBottomRight(
                textID, "alert_green", "alert_link", AlertSeconds, canExistAboveMenus: true));
        }
    }

    private static string EmailBody(string link)
    {
        string address = WebUtility.HtmlEncode(link);
        string invitation = link == ""
            ? ""
            : $"{LocalizationManager.Text("use_link_below_share_email_body_text_android")}<a href='{address}'>{address}</a><br/><br/>";
        return (invitation + LocalizationManager.Text("orvalis_share_email_link_android_2021_alt"))
            .Replace("[APP_TITLE]", AppDataRootManager.GetAppName());
    }

    private static string WriteDraft(string folder, string subject, string html, Screenshot picture)
    {
        using SKBitmap bitmap = picture.ToBitmap();
        using SKData jpeg = bitmap.Encode(SKEncodedImageFormat.Jpeg, AttachmentQuality);
        SafeFile.Write(Path.Combine(folder, AttachmentName), jpeg.AsSpan());

        var body = new BodyBuilder { HtmlBody = html };
        body.Attachments.Add(AttachmentName, jpeg.ToArray());
        using var draft = new MimeMessage { Subject = subject, Body = body.ToMessageBody() };
        draft.Headers.Add("X-Unsent", "1");

        // The ID would hold the computer's name, and the mail program knows who the sender is.
        draft.Headers.Remove(HeaderId.MessageId);
        draft.Headers.Remove(HeaderId.From);
        string path = Path.Combine(folder, DraftName);
        using var content = new MemoryStream();
        draft.WriteTo(content);
        SafeFile.Write(path, content.ToArray());
        return path;
    }
}
