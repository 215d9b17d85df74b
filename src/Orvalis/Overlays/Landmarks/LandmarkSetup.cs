/*
 * Adds the landmark manager to the scene object it is given and registers a claim whose two
 * delegates ask that manager anew whenever they are called.
 */
using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

/// <summary>Joins the landmarks to the main scene.</summary>
public static class LandmarkSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<GenericLandmarkManager>();
        RoomClaim.Add(new RoomClaim
        {
            Spot = () => GenericLandmarkManager.instance.GetCurrentLandmarkID(),
            SpotBounds = () => GenericLandmarkManager.instance.BoundsOfCurrentLandmark(),
        });
    }
}
