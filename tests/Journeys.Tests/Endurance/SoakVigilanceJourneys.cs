/*
 * Plants a fault in the running scene and demands that a very short soak run fails over it. The
 * Fault component misbehaves in each update, and the message of the SoakFailure must then hold the
 * signs of that fault together with the seed.
 */
using Orvalis.Bench.Soak;

namespace Journeys.Tests.Endurance;

/// <summary>A soak run that finds nothing is worth only as much as it would have found.</summary>
[Trait(Slow.Name, Slow.Value)]
public class SoakVigilanceJourneys
{
    [Theory]
    [InlineData("complains", "The log complains: warning: Planted.")]
    [InlineData("holds a key", "a key for selecting still counts as held")]
    [InlineData("leaks", "managed MB from", "GL objects from", "scene objects from", "routines from", "subscribers from")]
    public void A_planted_fault_is_found_and_reported_with_the_seed(string fault, params string[] signs) => Journey.Run(user =>
    {
        user.ExpectAnyComplaints();
        SceneRenderer.Quality = PictureQuality.Draft;
        new SceneObject("Fault").Add(new Fault(fault));
        // 0.01 minutes are 0.6 seconds, enough because the fault strikes in each frame.
        var brief = new SoakOptions(7, Minutes: 0.01);

        string report = Assert.Throws<SoakFailure>(() => SoakRun.Play(brief, TextWriter.Null)).Message;

        Assert.All([.. signs, "Seed 7", "warm up"], sign => Assert.Contains(sign, report));
    });

    private sealed class Fault(string kind) : Component
    {
        protected override void OnUpdate()
        {
            if (kind == "complains")
            {
                Log.Once(LogLevel.Warning, "Planted.");
            }
            else if (kind == "holds a key")
            {
                SelectionFunctions.instance.ParentSelect = true;
            }
            else
            {
                byte[] ballast = new byte[200_000];
                // The handler captures the array, so the static event keeps another 200,000 bytes
                // and one more subscriber per frame.
                Screen.Resized += () => GC.KeepAlive(ballast);
                Gpu.GL.BindVertexArray(Gpu.GL.GenVertexArray());
                _ = new SceneObject("Leaked", Owner);
                StartRoutine(WaitForEver());
            }
        }

        private static IEnumerator WaitForEver()
        {
            // The condition never holds, so each routine started stays alive.
            yield return Wait.Until(() => false);
        }
    }
}
