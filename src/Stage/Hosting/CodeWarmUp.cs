using System.Reflection;
using System.Runtime.CompilerServices;

namespace Stage.Hosting;

/// <summary>Compiles the program's methods on a spare core, so that the first use of a thing need not wait for that.</summary>
public static class CodeWarmUp
{
    private const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private const int FewestCores = 4;

    /// <summary>Takes the stage, then the application. Generic code is left to its first use.</summary>
    public static void Begin(Assembly application)
    {
        Assembly[] assemblies = [typeof(CodeWarmUp).Assembly, application];
        if (Environment.ProcessorCount >= FewestCores)
        {
            new Thread(() => Array.ForEach(assemblies, Compile)) { IsBackground = true, Name = "Code warm-up" }.Start();
        }
    }

    private static void Compile(Assembly assembly)
    {
        IEnumerable<MethodBase> methods = assembly.GetTypes()
            .Where(type => !type.ContainsGenericParameters)
            .SelectMany(type => type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared)))
            .Where(method => !method.ContainsGenericParameters && method.GetMethodBody() is not null);
        foreach (MethodBase method in methods)
        {
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
    }
}
