namespace Orvalis.Content;

public partial class QuickviewJSON
{
    /// <summary>The subview shown at this level. It is not stored with the view.</summary>
    public int currentSubviewIndex { get; set; }

    public bool HasSubviews() => fields.subviews is { Count: > 0 };

    public List<QuickviewJSON>? GetSubviews() => fields.subviews;

    public QuickviewJSON? GetSubviewAtIndex(int index) => fields.subviews?.ElementAtOrDefault(index);

    public void ReplaceSubview(int index, QuickviewJSON subview)
    {
        if (CheckSubviewIndex(index))
        {
            fields.subviews![index] = subview;
        }
    }

    public QuickviewJSON? GetCurrentIndexSubview() => GetSubviewAtIndex(currentSubviewIndex);

    /// <summary>The deepest current subview. A level whose index lies outside its list ends the chain.</summary>
    public QuickviewJSON GetCurrentActiveView() => GetCurrentIndexSubview()?.GetCurrentActiveView() ?? this;

    /// <summary>The view whose current subview is the deepest one; null for a view without subviews.</summary>
    public QuickviewJSON? GetActiveSubviewParent()
    {
        if (!HasSubviews())
        {
            return null;
        }

        if (GetCurrentIndexSubview() is not { } subview)
        {
            Log.Error($"ERROR: Current subview at index: {currentSubviewIndex} is NULL");
            return null;
        }

        return subview.HasSubviews() ? subview.GetActiveSubviewParent() : this;
    }

    /// <summary>The subview to open first for the current gender; 0 when none is named or the named one is not there.</summary>
    public int GetFirstSubviewIndex()
    {
        string genderKey = CurrentGender() == "male" ? ViewSettings.FIRST_SUBVIEW_MALE : ViewSettings.FIRST_SUBVIEW_FEMALE;
        string wanted = GetStringValue(ContainsSettingField(genderKey) ? genderKey : ViewSettings.FIRST_SUBVIEW);
        int position = Numbers.ParseIntOr(GetStringValue(ViewSettings.FIRST_SUBVIEW_POSITION), -1);
        return GetSubviewAtIndex(position)?.fields.id == wanted ? position
            : wanted.Length == 0 ? 0
            : Math.Max(IndexOfSubviewID(wanted), 0);
    }

    public void SetFirstSubviewIndex(int index)
    {
        if (HasSubviews() && CheckSubviewIndex(index))
        {
            AddCustomDataKeyVal(ViewSettings.FIRST_SUBVIEW, fields.subviews![index].fields.id);
            AddCustomDataKeyVal(ViewSettings.FIRST_SUBVIEW_POSITION, Numbers.Format(index));
        }
    }

    /// <summary>Found by its view ID, so a copy finds its original. -1 when there is none.</summary>
    public int GetIndexOfSubview(QuickviewJSON subview) => IndexOfSubviewID(subview.fields.id);

    /// <summary>Makes the current subview of every level the one that opens first.</summary>
    public void UpdateAllFirstSubviewIndexValues()
    {
        SetFirstSubviewIndex(currentSubviewIndex);
        GetCurrentIndexSubview()?.UpdateAllFirstSubviewIndexValues();
    }

    private int IndexOfSubviewID(string? id) => fields.subviews?.FindIndex(subview => subview.fields.id == id) ?? -1;

    private bool CheckSubviewIndex(int index)
    {
        if (GetSubviewAtIndex(index) is null)
        {
            Log.Error("Subview Index OOB");
            return false;
        }

        return true;
    }
}
