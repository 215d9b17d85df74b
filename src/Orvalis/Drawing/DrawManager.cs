using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Drawing;

/// <summary>Owns the drawing mode, the chosen tool and the drawings of the current view.</summary>
public sealed partial class DrawManager
{
    private const int CameraFields = 9;

    private static DrawManager? _instance;

    private List<ViewDrawingSeries> viewDrawingSeriesList = [];
    private DrawingData? currentDrawing;

    /// <summary>The drawings that the view was first opened with. A refresh brings them back if they have been cleared.</summary>
    private string? currentViewBackupString;

    /// <summary>What a refresh has brought back, as long as nobody draws or rubs out anything there.</summary>
    private List<DrawingPiece> broughtBack = [];

    private DrawingType lastNonEraserTool = DrawingType.Pencil;

    static DrawManager() => World.Cleared += () => _instance = null;

    public static DrawManager Instance => _instance ??= new DrawManager();

    /// <summary>For the pieces that are begun from now on.</summary>
    public DrawSettingsData currentSettings { get; private set; } = new();

    private IEnumerable<DrawingPiece> Pieces =>
        GetCurrentDrawingSeries()?.drawingDataList.SelectMany(drawing => drawing.pieces) ?? [];

    private static DrawingParent Scene => DrawingParent.instance;

    public ViewDrawingSeries? GetCurrentDrawingSeries() => viewDrawingSeriesList.LastOrDefault();

    public DrawingData? GetCurrentDrawing() => currentDrawing;

    /// <summary>Empty ones count.</summary>
    public bool AreThereAnyDrawingsCurrently() => GetCurrentDrawingSeries()?.drawingDataList.Count > 0;

    public bool IsThereAnyDrawData() => GetCurrentDrawingSeries()?.HasDrawings() ?? false;

    /// <summary>Whether the view came with drawings, before anybody drew in it.</summary>
    public bool DoesViewHaveDefaultDrawing() => !string.IsNullOrEmpty(currentViewBackupString);

    public bool CanUndoDraw() => Scene?.CanUndoCurrentDrawing() ?? false;

    public bool CanRedoDraw() => Scene?.CanRedoCurrentDrawing() ?? false;

    public bool CanClearDraw() => Scene?.CanClearCurrentDrawing() ?? false;

    public void UndoDrawAction() => Change(Scene.UndoCurrentDrawingDrawAction);

    public void RedoDrawAction() => Change(Scene.RedoCurrentDrawingDrawAction);

    public DrawingType GetDrawingType() => currentSettings.GetDrawingType();

    public Color GetDrawingColor() => currentSettings.GetColor();

    public float GetDrawingAlpha() => currentSettings.GetDrawingAlpha();

    public float GetDrawingThickness() => currentSettings.drawThickness;

    public float GetEraserThickness() => currentSettings.eraserThickness;

    public void SetDrawingType(DrawingType type)
    {
        lastNonEraserTool = GetDrawingType() == DrawingType.Eraser ? lastNonEraserTool : GetDrawingType();
        currentSettings.SetDrawingType(type);
    }

    /// <summary>The alpha stays as it is.</summary>
    public void SetDrawingColor(Color color) => currentSettings.SetColor(color);

    public void SetDrawingAlpha(float alpha) => currentSettings.SetDrawingAlpha(alpha);

    public void SetDrawingThickness(float width) => currentSettings.drawThickness = width;

    public void SetEraserThickness(float width) => currentSettings.eraserThickness = width;

    /// <param name="reset">Only empties it; otherwise it goes.</param>
    public void ClearCurrentDrawing(bool reset)
    {
        if (reset)
        {
            Change(Scene.EmptyCurrentDrawing);
        }
        else if (currentDrawing is { } drawing)
        {
            DeleteDrawing(drawing);
        }
    }

    /// <param name="shouldClearOriginalDrawing">Otherwise the drawings that the view was opened with come back.</param>
    public void ClearAllDrawingsInCurrentView(bool shouldClearOriginalDrawing)
    {
        Change(() =>
        {
            currentDrawing = null;
            Scene.ClearDrawings();
            GetCurrentDrawingSeries()?.drawingDataList.Clear();
            if (!shouldClearOriginalDrawing)
            {
                Load(currentViewBackupString);
            }
        });

        BeginAnewIfEmpty();
    }

    /// <summary>Brings back what the view was opened with if all has been cleared, or takes that away again.</summary>
    public void ShowPrepared(bool isWanted)
    {
        if (DoesViewHaveDefaultDrawing() && (isWanted ? !IsThereAnyDrawData() : broughtBack.Count > 0 && broughtBack.SequenceEqual(Pieces)))
        {
            ClearAllDrawingsInCurrentView(shouldClearOriginalDrawing: !isWanted);
            broughtBack = isWanted ? [.. Pieces] : [];
        }
    }

    public void DeleteDrawing(DrawingData drawing) => Change(() =>
    {
        currentDrawing = currentDrawing == drawing ? null : currentDrawing;
        Scene.ClearDrawing(drawing);
        GetCurrentDrawingSeries()?.RemoveDrawing(drawing);
    });

    /// <summary>When no drawing is left to work on, or to go back to, it asks where to put the next, as for the first one.</summary>
    public void BeginAnewIfEmpty()
    {
        if (IsInEditMode() ? currentDrawing is null : IsInMoveBodyMode() && !AreThereAnyDrawingsCurrently())
        {
            drawMode = DrawingMode.Off;
            EnterPositionPlaneMode();
        }
    }

    /// <summary>A camera text that cannot be read moves nothing.</summary>
    public void MoveCameraToDrawingDataLocation(DrawingData drawing)
    {
        string[] fields = drawing.cameraString.Split('|');
        string[] move = fields.Length < CameraFields ? [""] : [.. fields[3..CameraFields], fields[1]];
        if (Array.TrueForAll(move, field => Numbers.TryParse(field, out float _)))
        {
            CameraFunctions.instance.cameraMove(string.Join('|', move));
        }
    }

    public string ConvertToJSON() => new DrawManagerData(drawMode, currentSettings, viewDrawingSeriesList).ConvertToJSON();

    public void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        Scene.ClearDrawings();
        (viewDrawingSeriesList, currentViewBackupString) = ([new ViewDrawingSeries()], null);
        TurnAllDrawingOff();
    }

    public IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        QuickviewJSON? view = ViewManager.instance.GetCurrentActiveView();
        Load(view?.fields.drawingData);
        currentViewBackupString = view?.GetCustomData().Has(ViewSettings.PREPARED_DRAWINGS) == true
            ? view.GetStringValue(ViewSettings.PREPARED_DRAWINGS)
            : view?.fields.drawingData;
        yield break;
    }

    private static void Change(Action change)
    {
        change();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private static void Instruct(string textID)
    {
        GeneralTextAreaControl.instance?.SetText(textID);
        GeneralTextAreaControl.instance?.Resize();
    }

    private bool Load(string? stored)
    {
        if (string.IsNullOrEmpty(stored)
            || DrawManagerData.CreateFromJSON(stored) is not { viewDrawingSeriesList.Count: > 0 } data)
        {
            return false;
        }

        (currentSettings, viewDrawingSeriesList) = (data.settingsData, data.viewDrawingSeriesList);
        Scene.LoadView(GetCurrentDrawingSeries());
        return true;
    }
}
