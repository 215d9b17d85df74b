namespace Orvalis.Accounts;

/// <summary>Keeps the names of the samples in the interface's language, also of those that a sync has brought.</summary>
public sealed class SampleTranslator : Component
{
    private static ShareableContentManager Library => ShareableContentManager.instance;

    protected override void OnFirstFrame() => StartRoutine(Follow());

    private static IEnumerator Follow()
    {
        yield return Wait.Until(() => LocalizationManager.instance.uiReady && Library.IsLoaded);
        Translate();
        LocalizationManager.instance.languageChangeEvent += Translate;
        ShareableContentDatabaseManager.Instance.syncFinishedEvent += _ => Translate();
    }

    private static void Translate()
    {
        if (LibrarySamples.Translate(Library.GetAllContent()))
        {
            Library.Sort();
        }
    }
}
