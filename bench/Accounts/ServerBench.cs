/*
 * Puts a server in this process under load from many clients at once and reports requests, errors
 * and foreign items. Run gives the server a temporary folder, signs up the clients, lets one Sync
 * loop per client run until the shared watch passes a minute, and sums their results. The exit
 * code is 0 only if the report is met.
 */
using System.Text.Json.Nodes;
using Orvalis.Server;

namespace Orvalis.Bench;

/// <summary>A hundred clients that do nothing but sync, for a minute. All use the same item IDs, to tempt a mix-up.</summary>
internal static class ServerBench
{
    private const int Clients = 100, Items = 8;

    public static int Run()
    {
        DirectoryInfo home = Directory.CreateTempSubdirectory("orvalis-bench-");
        (int Requests, int Errors, int Foreign)[] counts;
        using (var server = new AccountServer(new ServerOptions(home.FullName) { Credential = FormClient.Credential }))
        {
            FormClient[] clients =
                [.. Enumerable.Range(0, Clients).Select(index => new FormClient(server.Root, $"client{index}@example.org"))];
            // Blocks until the sign-ups have ended, so that none of them falls into the timed
            // minute.
            Parallel.ForEachAsync(clients, async (client, _) => await client.SignUp()).Wait();
            var watch = Stopwatch.StartNew();
            counts = Task.WhenAll(clients.Select(client => Sync(client, () => watch.Elapsed.TotalMinutes < 1))).Result;
            Array.ForEach(clients, client => client.Dispose());
        }

        home.Delete(recursive: true);
        (int errors, int foreign) = (counts.Sum(count => count.Errors), counts.Sum(count => count.Foreign));
        var report = new Report();
        report.Add($"{Clients} clients",
            $"{counts.Sum(count => count.Requests)} requests, {errors} errors, {foreign} foreign items",
            "no error, none foreign", errors + foreign == 0);
        return report.AllMet ? 0 : 1;
    }

    private static async Task<(int, int, int)> Sync(FormClient client, Func<bool> goesOn)
    {
        // The client's own address is in the payload, and Store also uses it as the item's name,
        // so a listing and a download both show whose item came back.
        string payload =
            new JsonObject { ["contentData"] = client.Email, ["thumbnailData"] = new string('A', 60_000) }.ToJsonString();
        int rounds = 0, errors = 0, foreign = 0;
        for (; goesOn(); rounds++)
        {
            try
            {
                // IDs repeat after eight rounds, links do not: round 9 stores item 1_1 under the
                // link 1_1_v9.
                string id = $"1_{rounds % Items}";
                errors += (await client.Store(id, payload, version: rounds)).IsSuccess ? 0 : 1;
                foreign += (await client.List()).Count(entry => (string?)entry!["content_name"] != client.Email);
                // No client deletes anything, so each entry in this list is an error.
                errors += (await client.List("get_deleted_user_content")).Count;
                foreign += (string?)(await client.Download($"{id}_v{rounds}")).Message!["contentData"] == client.Email ? 0 : 1;
            }
            catch (Exception)
            {
                errors++;
            }
        }

        // Store posts twice, then follow two lists and a download: five requests for a complete
        // round.
        return (5 * rounds, errors, foreign);
    }
}
