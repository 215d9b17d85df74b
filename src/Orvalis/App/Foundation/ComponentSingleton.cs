namespace Orvalis.App;

/// <summary>A component of which only one may exist: a second one removes itself, together with its object.</summary>
public abstract class ComponentSingleton<T> : Component
    where T : ComponentSingleton<T>
{
    public static T? instance
    {
        get => field.OrNull();
        set;
    }

    /// <summary>An override calls this first and stops if it finds itself destroyed.</summary>
    protected override void OnCreate()
    {
        if (instance is null)
        {
            instance = (T)this;
        }
        else
        {
            Owner.DestroyNow();
        }
    }
}
