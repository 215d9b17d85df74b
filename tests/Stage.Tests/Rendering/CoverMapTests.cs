/*
 * Checks that a triangle reaching far past the right edge of a 20 by 12 map hides what lies behind
 * it there, without wrapping round to the left columns.
 */
namespace Stage.Tests.Rendering;

public class CoverMapTests
{
    [Fact]
    public void What_reaches_over_the_right_edge_hides_nothing_at_the_left()
    {
        var map = new CoverMap(new Vector2(20, 12));
        map.Clear();
        map.Draw(default, [new Vector3(9.4f, -9, 1), new Vector3(90, -9, 1), new Vector3(9.4f, 90, 1)], [0, 1, 2], 0);
        map.Close();

        Assert.True(map.Hides(new Vector2(13, 3), new Vector2(18, 8), 2));
        Assert.False(map.Hides(new Vector2(0, 3), new Vector2(1, 8), 2));
    }
}
