using System.Collections.Concurrent;
using System.Diagnostics;
using Orvalis.Authoring.Screens;

namespace Orvalis.Authoring.Tests;

/// <summary>Gives a test the tool, a freshly seeded stand-in service on loopback, and the sample project.</summary>
public abstract class ServiceTest : StageTest
{
    private static JsonObject? seed;

    protected ServiceTest()
    {
        Resources.AddRoot(ContentPack.Locate());
        seed ??= SpaceSeed.Build();
        SampleProject.Write(Project, seed);
        Server = new StandInServer(NewSpace());
        Server.Received += Requests.Enqueue;
        SampleProject.Configure(Setup, Project);
        Server.Configure(Setup);
        Tool = new SceneObject("Tool").Add(new ContentfulUploader(Setup));
    }

    protected AuthoringProject Project { get; } = new(Directory.CreateTempSubdirectory("authoring-").FullName);

    protected ToolSettings Setup { get; } = new();

    protected StandInServer Server { get; }

    protected ContentfulUploader Tool { get; set; }

    /// <summary>Those of the last run.</summary>
    protected ConcurrentQueue<ServiceRequest> Requests { get; } = [];

    protected IEnumerable<string> Messages => Logged.Select(entry => entry.Message);

    protected IEnumerable<ServiceRequest> Writes => Requests.Where(request => request.Method != "GET");

    public override void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Project.Folder, recursive: true);
        Assert.DoesNotContain(Messages, message => message.Contains(Setup[ToolSettings.ManagementToken]));
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <param name="prepare">Changes the list of entries first.</param>
    protected static StandInSpace NewSpace(Action<JsonArray>? prepare = null)
    {
        JsonNode copy = seed!.DeepClone();
        prepare?.Invoke(copy["entries"]!.AsArray());
        return new StandInSpace(copy);
    }

    protected static JsonNode NewEntry(string contentType, string id, string? readableID = null) =>
        new JsonObject { ["sys"] = StandInSpace.NewSys(id, contentType) }.Set("id", readableID ?? id);

    /// <summary>Lets the running job end, with frames of the given length.</summary>
    protected JobRun Finish(double frameSeconds = 1 / 60.0)
    {
        var waited = Stopwatch.StartNew();
        while (Tool.IsBusy)
        {
            Assert.True(waited.Elapsed.TotalMinutes < 3, $"{Tool.Run.Name} does not end.");
            Frame.Run(frameSeconds);
            Thread.Yield();
        }

        return Tool.Run;
    }

    protected JobRun Run(Func<IEnumerator> steps, double frameSeconds = 1 / 60.0)
    {
        Forget();
        Tool.StartJob("Test", steps);
        return Finish(frameSeconds);
    }

    protected JobRun Run(string job)
    {
        Forget();
        Job.All.Single(known => known.Name == job).Start(Tool);
        Assert.Equal(job, Tool.Run.Name);
        return Finish();
    }

    protected void WriteCsv(string name, params string[] lines) =>
        File.WriteAllLines(Path.Join(Project.CsvFolder, name + ".csv"), lines);

    /// <summary>The one entry of that readable ID or object ID; for the type "asset", of that title.</summary>
    protected JsonNode Stored(string type, string id) =>
        Assert.Single(Server.Space.All(type == "asset" ? null : type), entry => NameOf(entry) == id);

    /// <summary>
    /// A field, "field.locale" or "field:key", in a short form in which a link is the name of what it leads to.
    /// </summary>
    protected string Show(string type, string id, string path)
    {
        JsonNode entry = Stored(type, id);
        string[] keys = path.Split(':'), place = keys[0].Split('.');
        return path == "published"
            ? $"{entry.IsPublished()}"
            : Show(keys.Skip(1).Aggregate(entry.Value(place[0], place.ElementAtOrDefault(1) ?? "en"), Json.Member));
    }

    private static string? NameOf(JsonNode? entry) => entry.TextOf("objectId") ?? entry.ID() ?? entry.TextOf("title");

    private string Show(JsonNode? value) => value switch
    {
        JsonArray list => string.Join(' ', list.Select(Show)),
        JsonObject when value.SysID() is { } id => NameOf(Server.Space.Find(id)) ?? "(dead link)",
        JsonObject members => string.Join(' ', members.Select(member => $"{member.Key}={Show(member.Value)}")),
        _ => value.Text() ?? "(none)",
    };

    private void Forget()
    {
        Assert.DoesNotContain(Messages, message => message.Contains(Setup[ToolSettings.ManagementToken]));
        Requests.Clear();
        Logged.Clear();
    }
}
