using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Tests.Pack;

/// <summary>The pages link to pictures and to code, which move more often than the pages are read.</summary>
public sealed class PageTests
{
    [Fact]
    public void Every_link_of_a_page_leads_somewhere_and_every_page_and_picture_is_linked()
    {
        string[] documents = Directory.GetFiles(Path.Join(Folders.Project, "docs"), "*", SearchOption.AllDirectories);
        (string Page, string Target)[] links =
        [
            .. Directory.GetFiles(Folders.Project, "*.md").Concat(documents.Where(file => Path.GetExtension(file) == ".md"))
                .SelectMany(page => Regex.Matches(File.ReadAllText(page), @"\]\(([^):#]+)[)#]")
                    .Select(link => (page, Path.GetFullPath(link.Groups[1].Value, Path.GetDirectoryName(page)!)))),
        ];

        Assert.All(links, link => Assert.True(Path.Exists(link.Target)));
        Assert.Empty(documents.Except(links.Select(link => link.Target)));
    }
}
