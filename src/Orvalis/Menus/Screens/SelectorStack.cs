/*
 * Keeps the menu's visible levels in step with the chosen path through the tree of MenuNodes.
 * BuildMenuFromNode walks down from a node and appends one selector, with its widgets, for each
 * step. Later changes come through StartRebuildMenuFromSelection, from a pressed element or from
 * MainMenuScreen: its routine locks levels, releases those below the given selector, waits until
 * they are free, builds anew and unlocks. Selectors are pooled by type and reused, so
 * selectorStack holds what is shown, while menuSelectors also holds the spares.
 */
using System.Text.Json.Nodes;

namespace Orvalis.Menus;

/// <summary>The levels of the main menu, one selector for each step of the chosen path, and their widgets.</summary>
public sealed class SelectorStack : Component
{
    private const int DividerHeight = 30;

    /// <summary>
    /// Selectors by container type, shown and spare alike. One whose owner is inactive counts as
    /// spare.
    /// </summary>
    private readonly Dictionary<string, List<ContentSelector>> menuSelectors = [];
    private readonly List<ContentSelector> selectorStack = [];

    /// <summary>From the root's level down.</summary>
    public IReadOnlyList<ContentSelector> Shown => selectorStack;

    public bool IsRebuilding { get; private set; }

    /// <summary>Adds the level of a node and those of its chosen descendants. A level that cannot be made is the end.</summary>
    public void BuildMenuFromNode(MenuNode? node, ContentSelector? parentSelector)
    {
        if (node is null)
        {
            // Only logged: the loop below then does nothing and the levels stay as they are.
            Log.Error("Selecting null MenuNode");
        }

        while (node is not null && CreateMainMenuSelector(node) is { } selector)
        {
            CreateMenuWidgetsForNode(node, parentSelector, selector);
            // User content ends the path, and so does a child that is a block, which gets no level
            // of its own here.
            bool descends = node.containerType != MenuTypes.AllUserContent
                && !MenuTypes.IsBlock(node.CurrentChild?.containerType);
            (node, parentSelector) = (descends ? node.CurrentChild : null, selector);
        }
    }

    /// <summary>Replaces the levels below a selector, or all of them. A request during a rebuild is dropped.</summary>
    public void StartRebuildMenuFromSelection(MenuNode node, ContentSelector? selector)
    {
        if (!IsRebuilding)
        {
            // The menu may be closed and switched off before this is through.
            UniversalAppMaster.instance.StartRoutine(RebuildMenuFromNode(node, selector));
        }
    }

    /// <summary>
    /// The selector itself is left out. With null, or one that isn't in the stack, all levels are
    /// meant.
    /// </summary>
    public void SetSelectorsInteractableAbove(bool isInteractable, ContentSelector? selector) =>
        Above(selector).ForEach(level => level.SetInteractable(isInteractable));

    public void SetSelectorsEnableStateAbove(bool isEnabled, ContentSelector? selector) =>
        Above(selector).ForEach(level => level.ChildrenEnabled = isEnabled);

    /// <summary>Levels that are out of sight are left until the menu opens.</summary>
    public void UpdateDisplay(bool animate, bool fromRotation) =>
        InSight().ForEach(level => level.UpdateDisplay(animate, fromRotation));

    public void Refresh()
    {
        InSight().ForEach(level => level.Refresh());
        // Comes after the refresh, so that the layout is worked out from the new content.
        UpdateDisplay(animate: false, fromRotation: true);
    }

    /// <summary>
    /// A press hands over a node and the selector under which its levels are to be rebuilt.
    /// </summary>
    protected override void OnAttached() => SelectorElement.OnButtonPress += StartRebuildMenuFromSelection;

    /// <summary>
    /// Has the form of a node's instructionsArea fields, because the same widget reads both.
    /// </summary>
    private static JsonObject MovieInstructions() => new()
    {
        ["id"] = "Recycle_Animations_Instructions_Area",
        ["backgroundColorId"] = "button_active",
        ["contentTextColorId"] = "settings_bottom_button_text",
        ["description"] = "animations_included_instructions",
        ["isHideable"] = true,
    };

    /// <summary>
    /// For levels A, B, C, Above(C) gives A and B, and Above(null) gives all three. The result is a
    /// list of its own, so the stack may change while it is gone through.
    /// </summary>
    private List<ContentSelector> Above(ContentSelector? selector) => [.. selectorStack.TakeWhile(level => level != selector)];

    private List<ContentSelector> InSight() => selectorStack.FindAll(level => level.Owner.IsActiveInHierarchy);

