using Orvalis.Accounts;

namespace Orvalis.App;

/// <summary>Joins the introduction, resuming, prompts and usage reports to the main scene.</summary>
[Placeholder]
public static class SessionSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<SaveStateManager>();
        managers.Add<EmailAndScreenshotFunctions>();
    }
}
