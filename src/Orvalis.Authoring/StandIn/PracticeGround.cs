namespace Orvalis.Authoring.StandIn;

/// <summary>
/// What the tool works on when no service is set: the stand-in service and the sample project, in one folder. The state of
/// the service is kept there from one start to the next.
/// </summary>
public sealed class PracticeGround : IDisposable
{
    private readonly Lock saving = new();
    private (StandInSpace?, int) saved;

    public PracticeGround(string folder)
    {
        Project = new AuthoringProject(folder);
        Server = new StandInServer(Stored() ?? Seeded(withProject: !Directory.Exists(Project.DataFolder)));
        SampleProject.Configure(Settings, Project);
        Server.Configure(Settings);
    }

    public AuthoringProject Project { get; }

    public StandInServer Server { get; }

    public ToolSettings Settings { get; } = new();

    private string SpaceFile => Path.Join(Project.Folder, "space.json");

    /// <summary>Puts back the first state of the service and the files of the sample. Any thread may call it.</summary>
    public void StartAfresh()
    {
        Server.Space = Seeded(withProject: true);
        Save();
    }

    /// <summary>Writes the state of the service if it has changed. Any thread may call it.</summary>
    public void Save()
    {
        lock (saving)
        {
            (StandInSpace space, int revision) = (Server.Space, Server.Space.Revision);
            try
            {
                if (saved != (space, revision))
                {
                    SafeFile.Write(SpaceFile, Encoding.UTF8.GetBytes(space.ToText()));
                    saved = (space, revision);
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The state of the stand-in service could not be kept: {error.Message}");
            }
        }
    }

    public void Dispose()
    {
        Server.Dispose();
        Save();
    }

    private StandInSpace Seeded(bool withProject)
    {
        JsonObject seed = SpaceSeed.Build();
        if (withProject)
        {
            SampleProject.Write(Project, seed);
        }

        return new StandInSpace(seed);
    }

    private StandInSpace? Stored()
    {
        try
        {
            saved = (File.Exists(SpaceFile) ? new StandInSpace(Json.Parse(File.ReadAllText(SpaceFile), SpaceFile)) : null, 0);
            return saved.Item1;
        }
        catch (FormatException error)
        {
            File.Move(SpaceFile, SpaceFile + ".broken", overwrite: true);
            Log.Error($"{SpaceFile} was put aside, and the stand-in starts afresh. {error.Message}");
            return null;
        }
    }
}
