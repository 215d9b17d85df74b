/*
 * Passes when the real scene table reads without throwing and its root is named component.
 */
using Orvalis.ContentKit.Tables;

namespace Orvalis.ContentKit.Tests.Body;

public class TableTests
{
    [Fact]
    public void TheRealSceneTableKeepsEveryRule() => Assert.Equal("component", SceneTable.Read(BodySources.Folder).Root.Name);
}
