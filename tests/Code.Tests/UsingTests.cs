using Microsoft.CodeAnalysis;

namespace Code.Tests;

/// <summary>A file's "using" lines tell which features it leans on, so none may be idle.</summary>
public sealed class UsingTests
{
    [Fact]
    public void No_file_names_a_feature_that_it_does_not_use()
    {
        string[] idle =
        [
            .. SourceCode.Application.GetDiagnostics().Where(finding => finding.Id == "CS8019")
                .Select(finding => finding.Location.GetLineSpan())
                .Select(place => $"{place.Path}({place.StartLinePosition.Line + 1})"),
        ];

        Assert.Empty(idle);
    }
}
