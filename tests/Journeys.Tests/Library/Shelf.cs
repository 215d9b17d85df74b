namespace Journeys.Tests.Library;

/// <summary>What the journeys about the library do with it.</summary>
internal static class Shelf
{
    public static ShareableContentManager Items => ShareableContentManager.instance;

    public static string[] Files =>
        [.. Directory.GetFiles(ShareableContent.GetFilePath()).Select(Path.GetFileName).OfType<string>().Order()];

    public static List<AssetContainerContentElement> Cells =>
        [.. World.FindAll<AssetContainerContentElement>().Where(cell =>
            cell.IsRunning && cell.content is ShareableContainerContent)];

    public static AssetContainerContentElement Cell(string name) =>
        Assert.Single(Cells, cell => ((ShareableContainerContent)cell.content).content!.m_contentName == name);

    /// <summary>Presses the button of the popup in front that has the text of this key.</summary>
    public static void Answer(this User user, string textID) => user.Click(Assert.Single(
        OrvalisPopupManager.instance.FrontWindow!.bottomBarButtons,
        button => button.Owner.GetAllInChildren<Text>().Exists(text => text.Value == LocalizationManager.Text(textID))).Owner);

    /// <summary>The first time in a run, an account is offered before that.</summary>
    public static void PressSave(this User user)
    {
        user.Press("Save View");
        if (OrvalisPopupManager.instance.IsOpen(PopupID.PromptUserAccount))
        {
            user.Answer("user_accounts_save_locally");
            user.Settle();
        }
    }

    /// <summary>In the popup that asks for a name.</summary>
    public static void NameAndSave(this User user, string name)
    {
        user.Type(name);
        user.Answer("save");
        user.WaitForSaving();
    }

    public static void WaitForSaving(this User user)
    {
        user.Seconds(1.1f);
        user.Until(() => !Items.IsTakingScreenshot);
        user.Settle();
    }

    public static void OpenShelf(this User user, string node)
    {
        MainMenuScreen.instance.MenuSelectionFromNodeName(node);
        MainMenuScreen.instance.AnimateIn();
        user.Settle();
        user.Settle();
    }

    public static void OpenItem(this User user, string node, string name)
    {
        user.OpenShelf(node);
        user.Click(Cell(name).image.Owner);
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Settle();
    }
}
