using System.Net;
using System.Net.Sockets;
using Orvalis.Accounts;
using Orvalis.Bench;
using Orvalis.Server;

namespace Orvalis.Tests.Accounts;

/// <summary>
/// Gives a test a real server and any number of devices. The program runs on one of them at a time, without its screens, and by a
/// calendar that the test sets.
/// </summary>
public abstract class DeviceTest : LogicTest
{
    protected const string Email = "ada@example.org";

    /// <summary>What shows in a view that a test saves.</summary>
    protected const string AsSaved = "{0||enableRender|~1}";

    private readonly WrongCalendar serverCalendar = new(), deviceCalendar = new();
    private AccountServer? server;
    private Socket? keptPort;

    protected DeviceTest()
    {
        ShareableContent.Calendar = deviceCalendar;
        Options = new ServerOptions(Path.Combine(TestFolder, "server"))
        { Credential = FormClient.Credential, HashIterations = 10, Clock = serverCalendar };
        using FormClient client = Client();
        client.SignUp().Wait();
        GoOffline();
    }

    /// <summary>A change holds from the server's next start.</summary>
    protected ServerOptions Options { get; set; }

    protected static ShareableContentManager Library => ShareableContentManager.instance;

    protected static ShareableContentDatabaseManager Sync => ShareableContentDatabaseManager.Instance;

    protected static string[] Names => [.. Library.GetAllContent().Select(item => item.GetName()).Order()];

    /// <summary>How far the device's calendar is ahead.</summary>
    protected TimeSpan Ahead { set => deviceCalendar.Ahead = value; }

    protected TimeSpan ServerAhead
    {
        get => serverCalendar.Ahead;
        set => serverCalendar.Ahead = value;
    }

    protected AccountServer Server
    {
        get
        {
            keptPort?.Dispose();
            server ??= new AccountServer(Options);
            Options = Options with { Port = new Uri(server.Root).Port };
            return server;
        }
    }

    public override void Dispose()
    {
        ShareableContent.Calendar = TimeProvider.System;
        GoOffline();
        keptPort?.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    protected FormClient Client() => new(Server.Root, Email);

    /// <summary>Frames belong to one thread, so a test does not go on in another.</summary>
    protected static T Get<T>(Task<T> answer) => answer.GetAwaiter().GetResult();

    /// <summary>Until the server is next used. Meanwhile its port refuses, and no other test's server can take it and keep silent.</summary>
    protected void GoOffline()
    {
        if (server is not null)
        {
            server.Dispose();
            server = null;
            keptPort = new Socket(SocketType.Stream, ProtocolType.Tcp);
            keptPort.Bind(new IPEndPoint(IPAddress.Loopback, Options.Port));
        }
    }

    /// <summary>Kills the program on the device before and starts it on this one, where the user has signed in long ago.</summary>
    protected void Use(string device, string email = Email)
    {
        string root = Server.Root;
        World.Clear();
        DataFolder.Use(Path.Combine(TestFolder, device));
        new SceneObject("Master").Add(new UniversalAppMaster { Enabled = false });
        ServerAddress.Choose(root, FormClient.Credential);
        Settings.SetInt(UserAccountManager.LoggedInKey, 1);
        UserAccountManager.SettingEncrypt("user_accounts_email", email);
        UserAccountManager.Instance.password = FormClient.Password;
    }

    /// <summary>What was done on the device is sent, if that can be.</summary>
    protected static void Rest() => RunUntil(() => !Sync.IsBusy);

    protected static void SyncNow()
    {
        UniversalAppMaster.instance.StartRoutine(Sync.StartSync());
        Rest();
    }

    protected static ShareableContent Save(string name)
    {
        var item = new ShareableContent(QuickviewJSON.Create(AsSaved, "male", ""), "view", name);
        Assert.True(Library.AddContentFromUserInputOrConversion(item, shouldSort: true, triggerEvent: true));
        return item;
    }

    /// <summary>Opens the view and replaces it with a longer note. There is no screen to picture, after which that would be sent.</summary>
    protected static void WriteInto(string name, string note)
    {
        ShareableContent item = Library.GetElementNamed(name)!;
        var shown = QuickviewJSON.CreateFromQuickviewJSON(item.View!);
        item.NoteOpened(shown);
        shown.fields.notepadData += note;
        Library.SaveOpened(shown);
    }
}
