namespace Orvalis.ContentKit.Tables;

/// <summary>A model of its own that is taken out of the body: the lines of extra-scenes.tsv that carry its name.</summary>
internal sealed class ExtraScene(string name, TableRow source)
{
    public string Name => name;

    /// <summary>The first of its lines.</summary>
    public TableRow Source => source;

    /// <summary>The objects with a mesh that the scene takes, and what it does to each.</summary>
    public Dictionary<SceneRow, Treatment> Objects { get; } = [];

    /// <summary>Degrees about the upright axis, so that the side worth seeing faces the front.</summary>
    public float Turn { get; private set; }

    /// <summary>
    /// How long its objects take from their places in the body to where they are moved; 0 for a model that stands still.
    /// </summary>
    public float Seconds { get; private set; }

    public static List<ExtraScene> ReadAll(Table table, BodyTables body)
    {
        List<ExtraScene> scenes = [];
        foreach (var lines in table.Rows.GroupBy(line => line.Required("scene")))
        {
            if (lines.Key == SceneBuilder.DefaultSceneName
                || !lines.Key.All(letter => char.IsAsciiLetterLower(letter) || letter == '_'))
            {
                throw lines.First()
                    .Error("a scene's name is made of small letters and '_', and is not that of the default scene");
            }

            var scene = new ExtraScene(lines.Key, lines.First());
            foreach (TableRow line in lines)
            {
                scene.Apply(line, body);
            }

            scenes.Add(scene);
        }

        return scenes;
    }

    public SceneMotion? Motion()
    {
        if (Seconds == 0)
        {
            return null;
        }

        var motion = new SceneMotion(Seconds, Stay: 0.6f * Seconds) { Key = FormattableString.Invariant($"{Seconds} s") };
        foreach (var alike in Objects.GroupBy(each => each.Key.IsMirrored ? each.Value.Move.Mirrored() : each.Value.Move))
        {
            // The meshes stand where they are moved to, and start from the way back.
            Func<float, Matrix4x4> place = progress => Matrix4x4.CreateTranslation(alike.Key * (progress - 1));
            alike.ToList().ForEach(each => motion.Places[each.Key] = place);
        }

        return motion;
    }

    private void Apply(TableRow line, BodyTables body)
    {
        Turn = line.Number("turn", Turn);
        Seconds = line.IfPresent("seconds") is null ? Seconds : line.Number("seconds");
        if (Seconds is < 0 or > 60)
        {
            throw line.Error("\"seconds\" must lie between 0 and 60");
        }

        foreach (string id in line.Required("IDs").Split('|'))
        {
            SceneRow head = body.Scene.Find(id) ?? throw line.Error($"scene.tsv has no object {id}");
            foreach (SceneRow row in head.Subtree().Where(row => row.HasShape))
            {
                Objects[row] = Objects.GetValueOrDefault(row, Treatment.None).With(line, body);
            }
        }
    }
}
