using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>Names one piece of content that a list, a menu row or a search result can show.</summary>
public record struct KestruneAsset
{
    /// <summary>One of <see cref="AssetKind"/>.</summary>
    public string type;

    /// <summary>A qualifier: the body system, the scene or the pack, as the kind has it.</summary>
    public string system;

    /// <summary>The key within its kind. For a user's item it is its index, good only until the list changes.</summary>
    public string id;

    /// <summary>How well a search matched it; 0 outside the search.</summary>
    public int priority;

    /// <summary>What search results are ordered by. Absent where nothing was searched.</summary>
    public string? sortName;

    public string matchingWord;

    public KestruneAsset(string type, string system, string id, int priority, string word)
    {
        (this.type, this.system, this.id, this.priority, matchingWord) = (type, system, id, priority, word);
        sortName = SortNameOf(type, id);
    }

    /// <summary>What search results of a kind are ordered by.</summary>
    public static string? SortNameOf(string type, string id)
    {
        switch (type)
        {
            case var _ when AssetKind.IsView(type):
                return ViewManager.instance.GetViewByID(id)?.GetName(localized: false) ?? "";
            case AssetKind.Structure or AssetKind.Explore or AssetKind.Sense:
                return StructureManager.GetStructureName(id);
            case AssetKind.Animation:
                return id;
            case AssetKind.UserItem or AssetKind.TourCreation:
                return ShareableContentManager.instance.GetShareableContentByIndex(id)?.m_contentName ?? "";
            case AssetKind.Notecard or AssetKind.Favorite or AssetKind.Tour or AssetKind.CreateTour:
                return "";
            default:
                Log.Error("Invalid KestruneAsset type: " + type);
                return "";
        }
    }
}
