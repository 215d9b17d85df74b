using Orvalis.Anatomy;

namespace Orvalis.Views;

/// <summary>What a record can tell only by asking the running application.</summary>
public static class RecordLinks
{
    extension(StructureJSON structure)
    {
        public List<string> GetRelatedGenderObjectIDs()
        {
            List<string> objectIDs = [];
            foreach (string entryID in structure.GetRelatedGenderEntryIDs())
            {
                if (StructureManager.GetStructureJSONByEntryID(entryID) is { } counterpart)
                {
                    objectIDs.Add(counterpart.GetObjectID());
                    continue;
                }

                Log.Info($"Warning: Structure {structure.fields.objectId} references the following structure as a Related "
                    + $"Gender Object, but it doesn't exist: {entryID}");
            }

            return objectIDs;
        }

        public QuickviewJSON? GetExploreView() => structure.fields.exploreView?.getLinkEntryID() is { } entryID
            ? ViewManager.instance?.GetExploreViewForStructure(entryID)
            : null;

        public bool DoesExploreViewHaveLandmarks() => structure.GetExploreView()?.HasLandmarks() ?? false;
    }

    extension(QuickviewJSON)
    {
        /// <summary>Shows one structure close up; in the body itself (an empty scene name), with its neighbours.</summary>
        public static QuickviewJSON CreateForStructureView(string objectID, string scene)
        {
            string timeline = TimelineScript.Item(TimelineScript.EnableRender, "~" + objectID)
                + TimelineScript.Item(TimelineScript.Zoom, "~" + objectID);
            if (scene == "")
            {
                timeline += TimelineScript.Item(TimelineScript.RadiusBlast, "~" + objectID);
            }

            var view = QuickviewJSON.Create(timeline, GenderController.instance?.GetBodyOfObject(objectID) ?? "", scene);
            view.fields.infoLink = null;
            view.fields.name = StructureManager.Find(objectID) is null ? "" : StructureManager.GetStructureName(objectID);
            view.AddCustomDataKeyVal(ViewSettings.NAMED_AFTER_STRUCTURE, objectID);
            return view;
        }
    }
}
