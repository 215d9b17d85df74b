namespace Orvalis.Bench.Cross;

/// <summary>What somebody sees at one moment, feature by feature, so that two moments can be compared in words.</summary>
internal sealed class Impression(PatientUser user)
{
    /// <summary>Where the body stands in the window, and the labels beside it.</summary>
    public const string Arrangement = "arrangement";

    private const float ShareOfDistance = 0.02f, Degrees = 1;
    private const int NamedStructures = 4;

    /// <summary>A feature that a view brings back adds what it shows.</summary>
    private static readonly (string Name, Func<object?> Read)[] Traits =
    [
        ("scene", () => KestruneSceneManager.instance.GetLatestScene()),
        ("body", () => ViewSettings.IsFeatureOn(ViewSettings.IGNORE_GENDER) ? null : GenderController.instance.getGender()),
        ("title", () => TopHeaderControl.instance?.textObject.Value),
        ("named structure", () => SelectionFunctions.instance.LastSelectedObject?.Name),
        ("landmark", () => GenericLandmarkManager.instance.GetCurrentLandmarkID()),
        ("pins", () => Join(MusclePinsControl.instance.GetObjectIDsForCurrentPins())),
        ("selected pin", () => MusclePinsControl.instance.GetSelectedPinName()),
        ("paint", () => MusclePinsControl.instance.IsAllPaintOn()
            ? "all" : Join(MusclePinsControl.instance.GetObjectIdsForCurrentPaint())),
        ("lab", () => GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true } lab
            ? lab.isFlippedUp ? "supine" : "prone" : null),
        ("slice", () => CrossSectionController.instance is { } section
            ? $"{section.m_currSlice}, seen from its {(section.m_currFlippedBottom ? "bottom" : "top")}" : null),
        ("labels", () => Join(StructureTagManager.instance?.Tags.Select(label => label.GetStructureID()))),
        ("text of the view", () => MainButtonsControl.ViewHasInfo ? MainButtonsControl.instance?.infoButton.IsOn() : null),
        ("notes", () => Join(World.FindAll<NotepadBox>().Select(TextOf))),
        ("drawings", () => DrawManager.Instance.GetCurrentDrawingSeries()?.drawingDataList.Sum(drawing => drawing.pieces.Count)),

