using Stage;
using Stage.Storage;

namespace Orvalis.ContentKit.Checking;

/// <summary>
/// Reads a finished pack with the application's own loaders, from the data root along every link, and names all that is wrong.
/// It knows nothing of the sources, so it also judges a pack that was put together by hand.
/// </summary>
public static class PackChecker
{
    /// <summary>Uses the world, and leaves it empty.</summary>
    /// <param name="noteQuestion">Is told what it takes to answer each question of the quizzes.</param>
    public static IReadOnlyList<Problem> Check(string packFolder, Action<QuestionSight>? noteQuestion = null)
    {
        World.Clear();
        Resources.AddRoot(packFolder);
        try
        {
            var findings = new Findings();
            if (findings.Present(ContentPaths.AppDataRoot, AppDataRootJSON.Load) is { } root)
            {
                Check(root.fields, findings, noteQuestion);
            }

            return [.. findings.Problems];
        }
        finally
        {
            World.Clear();
        }
    }

    private static void Check(AppDataRootJSONFields root, Findings findings, Action<QuestionSight>? noteQuestion)
    {
        findings.Texts(ContentPaths.AppDataRoot, root.appTitle, root.appCopyright);
        findings.Icons(ContentPaths.AppDataRoot, LookFiles.ApplicationIcon);
        findings.Present(RadiusBlastTables.RingsPath, path => Resources.LoadText(path));
        findings.Present(RadiusBlastTables.ListsPath, path => Resources.LoadText(path));
        findings.Present(RadiusBlastTables.PartnersPath, path => Resources.LoadText(path));
        findings.Present(RadiusBlastTables.CoatsPath, path => Resources.LoadText(path));
        findings.Present(PlainTables.ExpansionPairs, path => Resources.LoadText(path));

        var scenes = new SceneCheck(findings);
        string settings = ContentPaths.SceneSettings(root.defaultSceneSettings?.getLinkEntryID());
        string? bodyScene = findings.Linked(ContentPaths.AppDataRoot, settings, SceneSettingsJSON.Load)?.fields.scene;
        var structures = new StructureCheck(findings);
        var views = new ViewCheck(findings, scenes, structures.EntryIds);
        views.Check();
        views.CheckQuizzes().ForEach(question => noteQuestion?.Invoke(question));
        var body = bodyScene is null ? null : scenes.Objects(bodyScene, settings);
        HashSet<string> content = [.. views.EntryIds, .. MovieCheck.Check(findings, structures.EntryIds)];
        structures.Check(body, views, content);
        PinCheck.Check(findings, body);
        new ScreenCheck(findings, content).Check(root);
    }
}
