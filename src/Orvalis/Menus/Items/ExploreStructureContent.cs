using Orvalis.Anatomy;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>A structure's own view, or one landmark in it: then the qualifier is "subview|landmark", as indices.</summary>
public sealed class ExploreStructureContent(string system, string id) : AssetContainerContent(system, id)
{
    private readonly bool isLandmark = StructureManager.DoesStructureHaveExploreBone(id);

    private (int Subview, int Index)? Landmark =>
        isLandmark && system.Split('|') is [var first, var second]
        && Numbers.TryParse(first, out int subview) && Numbers.TryParse(second, out int index)
            ? (subview, index)
            : null;

    /// <summary>For a landmark, a copy that opens on its subview and selects it.</summary>
    public override QuickviewJSON? GetContentQuickview()
    {
        QuickviewJSON? view = StructureManager.GetStructureExploreView(id);
        if (view is null || Landmark is not var (subview, index))
        {
            return view;
        }

        var copy = QuickviewJSON.CreateFromQuickviewJSON(view);
        QuickviewJSON holder = copy.GetSubviewAtIndex(subview) ?? copy;
        if (holder != copy)
        {
            copy.SetFirstSubviewIndex(subview);
        }

        if (holder.GetLandmarkByIndex(index)?.fields.id is { Length: > 0 } landmark)
        {
            GenericLandmarkManager.OpenOnLandmark(holder, landmark);
        }

        return copy;
    }

    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        UpdateText(elementObject);
        var cell = elementObject.Require<AssetContainerContentElement>();
        cell.SetPicture(StructureManager.GetStructureExploreViewIcon(id));
        (cell.image as KestruneImageCS)?.Toned("white");
    }

    public override void UpdateText(SceneObject elementObject)
    {
        QuickviewJSON? view = StructureManager.GetStructureExploreView(id);
        (string? name, string? latin) = (StructureManager.GetStructureName(id), StructureManager.GetStructureLatinName(id));
        if (view is not null && Landmark is var (subview, index))
        {
            QuickviewJSON holder = view.GetSubviewAtIndex(subview) ?? view;
            if (!holder.HasLandmarks())
            {
                Log.Error(holder.GetViewID() + " has no landmarks");
                return;
            }

            string extension = view.HasMatchingValue("contentSearchNameExtension", "structure") ? ": " + name : "";
            (name, latin) = (holder.GetLandmarkName(index) + extension, holder.GetLandmarkLatin(index));
        }

        string mark = view?.GetSystem() == "integumentary" ? "" : StructureIcon.Mark(GenderController.instance.GetBodyOfObject(id));
        StructureLines.Write(elementObject, numberStr + name + mark, latin, id);
    }

    public override void OnClick()
    {
        if (IsListSliding)
        {
            return;
        }

        if (Landmark is null)
        {
            StructureVisit.Explore(id);
        }
        else
        {
            ViewManager.instance.LaunchQuickview(GetContentQuickview());
        }
    }
}