        // On a phone the row itself may have made way for an open definition.
        ("switch below the layers", () => SubviewFunctionToggleControl.instance is { } layers
            && ViewManager.instance.GetSubviewSelectionQuickviewLayer(layers.subviewType) >= 0
                ? layers.IsFunctionToggleOn() : null),
        ("quiz", () => QuizManager.Instance.IsQuizActive()),
        ("question", () => QuizManager.Instance is var quiz && quiz.IsQuizActive()
            ? $"{quiz.QuestionNumber()}: {quiz.GetCurrentQuestion()?.GetText()}, {quiz.TriesRemaining()} tries, {quiz.MissedIDs.Count} missed"
            : null),
        ("moment of the movement", () => AnimatedSceneController.instance is { } scene && !scene.isPlaying()
            ? MathF.Round(scene.GetNormalizedCurrentTime(), 1) : null),
    ];

    /// <summary>Of all that is seen of the model. A draft may show less of a fine edge than another.</summary>
    private const float ShareOfPicture = 0.01f;

    /// <summary>In pixels. A body that comes back so far beside its place is the same picture to everybody.</summary>
    private const int Unnoticed = 2;

    /// <summary>In pixels: less than the rounding of a stored pose.</summary>
    private const float Hair = 0.001f;

    /// <summary>Stored poses are rounded to thousandths, which shows from close by.</summary>
    private const float StoredStep = 0.0007f;

    /// <summary>From closer by, even a picture that has been moved back is not the same.</summary>
    private const int MostPixelsOfStoredStep = 3;

    private readonly Picture? picture = Sight.CanJudge ? Picture.Take(user).WithPanels() : null;

    /// <summary>
    /// When a view comes back, the tray is closed, hidden menus are back, and a box that had been tucked away may be open. Diseases, the
    /// list of groups and the options of a selection close as soon as nothing is selected. A stop of a tour that is opened by
    /// itself has no arrows, and no tools for what it has selected itself. A definition is closed. The number of several selected
    /// things takes as much height as the name that it has replaced. The body stands beside all that.
    /// </summary>
    private readonly (
        bool IsTrayOpen, bool AreMenusHidden, bool HasBox, bool IsBoxOpen, bool? HasDefinition, bool? ListsDiseases, bool? ListsGroups,
        float? HeightOfTools, bool? HasOptions, bool HasTourArrows, float? HeightOfNumber) panels =
        (SystemsTray.instance.IsOpen(), PanelRules.AreMenusHidden, RoomForBody.Free.Panel is not null,
            InfoBoxPositioner.instance is { } box && box.RestingX <= box.GetOpenPosition(),
            MainButtonsControl.instance?.definitionsButton.IsOn(), MainButtonsControl.instance?.diseasesButton.IsOn(),
            SelectedObjectInfoControl.instance?.IsOpen(), VisibilityButtonsControl.instance?.GivenHeight + OptionsDropdownTab.instance?.GivenHeight,
            OptionsDropdownControl.instance?.IsOn(),
            SubviewTourControl.instance is { } tour && ViewManager.instance.GetSubviewSelectionQuickviewLayer(tour.subviewType) >= 0,
            SelectionFunctions.instance.SelectedObjects.Count > 1 ? SelectedObjectInfoControl.instance?.GivenHeight : null);

    /// <summary>A label that nobody has dragged follows its line, which may point at another spot of the same structure.</summary>
    private readonly (string ID, Vector2 Place, Vector2 Dot, string? Spot)[] labels =
    [
        .. (StructureTagManager.instance?.Tags ?? []).Where(label => label.Owner.IsActive).OrderBy(label => label.GetStructureID(), StringComparer.Ordinal)
            .Select(label => (label.GetStructureID(), label.Owner.Rect.ScreenRect.Center, label.leaderLine.targetPoint.ScreenRect.Center,
                label.leaderLine.Spot is { } spot ? $"{spot.Part.Owner.Name} {spot.Vertex}" : null)),
    ];

    private readonly string[] traits = Array.ConvertAll(Traits, trait => trait.Read()?.ToString() ?? "");
    private readonly HashSet<string> model = [.. Model()];
    private readonly Vector3 pivot = ObjectInspectionCamera.instance.PivotPosition;
    private readonly Vector2 angles = new(ObjectInspectionCamera.instance.X, ObjectInspectionCamera.instance.Y);
    private readonly float distance = ObjectInspectionCamera.instance.DistanceFromPivot;
    private readonly Vector3 rig = ObjectInspectionCamera.instance.GetParentRotation();

    /// <summary>All that differs later, but for the traits that are named.</summary>
    public IEnumerable<string> Changes(Impression later, params IReadOnlyCollection<string> besides) =>
        Differences(later, []).Any() || besides.Contains(Arrangement) ? Differences(later, besides) : PictureChanges(later);

    private IEnumerable<string> Differences(Impression later, IReadOnlyCollection<string> besides)
    {
        foreach ((int index, (string name, _)) in Traits.Index().Where(entry => !besides.Contains(entry.Item.Name)))
        {
            if (traits[index] != later.traits[index])
            {
                yield return $"{name}: \"{traits[index]}\" became \"{later.traits[index]}\"";
            }
        }

        // Beside an open tray they stand elsewhere, and in a movement where there was room at some moment. Over the same picture they have
        // the same places. One that a stored pose has moved by a hair may tip the scales between two that are as good.
        if (!besides.Contains(Arrangement) && panels == later.panels && HasSameSpots(later)
            && AnimatedSceneController.instance?.isPlaying() != true
            && labels.Zip(later.labels).All(pair => Vector2.Distance(pair.First.Dot, pair.Second.Dot) < Hair)
            && labels.Zip(later.labels).Any(pair => Vector2.Distance(pair.First.Place, pair.Second.Place) > Unnoticed))
        {
            yield return $"places of the labels: \"{Places(labels)}\" became \"{Places(later.labels)}\"";
        }

        string[] gone = [.. model.Except(later.model)], come = [.. later.model.Except(model)];
        if (gone.Length + come.Length > 0)
        {
            yield return $"structures: \"{gone.Length} went, {Sample(gone)}; {come.Length} came, {Sample(come)}\"";
        }

        if (!besides.Contains("camera") && !HasSamePose(later))
        {
            yield return $"camera: \"{Pose}\" became \"{later.Pose}\"";
        }
    }

    /// <summary>Two moments can agree in every number, and the body still stand in another place of the window.</summary>
    private IEnumerable<string> PictureChanges(Impression later)
    {
        if (picture is not null && later.picture is { } now && panels == later.panels && HasSameSpots(later)
            && picture.ChangesTo(now, Unnoticed) > ShareOfPicture
            && PixelsOfStoredStep() is <= MostPixelsOfStoredStep and var step
            && picture.ChangesTo(now, Math.Max(Unnoticed, step)) is > ShareOfPicture and var changed)
        {
            string file = Path.Combine(Path.GetTempPath(), $"orvalis-cross-{Environment.ProcessId}-{Environment.TickCount64}");
            picture.SavePng($"{file}-before.png");
            now.SavePng($"{file}-after.png");
            yield return $"picture: \"{100 * changed:F0} %\" of it differ, see \"{file}-before.png\" and \"-after\"";
        }
    }

    private bool HasSameSpots(Impression later) =>
        labels.Select(label => label.Spot).SequenceEqual(later.labels.Select(label => label.Spot));

    private string Pose => $"{pivot:F1} {angles:F0} {distance:F1}, rig {rig:F0}";

    private static string Join(IEnumerable<string?>? parts) => string.Join(' ', (parts ?? []).Order());

    private static string Places((string ID, Vector2 Place, Vector2 Dot, string? Spot)[] labels) =>
        string.Join(' ', labels.Select(label => $"{label.ID} at {label.Place:F0}"));

    private static string TextOf(NotepadBox note) =>
        string.Concat((note.textInputDisplay?.Characters ?? []).Select(letter => letter.character));

    private static string Sample(string[] names) => string.Join(", ", names.Order().Take(NamedStructures));

    private static IEnumerable<string> Model()
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        return ModelInSight.Structures().Select(structure =>
            NameOf(structure) + (looks.IsFaded(structure) ? " faded" : "") + (looks.IsSelected(structure) ? " selected" : ""));
    }

    /// <summary>Of a structure that is modelled twice one copy is drawn, and nobody sees which.</summary>
    private static string NameOf(SceneObject structure) =>
        SystemLoader.instance!.DuplicateStructures.GetValueOrDefault(UtilityFunctions.getID(structure)) is { } copy
        && string.CompareOrdinal(copy.Name, structure.Name) < 0
            ? copy.Name
            : structure.Name;

    private static float Turn(float from, float to) => MathF.Abs(MathF.IEEERemainder(to - from, 360));

    /// <summary>What is nearest moves furthest.</summary>
    private static int PixelsOfStoredStep() =>
        (int)MathF.Round(StoredStep * Screen.Height / MathF.Max(ModelInSight.LeastDepth(), StoredStep));

    // From close by the camera looks past the pivot, from a distance below zero.
    private float Tolerance => ShareOfDistance * MathF.Max(MathF.Abs(distance), ObjectInspectionCamera.instance.DistanceMin);

    private bool HasSamePose(Impression later) =>
        Vector3.Distance(pivot, later.pivot) <= Tolerance && MathF.Abs(distance - later.distance) <= Tolerance
        && Turn(angles.X, later.angles.X) <= Degrees && Turn(angles.Y, later.angles.Y) <= Degrees
        && Vector3.Distance(rig, later.rig) <= Degrees;
}
