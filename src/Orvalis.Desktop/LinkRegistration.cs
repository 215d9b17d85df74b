using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.Versioning;
using Microsoft.Win32;
using Stage;
using Stage.Storage;

namespace Orvalis.Desktop;

/// <summary>Tells the system that this program opens "orvalis://" links, for this user only.</summary>
internal static class LinkRegistration
{
    /// <summary>Takes one link and ends the options, so that nothing in a link can pass for an option.</summary>
    public const string Option = "--handle-link";

    private const string Scheme = "orvalis", EntryName = "orvalis-links.desktop";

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
            return OperatingSystem.IsWindows() ? InRegistry(command) : OperatingSystem.IsLinux() && AsDesktopEntry(command);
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
        const string Key = $@"HKEY_CURRENT_USER\Software\Classes\{Scheme}";
        Registry.SetValue(Key, "URL Protocol", "");
        Registry.SetValue(Key + @"\shell\open\command", "", string.Join(' ', command.Append("%1").Select(word => $"\"{word}\"")));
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

        string home =
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        string file = Path.Combine(home, "applications", EntryName);
        string entry = "[Desktop Entry]\nType=Application\nName=Orvalis\nNoDisplay=true\n"
            + $"Exec={string.Join(' ', command.Select(Quoted))} %u\nMimeType=x-scheme-handler/{Scheme};\n";
        if (File.Exists(file) && File.ReadAllText(file) == entry)
        {
            return true;
        }

        SafeFile.Write(file, System.Text.Encoding.UTF8.GetBytes(entry));
        using var tool = Process.Start("xdg-mime", ["default", EntryName, "x-scheme-handler/" + Scheme]);
        tool.WaitForExit();
        return tool.ExitCode == 0;
    }
}
