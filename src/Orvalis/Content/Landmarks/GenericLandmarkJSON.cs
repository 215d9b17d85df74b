namespace Orvalis.Content;

/// <summary>A marked point or region on a structure, with its name and its colour in the landmark map.</summary>
public sealed class GenericLandmarkJSON : ContentRecord<GenericLandmarkJSON, GenericLandmarkJSONFields>
{
    public Color GetColor() => Color.FromBytes(fields.red, fields.green, fields.blue);

    /// <summary>The number after the last "_" of the ID; -1, with a log line, when there is none.</summary>
    public int GetID()
    {
        string id = fields.id ?? "";
        if (Numbers.TryParse(id[(id.LastIndexOf('_') + 1)..], out int number))
        {
            return number;
        }

        Log.Error($"The landmark ID does not end in a number: {id}");
        return -1;
    }

    public string? GetIDString() => fields.id;

    protected override string Prepare(string json) => json.Replace("landmarkview_", "");
}
