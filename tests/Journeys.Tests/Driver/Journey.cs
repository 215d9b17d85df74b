using System.Diagnostics;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Journeys.Tests.Driver;

/// <summary>
/// Runs the steps of a test against the real application on the real content pack. The application is full of static
/// state, so each run gets a process of its own; the steps may therefore capture only plain values.
/// </summary>
public static class Journey
{
    private const string Invitation = "Ready to be killed.";

    private static readonly TimeSpan Limit = TimeSpan.FromMinutes(9);

    /// <summary>A first start on a new machine, but at the body; the steps begin when the loading screen has gone.</summary>
    public static void Run(Action<User> steps, StartOptions? options = null) => Play(steps, AtBody(options), waitsForStart: true);

    /// <summary>
    /// As <see cref="Run"/>, but the start is that of someone who knows the introduction and always resumes: the menu, or
    /// the last session.
    /// </summary>
    public static void RunUsualStart(Action<User> steps, StartOptions? options = null) =>
        Play(steps, options ?? new(), waitsForStart: true);

    /// <summary>The start with nothing arranged, introduction and question included. The steps begin before the first frame.</summary>
    public static void RunRealStart(Action<User> steps, StartOptions? options = null) =>
        Play(steps, options ?? new(), waitsForStart: false);

    /// <summary>As <see cref="Run"/>, but the steps begin before the first frame.</summary>
    public static void RunFromLaunch(Action<User> steps, StartOptions? options = null) =>
        Play(steps, AtBody(options), waitsForStart: false);

    /// <summary>
    /// As <see cref="RunFromLaunch"/>, but the process is killed, with no chance to tidy up, this long after the steps
    /// have called <see cref="InviteKill"/>.
    /// </summary>
    public static void RunUntilKilled(Action<User> steps, StartOptions options, TimeSpan delay, bool atBody = true)
    {
        using Process child = Start(steps, atBody ? AtBody(options) : options, waitsForStart: false);
        Task<string> log = child.StandardError.ReadToEndAsync();
        string? said = child.StandardOutput.ReadLine();
        bool endedByItself = child.WaitForExit(said == Invitation ? delay : Limit);
        child.Kill();
        child.WaitForExit();
        Assert.True(!endedByItself && log.Result == "", $"{said}\n{child.StandardOutput.ReadToEnd()}\n{log.Result}");
    }

    public static void InviteKill() => Console.WriteLine(Invitation);

    private static StartOptions AtBody(StartOptions? options) => (options ?? new()) with { StartsAtBody = true };

    private static void Play(Action<User> steps, StartOptions options, bool waitsForStart)
    {
        using var home = new ScratchFolder();
        using Process child = Start(steps, options with { DataFolder = options.DataFolder ?? home.Path }, waitsForStart);
        Task<string> output = child.StandardOutput.ReadToEndAsync(), log = child.StandardError.ReadToEndAsync();
        if (!child.WaitForExit(Limit))
        {
            child.Kill();
            Assert.Fail($"The journey did not end.\n{output.Result}\n{log.Result}");
        }

        Assert.True(child.ExitCode == 0, $"{output.Result}\n{log.Result}");
    }

    private static Process Start(Action<User> steps, StartOptions options, bool waitsForStart)
    {
        JsonObject captured = [.. CapturedFields(steps.Method.DeclaringType!).Select(field =>
            KeyValuePair.Create(field.Name, JsonSerializer.SerializeToNode(field.GetValue(steps.Target), field.FieldType)))];
        var order = new Order(steps.Method.MetadataToken, captured, options, waitsForStart);

        string dotnet = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
        return Process.Start(new ProcessStartInfo(dotnet, [typeof(Journey).Assembly.Location, JsonSerializer.Serialize(order)])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
    }

    private static int Main(string[] arguments)
    {
        Order order = JsonSerializer.Deserialize<Order>(arguments[0])!;
        var method = (MethodInfo)typeof(Journey).Module.ResolveMethod(order.Method)!;
        object? target = method.IsStatic ? null : Activator.CreateInstance(method.DeclaringType!);
        foreach (FieldInfo field in CapturedFields(method.DeclaringType!))
        {
            field.SetValue(target, order.Captured[field.Name].Deserialize(field.FieldType));
        }

        try
        {
            var user = new User(order.Options);
            if (order.WaitsForStart)
            {
                if (!order.Options.GoesStraightToView)
                {
                    user.BeRegular();
                }

                user.WaitForStart();
            }

            method.CreateDelegate<Action<User>>(target)(user);
            user.Leave();
            return 0;
        }
        catch (Exception error)
        {
            Console.WriteLine(error);
            return 1;
        }
    }

    private static IEnumerable<FieldInfo> CapturedFields(Type closure) =>
        closure.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Where(field => !field.FieldType.IsAssignableTo(typeof(Delegate)));

    private sealed record Order(int Method, JsonObject Captured, StartOptions Options, bool WaitsForStart);
}
