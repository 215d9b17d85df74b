using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.Versioning;
using Microsoft.Win32;
using Stage.Storage;

namespace Orvalis.Desktop;

/// <summary>Tells the system that this program opens "orvalis://" links, for this user only.</summary>
internal static class LinkRegistration
{
    /// <summary>Takes one link and ends the options, so that nothing in a link can pass for an option.</summary>
    public const string Option = "--handle-link";

    private const string Scheme = "orvalis", EntryName = "orvalis-links.desktop";

    private static string UserFolder =>
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);

    /// <summary>False, with a line in the log, where that cannot be done. Nothing is written that is already so.</summary>
    public static bool Register(string? dataFolder)
    {
        string program = Environment.ProcessPath!;
        string[] command =
        [
            program,
            .. Path.GetFileNameWithoutExtension(program) == "dotnet"
            ? [Path.Combine(AppContext.BaseDirectory, "Orvalis.Desktop.dll")] : (string[])[],
            .. dataFolder is null ? [] : (string[])["--data", Path.GetFullPath(dataFolder)],
            Option,
        ];
        try
        {
            return OperatingSystem.IsWindows() ? InRegistry(command)
                : OperatingSystem.IsMacOS() ? AsApplet(command) : AsDesktopEntry(command);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or Win32Exception)
        {
            Log.Info("Links were not registered: " + error.Message);
            return false;
        }
    }

    [SupportedOSPlatform("windows")]
    private static bool InRegistry(string[] command)
    {
        // A quote behind a single backslash, such as that of D:\, would count as a letter.
        static string Quoted(string word) => $"\"{word}{(word.EndsWith('\\') ? @"\" : "")}\"";

        const string Key = $@"HKEY_CURRENT_USER\Software\Classes\{Scheme}";
        Registry.SetValue(Key, "URL Protocol", "");
        Registry.SetValue(Key + @"\shell\open\command", "", string.Join(' ', command.Append("%1").Select(Quoted)));
        return true;
    }

    private static bool AsDesktopEntry(string[] command)
    {
        // Only where needed: xdg-open's own reader of these files knows no quotes.
        static string Quoted(string word) => word.All(letter => char.IsLetterOrDigit(letter) || "/-_.".Contains(letter))
            ? word
            : $"\"{string.Concat(word.Select(Escaped))}\"";
        static string Escaped(char letter) => letter switch
        {
            '\\' => @"\\\\",
            '"' or '`' or '$' => @"\\" + letter,
            '%' => "%%",
            _ => $"{letter}",
        };

        string entry = "[Desktop Entry]\nType=Application\nName=Orvalis\nNoDisplay=true\n"
            + $"Exec={string.Join(' ', command.Select(Quoted))} %u\nMimeType=x-scheme-handler/{Scheme};\n";
        return Keep(Path.Combine(UserFolder, "applications", EntryName), entry,
            ["xdg-mime", "default", EntryName, "x-scheme-handler/" + Scheme]);
    }

    /// <summary>
    /// macOS hands links only to bundles, and as events. A bundle of three lines of AppleScript turns them into a start of this
    /// program, wherever that lies and however it was packed.
    /// </summary>
    private static bool AsApplet(string[] command)
    {
        const string Registrar =
            "/System/Library/Frameworks/CoreServices.framework/Frameworks/LaunchServices.framework/Support/lsregister";
        static string Quoted(string word) => $"quoted form of \"{word.Replace(@"\", @"\\").Replace("\"", "\\\"")}\"";

        string line = string.Join(" & \" \" & ", command.Select(Quoted).Append("quoted form of theLink"));
        string script = $"on open location theLink\n  do shell script {line} & \" >/dev/null 2>&1 &\"\nend open location\n";
        string source = Path.Combine(UserFolder, "Orvalis Links", "links.applescript");
        string applet = Path.Combine(UserFolder, "Orvalis Links", "Orvalis.app");
        string[] Set(string key, string type, string value) =>
            ["/usr/bin/plutil", "-replace", key, type, value, Path.Combine(applet, "Contents", "Info.plist")];
        return Keep(source, script,
            ["/usr/bin/osacompile", "-o", applet, source],
            Set("CFBundleIdentifier", "-string", "org.orvalis.links"),
            Set("CFBundleURLTypes", "-json", $$"""[{"CFBundleURLName":"Orvalis","CFBundleURLSchemes":["{{Scheme}}"]}]"""),
            Set("LSUIElement", "-bool", "YES"),
            ["/usr/bin/codesign", "--force", "--sign", "-", applet],
            [Registrar, "-f", applet]);
    }

    /// <summary>
    /// Writes the file and runs the tools, unless it holds that text already. It stays only if all of them succeed, so that the
    /// next start tries again.
    /// </summary>
    private static bool Keep(string file, string text, params string[][] tools)
    {
        static bool Succeeds(string[] words)
        {
            using var tool = Process.Start(words[0], words[1..]);
            tool.WaitForExit();
            return tool.ExitCode == 0;
        }

        if (File.Exists(file) && File.ReadAllText(file) == text)
        {
            return true;
        }

        SafeFile.Write(file, System.Text.Encoding.UTF8.GetBytes(text));
        bool isDone = false;
        try
        {
            return isDone = tools.All(Succeeds);
        }
        finally
        {
            if (!isDone)
            {
                File.Delete(file);
            }
        }
    }
}
