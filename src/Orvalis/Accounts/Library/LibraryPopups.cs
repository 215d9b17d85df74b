using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>The popups for saving, replacing, renaming and deleting what is in the library.</summary>
public static class LibraryPopups
{
    private const int LongestName = 40;

    /// <summary>No reader of a library has to take a longer one, whoever pastes what into the field.</summary>
    private const int LongestNewName = 200;

    private const int NoticeFontSize = 26;

    private static ShareableContentManager Library => ShareableContentManager.instance;

    /// <summary>Opens the popup that suits where the view on the screen came from.</summary>
    public static void OpenSavePopupForCurrentView(this OrvalisPopupManager popups)
    {
        Action open = ViewManager.instance.m_currentViewRoot?.GetStringValue(ShareableContent.SHAREABLE_CONTENT_TYPE) switch
        {
            ShareableContent.SHAREABLE_CONTENT_TOUR => popups.OpenCheckReplaceFavoriteInTourPopupWindow,
            ShareableContent.SHAREABLE_CONTENT_VIEW => popups.OpenCheckReplaceFavoritePopupWindow,
            ShareableContent.SHAREABLE_CONTENT_SHAREDTOUR => popups.OpenCheckSaveFromShareLinkTourPopupWindow,
            _ => popups.OpenCreateFavoritePopupWindow,
        };
        open();
    }

    public static void OpenCreateFavoritePopupWindow(this OrvalisPopupManager popups) =>
        popups.AskForName(PopupID.CreateFavorite, "save_view", name =>
            WithCurrent((_, stop) => Library.SaveAsNewView(stop, name)));

    public static void OpenCreateTourFromShareLinkPopupWindow(this OrvalisPopupManager popups) =>
        popups.AskForName(PopupID.CreateTourFromShareLink, "save_tour", name => WithCurrent((tour, _) =>
        {
            name = name == "" ? Library.GetNextAvailableName(LocalizationManager.Text("new_tour")) : name;
            Library.SaveNewContent(new ShareableContent(tour, ShareableContent.SHAREABLE_CONTENT_TOUR, name));
        }));

    public static void OpenCheckReplaceFavoritePopupWindow(this OrvalisPopupManager popups) =>
        popups.Offer(PopupID.CheckReplaceFavorite, "save_view_message_options",
            new("replace_view", popups.OpenCheckReplaceFavoriteConfirmationPopupWindow),
            new("save_new", popups.OpenCreateFavoritePopupWindow));

    public static void OpenCheckReplaceFavoriteInTourPopupWindow(this OrvalisPopupManager popups) =>
        popups.Offer(PopupID.CheckReplaceFavoriteInTour, "save_view_in_tour_message_options",
            new("replace_view", popups.OpenCheckReplaceFavoriteInTourConfirmationPopupWindow),
            new("save_new", popups.OpenCreateFavoritePopupWindow));

    public static void OpenCheckSaveFromShareLinkTourPopupWindow(this OrvalisPopupManager popups) =>
        popups.Offer(PopupID.CheckSaveFromShareLinkTour, "save_shared_tour_message_options",
            new("save_view", popups.OpenCreateFavoritePopupWindow),
            new("save_tour", popups.OpenCreateTourFromShareLinkPopupWindow));

    public static void OpenCheckReplaceFavoriteConfirmationPopupWindow(this OrvalisPopupManager popups) =>
        popups.ConfirmReplacing(PopupID.CheckReplaceFavoriteConfirmation, "replace_view", "replace_view_message");

    public static void OpenCheckReplaceFavoriteInTourConfirmationPopupWindow(this OrvalisPopupManager popups) =>
        popups.ConfirmReplacing(
            PopupID.CheckReplaceFavoriteInTourConfirmation, "replace_view_in_tour", "replace_view_in_tour_message");

