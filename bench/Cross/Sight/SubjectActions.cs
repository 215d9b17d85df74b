namespace Orvalis.Bench.Cross;

/// <summary>A prepared view is about something. Whoever clicks there where that shows has to select it.</summary>
internal sealed class SubjectActions : IActions
{
    public const string OpenPage = "open the page", Click = "click what it is about";

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        var sight = new Sight(user);
        return
        [
            new(OpenPage, () => PatientUser.MayTouchBody ? Pages() : [],
                page => ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewOpeningOn(page))),
            // While one dissects, a tap takes what is outermost.
            new(Click, () => Sight.IsOn && PatientUser.MayTouchBody && !Main_ZQ.instance.MultiHideMode ? Subject() : [], id =>
            {
                // A click on what is selected lets it go. Over a panel, where the last press was, none counts.
                SyntheticInput.MoveTo(RoomForBody.Free.Rect.Center);
                user.Frames(2);
                SelectionFunctions.instance.SelectEvent(null);
                user.Rest();
                SceneObject asked = VisibilityFunctions.CopyInUse(KestruneSceneManager.instance.GetStructureByID(id)!);
                if (!Sight.CanJudge || sight.PlaceWhereShows(asked) is not { } place)
                {
                    return;
                }

                user.Click(place);
                user.Rest();

                // Of two that it is about, the nearer may cover the other.
                SceneObject? selected = SelectionFunctions.instance.LastSelectedObject;
                IEnumerable<SceneObject> meant = Subject().Select(KestruneSceneManager.instance.GetStructureByID).OfType<SceneObject>();
                if (selected is null
                    || !(VisibilityFunctions.IsPartOf(asked, selected) || meant.Any(each => VisibilityFunctions.IsPartOf(selected, each))))
                {
                    user.Complain([$"a click where \"{asked.Name}\" shows selects \"{selected?.Name ?? "nothing"}\""]);
                }
            }) { Weight = UserAction.Rare },
        ];
    }

    /// <summary>Every prepared view, and in place of one with subviews each of these. Slices show everything alike.</summary>
    public static IEnumerable<string> Pages() => ViewManager.instance.AllViews.Where(view => !view.IsCrossSection())
        .SelectMany(view => view.GetSubviews() is [_, ..] pages ? pages : [view]).Select(page => page.GetViewID()!);

    /// <summary>Of a view in which all is as much meant, what its record names.</summary>
    public static IEnumerable<string> Subject()
    {
        string[] named = ViewSettings.GetStringValue(ViewSettings.SUBJECT).Split('|', StringSplitOptions.RemoveEmptyEntries);
        IEnumerable<string> ids = named is [_, ..] ? named
            : (ViewManager.instance.GetCurrentRootView()?.fields.getAssociatedStructureContentfulEntryIDs() ?? [])
                .Select(StructureManager.GetStructureSceneObject).OfType<SceneObject>().Select(UtilityFunctions.getID);
        return ids.Where(id => KestruneSceneManager.instance.GetStructureByID(id) is { } structure
            && structure.GetAllInChildren<MeshRenderer>().Any()
            && !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(id));
    }
}
