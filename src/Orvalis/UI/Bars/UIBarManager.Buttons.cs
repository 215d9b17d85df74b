using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.UI;

// What a press on each button does.
public sealed partial class UIBarManager
{
    private static bool IsSearchOpen => AnatomySearchScreen.instance?.IsOpen() == true;

    public void FavoriteButton()
    {
        CloseSearch();
        BarActions.SaveView();
    }

    /// <summary>While it is on, a tap on a structure hides it.</summary>
    public void DissectButton()
    {
        CloseSearch();
        bool isOn = !Main_ZQ.instance.MultiHideMode;
        BarActions.Report("Dissect", isOn);
        SetTapModes(dissects: isOn, selectsSeveral: false);
    }

    public void MultiSelectButton()
    {
        CloseSearch();
        bool isOn = !SelectionFunctions.instance.ForceMultiSelect;
        BarActions.Report("Multi Select", isOn);
        SetTapModes(dissects: false, selectsSeveral: isOn);
    }

    public void IndexButton()
    {
        BarActions.Report(IsSearchOpen ? "Close Index" : "Index");
        search();
    }

    /// <summary>Opens the window that finds structures, or closes it.</summary>
    public void search()
    {
        if (IsSearchOpen)
        {
            CloseSearch();
        }
        else
        {
            AnatomySearchScreen.instance?.Open();
        }

        guiMenu.instance.UpdateButtonAvailability();
    }

    public void EmailButton()
    {
        CloseSearch();
        BarActions.Email(offersLink: false);
    }

    public void SaveToPhotosButton()
    {
        if (UniversalAppMaster.isChromebook)
        {
            BarActions.OfferLink();
        }
        else
        {
            OrvalisPopupManager.instance.OpenShareOptionsPopupWindow();
        }
    }

    public void UI_MenuButton()
    {
        BarActions.Report("Menu");
        if (IsPlacingPlane)
        {
            BarActions.ToggleDrawing();
        }

        MainMenuScreen.instance.MenuButton(skipWait: true);
    }

    public void UI_DrawButton() => BarActions.Draw();

    public void UI_NotepadButton() => BarActions.AddNote(UpdateNotepadButton);

    /// <summary>Only the phone's bar has something to put back when a warning about drawings is cancelled.</summary>
    public void ShouldSavePromptResponseCancel() { }

    /// <summary>The bar has no developer tools.</summary>
    [Promised]
    public void UI_DevToolsOnButtonPress() { }

    /// <summary>Leaves every special mode, before a link opens its view.</summary>
    public void EnterSpotlight()
    {
        SetTapModes(dissects: false, selectsSeveral: false);
        if (IsSearchOpen)
        {
            search();
            searchToggle.ShowState(isOn: false);
        }

        if (fullScreenMode)
        {
            ShowMenusByButton();
        }

        guiMenu.instance.UpdateButtonAvailability();
    }

    private static void CloseSearch()
    {
        if (IsSearchOpen)
        {
            AnatomySearchScreen.instance?.Close();
        }
    }

    private void ListenToButtons()
    {
        favoritesToggle.OnClick(FavoriteButton);
        dissectToggle.OnClick(DissectButton);
        multiSelectToggle.OnClick(MultiSelectButton);
        searchToggle.OnClick(IndexButton);
        shareToggle.OnClick(EmailButton);
        saveToPhotosButton.Require<AnimatedButton>().OnClick(SaveToPhotosButton);
        drawToggle.OnClick(UI_DrawButton);
        notepadToggle.OnClick(UI_NotepadButton);
    }

    // The switches are set from the modes, so the two cannot disagree whoever calls a handler.
    private void SetTapModes(bool dissects, bool selectsSeveral)
    {
        Main_ZQ.instance.MultiHideMode = dissects;
        SelectionFunctions.instance.ForceMultiSelect = selectsSeveral;
        dissectToggle.ShowState(dissects);
        multiSelectToggle.ShowState(selectsSeveral);
    }
}
