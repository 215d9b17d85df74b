using System.Net;
using System.Text;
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

    public static void OpenEmailComposer() => instance.StartRoutine(OpenEmailWithScreenshot());

    public static void EmailComposerFinished(string status) => Settings.SetInt(guiMenu.EmailFinishedKey, 1);

    public static IEnumerator OpenEmailWithScreenshot()
    {
        string link = TimelineLinkFunctions.WebForm(Settings.GetText(guiMenu.EmailLinkKey));
        Settings.SetText(guiMenu.EmailLinkKey, "");
        Screenshot? picture = null;
        yield return Wait.Settled(instance.StartRoutine(CleanPicture.Take(taken => picture = taken)));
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

        // Without an ID, which would hold the computer's name, and without a sender: the mail program knows who that is.
        const string Border = "=_orvalis_draft";
        string[] lines =
        [
            "MIME-Version: 1.0",
            "X-Unsent: 1",
            $"Date: {DateTime.UtcNow:r}",
            $"Subject: =?utf-8?B?{Convert.ToBase64String(Encoding.UTF8.GetBytes(subject))}?=",
            $"Content-Type: multipart/mixed; boundary=\"{Border}\"",
            "",
            "--" + Border,
            .. Part("text/html; charset=utf-8", Encoding.UTF8.GetBytes(html)),
            "--" + Border,
            $"Content-Disposition: attachment; filename=\"{AttachmentName}\"",
            .. Part($"image/jpeg; name=\"{AttachmentName}\"", jpeg.ToArray()),
            $"--{Border}--",
            "",
        ];
        string path = Path.Combine(folder, DraftName);
        SafeFile.Write(path, Encoding.ASCII.GetBytes(string.Join("\r\n", lines)));
        return path;
    }

    private static string[] Part(string type, byte[] content) =>
    [
        "Content-Type: " + type,
        "Content-Transfer-Encoding: base64",
        "",
        Convert.ToBase64String(content, Base64FormattingOptions.InsertLineBreaks),
    ];
}
