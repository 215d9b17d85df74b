using Xunit.Abstractions;

[assembly: TestCollectionOrderer("Journeys.Tests.Endurance.EnduranceFirst", "Journeys.Tests")]

namespace Journeys.Tests.Endurance;

/// <summary>The tests of one class run one after another, so whatever takes minutes begins first, or all cores would wait for it.</summary>
public sealed class EnduranceFirst : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> testCollections) =>
        testCollections.OrderByDescending(tests => tests.DisplayName.Contains(".Endurance."));
}
