namespace Orvalis.InfoPanel;

/// <summary>Prepares a landmark's text: its labels in bold, its break markers as line breaks.</summary>
internal static class LandmarkTextFormat
{
    private static readonly Dictionary<string, string[]> Labels = new()
    {
        ["en"] = ["Attachment:", "Articulation:", "Passage:"],
        ["de"] = ["Ursprung:", "Ansatz:", "Gelenkverbindung mit:", "Durchtritt von:"],
        ["es"] = ["Inserción:", "Articulación:", "Estructuras que lo atraviesan:"],
        ["fr"] = ["Site de fixation pour :", "Articulation :", "Passage :"],
        ["it"] = ["Punto di attacco:", "Articolazione:", "Passaggio:"],
    };

    public static string Apply(string? text, string language)
    {
        string marked = Labels.GetValueOrDefault(language, [])
            .Aggregate(text ?? "", (soFar, label) => soFar.Replace(label, $"<b>{label}</b>"));
        return BreakMarks.ToLines(marked);
    }
}