    public static void OpenCreateTourPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.CreateTour, "createtour", window =>
        {
            window.LeaveWithView();
            window.AddTextElement("enter_tour_name");
            PopupInputField field = window.AddNameField();
            string Name() => field.Text.Trim() is { Length: > 0 } name ? name : LocalizationManager.Text("new_tour");
            return [PopupAnswer.Cancel, new("save", () => MainMenuScreen.instance.SetNewTourName(Name()))];
        });

    /// <param name="index">
    /// The item's place in the list. It is looked up now: the list may change while the popup is open.
    /// </param>
    /// <param name="titleText">The caller's label of the item. The callback is what refreshes it.</param>
    public static void OpenRenameFavoritePopupWindow(
        this OrvalisPopupManager popups, string index, Text? titleText, string? startingName, Action? callback)
    {
        if (Library.GetShareableContentByIndex(index) is { } item)
        {
            popups.OpenRenameFavoritePopupWindow(item, startingName, callback);
        }
    }

    public static void OpenRenameFavoritePopupWindow(
        this OrvalisPopupManager popups, ShareableContent item, string? startingName, Action? callback) =>
        popups.Open(PopupID.RenameFavorite, "renamefavorite", window =>
        {
            PopupInputField field = window.activeInputField = window.AddInputFieldElement("typefavorite");

            // Save takes longer names, and whoever mends a letter in one must not lose its end.
            field.CharacterLimit = Math.Max(LongestName, item.m_contentName.Length);
            field.SetText(startingName);
            return [PopupAnswer.Cancel, new("save", () =>
            {
                // Who leaves it empty keeps the old one.
                if (field.Text.Trim().Length > 0)
                {
                    Library.ModifyContentName(item, field.Text);
                }

                callback?.Invoke();
            })];
        });

    /// <param name="index">
    /// The item's place in the list. It is looked up now: the list may change while the popup is open.
    /// </param>
    public static void OpenDeleteLibraryContentPopupWindow(this OrvalisPopupManager popups, string index, Action? callback)
    {
        if (Library.GetShareableContentByIndex(index) is { } item)
        {
            popups.OpenDeleteLibraryContentPopupWindow(item, callback);
        }
    }

    public static void OpenDeleteLibraryContentPopupWindow(this OrvalisPopupManager popups, ShareableContent item,
        Action? callback) =>
        popups.Open(PopupID.DeleteLibraryContent, "delete", window =>
        {
            window.SetBackground(OrvalisPopupManager.VeilColorID);
            string question = LocalizationManager.Text("deletefavorite");
            PopupText text = window.AddTextElement();
            text.textCS.RichText = false;
            text.SetText(LocalizationManager.Language == "ja"
                ? item.m_contentName + question
                : $"{question} {item.m_contentName}{LocalizationManager.Text("questionmark")}");
            return [new("no"), new("yes", () =>
            {
                Library.DeleteElement(item);
                callback?.Invoke();
                window.Close(force: true);
            })];
        });

    public static void OpenCreateTourErrorPopupWindow(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.CreateTourError, "createtour", "create_tour_error", PopupAnswer.Ok)
            ?.SetBackground(OrvalisPopupManager.VeilColorID);

    public static void OpenOldFavoriteWarningPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.OldFavoriteWarning, "saved_view", window =>
        {
            window.AddTextElement("popup_muscles_ios_old_favorites", NoticeFontSize);
            return [PopupAnswer.Ok with { IsColoured = false }];
        });

    public static void OpenMyLibraryFilterInstructions(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.MyLibraryFilterInstructions, "", window =>
        {
            window.SetBackground(OrvalisPopupManager.VeilColorID);
            window.middleAreaLayout.Padding = window.displayBoxVerticalLayout.Padding = default;
            window.middleAreaLayout.Spacing = window.displayBoxVerticalLayout.Spacing = 0;
            OrvalisFilterInstructionsDisplayButton picture = window.CreateOrvalisFilterInstructionsDisplay(interactable: false);
            picture.SetFavoritesInstructionsArea();
            window.AddDisplayButtonRow(showLine: false, [picture]);
            window.AddTextElement("library_filter_instructions", NoticeFontSize, Alignment.MiddleLeft)
                .layoutGroup.Padding = new Edges(Space.Wide);
            return [PopupAnswer.Ok];
        });

    private static void AskForName(this OrvalisPopupManager popups, PopupID id, string titleID, Action<string> save) =>
        popups.Open(id, titleID, window =>
        {
            window.LeaveWithView();
            PopupInputField field = window.AddNameField();
            return CancelOrSave(() => save(field.Text.Trim()));
        });

    private static PopupInputField AddNameField(this PopupWindow window)
    {
        window.activeInputField = window.AddInputFieldElement();
        window.activeInputField.CharacterLimit = LongestNewName;
        return window.activeInputField;
    }

    private static void ConfirmReplacing(this OrvalisPopupManager popups, PopupID id, string titleID, string textID) =>
        WithCurrent((root, _) =>
        {
            // It may have got another name since it was opened, or other changes.
            ShareableContent? item = Library.FindOpened(root);
            popups.Open(id, item is null ? "save_view" : titleID, window =>
            {
                window.LeaveWithView();
                window.AddTextElement(item is null ? "saved_view_has_changed"
                    : item.IsTour && root.ChangedSubviews().Count() > 1 ? "replace_views_in_tour_message" : textID);
                PopupText name = window.AddTextElement();
                name.textCS.RichText = false;
                name.SetText(item?.m_contentName ?? Library.GetNameBeside(root));
                return CancelOrSave(() =>
                {
                    WithCurrent((root, _) => Library.SaveOpened(root));

                    // The next start has to know what the view now stands for.
                    ViewNavigationController.UpdateViewNavigatorData();
                });
            });
        });

    private static void Offer(this OrvalisPopupManager popups, PopupID id, string textID, PopupAnswer upper, PopupAnswer chief) =>
        popups.Ask(id, "save_view", textID,
            upper with { IsUpper = true, Then = AfterAnswer.HandOver }, PopupAnswer.Cancel,
                chief with { Then = AfterAnswer.HandOver })?.LeaveWithView();

    // At once: while the popup slides out, a link may bring another view, or the program may end.
    private static PopupAnswer[] CancelOrSave(Action save) => [PopupAnswer.Cancel, new("save", save)];

    /// <summary>
    /// Hands over the root of the view as it is on the screen now, and its stop, which is itself unless it is a tour.
    /// </summary>
    private static void WithCurrent(Action<QuickviewJSON, QuickviewJSON> use)
    {
        ViewNavigationController.UpdateViewNavigatorData();
        ViewNavigationController? series = ViewNavigationController.instance;
        if (series?.GetCurrentViewSeriesQuickview() is { } root)
        {
            use(root, series.GetCurrentViewSeriesTourStopOrQuickview() ?? root);
        }
    }
}
