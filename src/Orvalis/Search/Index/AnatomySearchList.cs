namespace Orvalis.Search;

/// <summary>The results of the index. However many there are, it has only the rows that fill its view.</summary>
public sealed class AnatomySearchList : ScrollViewUIScreen
{
    public IReadOnlyList<AnatomySearchResult> Results { get; private set; } = [];

    /// <summary>The rows that show a result, top one first.</summary>
    public IEnumerable<AnatomySearchElement> Rows =>
        textObjs.Where(row => row.IsActive).Select(row => row.Require<AnatomySearchElement>());

    public void Show(IReadOnlyList<AnatomySearchResult> results)
    {
        Results = results;
        scroll.StopMovement();
        SetRowHeight(AnatomySearchTemplate.RowHeight);
        Reset(results.Count);
    }

    /// <summary>For when the view has got another height.</summary>
    public void FillView() => OnScrollValueChanged(scroll.NormalizedPosition);

    public override void OnScrollValueChanged(Vector2 position) => OnScrollValueChanged(position, Results.Count);

    public override void RefreshElement(int index, SceneObject row)
    {
        row.SetActive(index >= 0 && index < Results.Count);
        if (row.IsActive)
        {
            row.Require<AnatomySearchElement>().Initialize(Results[index], isShaded: index % 2 == 1);
        }
    }
}
