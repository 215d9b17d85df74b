using System.Text.RegularExpressions;

namespace Orvalis.InfoPanel;

/// <summary>Prepares running text for the info box: labels in bold, lines broken as the language wants, height to fit.</summary>
public static class InfoBoxTextFormattingUtility
{
    /// <summary>What a text's rectangle is higher than its lines.</summary>
    private const float SpareHeight = 20;

    private static readonly Dictionary<string, Regex> Labels = new()
    {
        ["en"] = Anywhere(
            "Origin:", "Branches:", "Distribution:", "Insertion:", "Innervation:", "Action:", "Blood supply:", "Attachment:",
            "Articulation:", "Passage:", "Location:", "Brodmann area:", "Brodmann areas:", "Function:"),
        ["de"] = Anywhere(
            "Ursprung:", "Äste:", "Verlauf:", "Versorgungsgebiet:", "Ansatz:", "Innervation:", "Funktion:", "Blutversorgung:",
            "Gelenkverbindung mit:", "Durchtritt von:", "Ort:", "Brodmann-Areal:", "Brodmann-Areale:"),
        ["es"] = Anywhere(
            "Origen:", "Ramas:", "Distribución:", "Inserción:", "Inervación:", "Acción:", "Irrigación:", "Articulación:",
            "Estructuras que lo atraviesan:", "Ubicación:", "Área de Brodmann:", "Áreas de Brodmann:", "Función:"),
        ["fr"] = Anywhere(
            "Origine :", "Branches :", "Distribution :", "Insertion :", "Innervation :", "Action :", "Alimentation sanguine :",
            "Site de fixation pour :", "Articulation :", "Passage :", "Emplacement :", "Aire de Brodmann :",
            "Aires de Brodmann :", "Fonction :"),
        ["it"] = Anywhere(
            "Origine:", "Rami:", "Distribuzione:", "Inserzione:", "Innervazione:", "Azione:", "Apporto ematico:",
            "Punto di attacco:", "Articolazione:", "Passaggio:", "Ubicazione:", "Area di Brodmann:", "Aree di Brodmann:",
            "Funzione:"),
        [Languages.Japanese] = AtLineStart(
            "起始：", "枝：", "分布：", "停止：", "神経支配：", "作用：", "血液供給：", "付着：", "関節：", "通過するもの：",
            "通過する構造：", "位置：", "機能："),
        [Languages.Chinese] = AtLineStart(
            "起点：", "起始：", "分支：", "分布：", "止点：", "神经支配：", "作用：", "血液供应：", "血供：", "附着：", "关节连接：",
            "通过结构：", "位置：", "功能："),
    };

    /// <summary>Shows the text and gives its rectangle the height for it, at the width that it has.</summary>
    public static void UpdateBoxText(string boxText, Text textComponent)
    {
        // Larger type has a wider box.
        textComponent.Rect.Width = DefinitionsAndDiseasesTemplate.TextWidth;
        int ownSize = textComponent.Owner.Require<UITextCS>().DefaultFontSize;
        textComponent.FontSize = UniversalAppMaster.GetAppSettingScaledFontSize(ownSize);
        textComponent.Value = FormatTextForBox(boxText, textComponent.Settings with { Height = float.PositiveInfinity });

        // Large type gives way before a long word is broken.
        if (textComponent.FontSize > ownSize)
        {
            textComponent.FitFontSize(textComponent.FontSize, ownSize, textComponent.Rect.Width, float.PositiveInfinity);
        }

        textComponent.Rect.AnchoredPosition = Vector2.Zero;
        textComponent.Rect.Height = MathF.Ceiling(textComponent.PreferredHeight + SpareHeight);
    }

    public static string FormatTextForBox(string unformattedText, TextSettings genSettings)
    {
        // The marks go first: left in, they would count as letters where lines are broken anew.
        string text = unformattedText.Replace("[br]", "\n").Replace(@"\n", "\n");
        text = Labels.GetValueOrDefault(LocalizationManager.Language)?.Replace(text, "<b>$0</b>") ?? text;
        return text == "" ? text : LocalizationManager.instance?.ModifyLanguageEndings(text, genSettings) ?? text;
    }

    private static Regex Anywhere(params string[] labels) => new(AnyOf(labels));

    /// <summary>Without capitals and spaces, only its place tells a label from the end of a longer word.</summary>
    private static Regex AtLineStart(params string[] labels) => new($"^({AnyOf(labels)})", RegexOptions.Multiline);

    private static string AnyOf(string[] labels) => string.Join('|', labels.Select(Regex.Escape));
}
