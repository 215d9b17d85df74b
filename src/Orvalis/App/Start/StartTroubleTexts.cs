/*
 * Holds the wording of the trouble screen in seven languages, one record for each: four titles,
 * three pieces of advice and the label of the quit button. In picks the record by language code,
 * then Title and Advice choose from it by StartProblem. StartTrouble shows the subject right under
 * the advice, which is why the advice speaks of what follows or ends in a colon. The parameters
 * are all strings passed by position, so two of them swapped would still compile and show the
 * wrong text.
 */
namespace Orvalis.App;

/// <summary>The only texts that stand in code: they are needed exactly when the text table cannot be read.</summary>
internal sealed record StartTroubleTexts(
    string NoPack, string Unreadable, string NoMemory, string Stalled, string Repair, string Free, string Waiting, string Quit)
{
    /// <summary>
    /// The code must match exactly: "zh-Hans" finds the Chinese texts, while "zh" or "de-AT" falls
    /// through to English, as "en" itself does. No lookup can therefore fail. A further language
    /// needs all eight strings in the order of the parameters.
    /// </summary>
    public static StartTroubleTexts In(string language) => language switch
    {
        "de" => new(
            "Das Inhaltspaket fehlt",
            "Ein Teil der Inhalte ist nicht lesbar",
            "Der Arbeitsspeicher reicht nicht aus",
            "Der Start dauert länger als erwartet",
            "Installieren Sie Orvalis erneut oder stellen Sie Folgendes wieder her. Danach geht es von selbst weiter.",
            "Orvalis braucht etwa 1 GB. Schließen Sie andere Programme und starten Sie Orvalis neu. Nicht gelesen wurde:",
            "Sie können weiter warten oder Orvalis beenden. Gewartet wird auf:",
            "Beenden"),
        "es" => new(
            "Falta el paquete de contenido",
            "No se puede leer parte del contenido",
            "No hay memoria suficiente",
            "El inicio tarda más de lo previsto",
            "Vuelva a instalar Orvalis o restaure lo siguiente. Después continuará por sí solo.",
            "Orvalis necesita alrededor de 1 GB. Cierre otros programas y vuelva a iniciar Orvalis. No se ha podido leer:",
            "Puede seguir esperando o salir. Orvalis está esperando a:",
            "Salir"),
        "fr" => new(
            "Le pack de contenu est introuvable",
            "Une partie du contenu est illisible",
            "La mémoire est insuffisante",
            "Le démarrage est plus long que prévu",
            "Réinstallez Orvalis ou restaurez l’élément ci-dessous. Le démarrage reprendra de lui-même.",
            "Orvalis a besoin d’environ 1 Go. Fermez d’autres programmes, puis relancez Orvalis. Élément non lu :",
            "Vous pouvez patienter ou quitter. Orvalis attend :",
            "Quitter"),
        "it" => new(
            "Manca il pacchetto dei contenuti",
            "Una parte dei contenuti non è leggibile",
            "La memoria non è sufficiente",
            "L’avvio richiede più tempo del previsto",
            "Reinstalla Orvalis o ripristina quanto segue. L’avvio proseguirà da solo.",
            "Orvalis richiede circa 1 GB. Chiudi altri programmi e riavvia Orvalis. Non è stato letto:",
            "Puoi continuare ad attendere o uscire. Orvalis è in attesa di:",
            "Esci"),
        "ja" => new(
            "コンテンツパックが見つかりません",
            "コンテンツの一部を読み込めません",
            "メモリが不足しています",
            "起動に時間がかかっています",
            "Orvalis を再インストールするか、次の項目を復元してください。復元されると自動的に続行します。",
            "Orvalis には約 1 GB のメモリが必要です。ほかのプログラムを終了してから、もう一度起動してください。読み込めなかった項目：",
            "このまま待つか、終了してください。待機中の項目：",
            "終了"),
        "zh-Hans" => new(
            "找不到内容包",
            "部分内容无法读取",
            "内存不足",
            "启动时间比预期长",
            "请重新安装 Orvalis，或恢复以下项目。恢复后将自动继续。",
            "Orvalis 需要约 1 GB 内存。请关闭其他程序，然后重新启动 Orvalis。未能读取：",
            "您可以继续等待或退出。正在等待：",
            "退出"),
        _ => new(
            "The content pack is missing",
            "Part of the content cannot be read",
            "There is not enough memory",
            "Starting is taking longer than it should",
            "Install Orvalis again, or restore what is named below. It will then go on by itself.",
            "Orvalis needs about 1 GB. Close other programs and start it again. What could not be read:",
            "You can keep waiting, or quit. Orvalis is waiting for:",
            "Quit"),
    };

    /// <summary>
    /// Stalled is the fallback here but Repair is the one in Advice, so a new StartProblem needs an
    /// arm in both, or its title and advice would not belong together.
    /// </summary>
    public string Title(StartProblem problem) => problem switch
    {
        StartProblem.NoPack => NoPack,
        StartProblem.Unreadable => Unreadable,
        StartProblem.NoMemory => NoMemory,
        _ => Stalled,
    };

    /// <summary>
    /// NoPack and Unreadable share the repair advice. Its promise that the start goes on by itself
    /// rests on the callers: Startup keeps looking for the pack, and SystemLoader reads a damaged
    /// file again once it is replaced.
    /// </summary>
    public string Advice(StartProblem problem) => problem switch
    {
        StartProblem.NoMemory => Free,
        StartProblem.Stalled => Waiting,
        _ => Repair,
    };
}
