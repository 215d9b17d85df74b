namespace Stage.Tests.Core;

public class FollowersTests
{
    [Fact]
    public void Followers_stay_in_the_order_in_which_they_came_whoever_leaves()
    {
        var followers = new Followers();
        List<int> told = [];
        Action[] listeners = [.. Enumerable.Range(0, 5).Select(number => (Action)(() => told.Add(number)))];
        Array.ForEach(listeners, followers.Add);
        followers.Remove(listeners[1]);
        followers.Remove(listeners[3]);
        followers.Add(listeners[1]);
        followers.Add(listeners[0]);

        Array.ForEach(followers.Current, listener => listener());

        Assert.Equal([0, 2, 4, 1], told);
    }
}