    private IEnumerator RebuildMenuFromNode(MenuNode node, ContentSelector? selector)
    {
        IsRebuilding = true;
        try
        {
            // Locks all levels but the last. With an empty stack there is nothing to lock.
            SetSelectorsInteractableAbove(false, selectorStack.LastOrDefault());
            yield return ReleaseUnusedSelectorsFromParent(selector);
            BuildMenuFromNode(node, selector);
            UpdateDisplay(animate: false, fromRotation: false);
            // Comes last, when the new levels stand and have been laid out.
            MainMenuManager.Instance.UpdateMenuState();
        }
        finally
        {
            // In finally, so that a build that throws doesn't leave the levels locked and
            // IsRebuilding true, which would drop all later requests. Null takes in the newly
            // built levels too.
            SetSelectorsInteractableAbove(true, null);
            IsRebuilding = false;
        }
    }

    private IEnumerator ReleaseUnusedSelectorsFromParent(ContentSelector? selector)
    {
        // For levels A, B, C and selector A the range starts at 1 and releases B and C. Null or an
        // unknown selector has index -1, so the range starts at 0 and everything goes.
        List<ContentSelector> released = selectorStack[(selectorStack.IndexOf(selector!) + 1)..];
        // They leave the stack before their release begins, so display updates in the meantime
        // pass them over.
        selectorStack.RemoveAll(released.Contains);
        released.ForEach(level => UniversalAppMaster.instance.StartRoutine(level.Release()));
        // The releases run side by side, and the wait lasts as long as the slowest. Building
        // earlier could find no spare and make needless new selectors.
        yield return Wait.Until(() => released.TrueForAll(level => level.IsAvailable));

        // Widgets leave in the same time, but may be told of it after this routine.
        yield return null;
    }

    private ContentSelector? CreateMainMenuSelector(MenuNode node)
    {
        string type = node.containerType ?? "";
        // Tours and notes borrow the template of the favorites, but their pools stay apart because
        // those go by the real type.
        string template = type is MenuTypes.Tours or MenuTypes.Notes ? MenuTypes.Favorites : type;
        menuSelectors.TryAdd(type, []);
        List<ContentSelector> pool = menuSelectors[type];
        ContentSelector? selector = pool.Find(spare => !spare.Owner.IsActive)
            ?? MenuTemplates.Make<ContentSelector>(MenuTemplates.Selectors + template, Owner);
        if (selector is null)
        {
            Log.Error("Failed to create selector of type " + type);
            return null;
        }

        // Only a selector just made is missing from the pool. A reused one must not be entered
        // twice.
        if (!pool.Contains(selector))
        {
            pool.Add(selector);
        }

        // A reused selector still has its old place among the siblings. It must be last before the
        // widgets are added, since they are placed by its index.
        selector.Owner.MoveToLast();
        selectorStack.Add(selector);
        selector.InitializeSelector(node, waitAnimation: false);
        return selector;
    }

    private void CreateMenuWidgetsForNode(MenuNode node, ContentSelector? parent, ContentSelector selector)
    {
        // Animations outside the pack bring their own instructions, which take precedence over
        // those of the node.
        JsonNode? instructions = node.containerType == MenuTypes.Animations
            && Views.AnimationsLoader.instance.animationsList.Exists(movie => !movie.IsInPack)
            ? MovieInstructions()
            : node.Fields.Member("instructionsArea").Member("fields");
        if (parent is TabContentSelector && selector is ResultsContentSelector)
        {
            (AddWidget(MenuTemplates.Divider, null, isBelow: false) as DividerWidget)?.SetHeight(DividerHeight);
        }

        if (instructions is not null)
        {
            AddWidget(MenuTemplates.Instructions, instructions, isBelow: false);
        }

        if (node.containerType == MenuTypes.TourCreator)
        {
            // This widget belongs to the screen and exists once, so it is neither made from a
            // template nor placed among the siblings.
            selector.AddWidget(MainMenuScreen.instance.SetupToursCreatorButtonsWidget(parent));
        }

        if (MenuTypes.ListsUserContent(node.containerType))
        {
            AddWidget(MenuTemplates.SignIn, null, isBelow: true);
        }

        MenuWidget? AddWidget(string template, JsonNode? record, bool isBelow)
        {
            if (MenuTemplates.Make<MenuWidget>(template, Owner) is not { } widget)
            {
                return null;
            }

            // Above means taking the selector's index and pushing it down by one. With the
            // selector at 4, a divider gets 4, then instructions get 5 and the selector ends at 6;
            // a sign-in widget below it gets 7. The index is read afresh each time, so the order
            // of the calls decides the order on screen.
            widget.Owner.SiblingIndex = selector.Owner.SiblingIndex + (isBelow ? 1 : 0);
            widget.Initialize(record, parent);
            selector.AddWidget(widget);
            return widget;
        }
    }
}
