using Stage.Audio;

namespace Orvalis.Content;

/// <summary>
/// Loads pictures, textures, sounds and texts of the content pack on other threads. An address is a resource path in any
/// letter case. What has been loaded is shared: never dispose of it. It stays loaded until it is released, but of textures
/// and pictures only the last few do.
/// </summary>
public sealed class AssetAddressLoader : ComponentSingleton<AssetAddressLoader>
{
    public const string ASSET_RAINBOWMAP = "asset_rainbowmap";

    /// <summary>Nothing comes from the network; a load that takes this long, as from a slow disk, counts as a download.</summary>
    private const float NoticeableSeconds = 0.3f;

    /// <summary>A bone's map takes megabytes, and a long sitting would come to hold them all.</summary>
    private const int TexturesKept = 2;

    /// <summary>More than a screen of thumbnails.</summary>
    private const int PicturesKept = 32;

    private static readonly string[] BitmapFiles = [".png", ".jpg", ".jpeg"];

    private readonly Dictionary<string, int> assetLoadDict = [];
    private readonly Dictionary<(Type Kind, string Address), Pending<object?>> loads = [];
    private readonly Dictionary<Type, (int Kept, Queue<string> Addresses)> recent = new()
    {
        [typeof(Texture)] = (TexturesKept, []),
        [typeof(Sprite)] = (PicturesKept, []),
    };

    /// <summary>The busy sign shows while this is above 0.</summary>
    public int assetsDisplayingSpinner { get; private set; }

    public bool IsLoadingAssetType(string assetType) => assetLoadDict.GetValueOrDefault(assetType) > 0;

    /// <summary>An asset that was loaded before arrives inside this call.</summary>
    /// <typeparam name="T"><see cref="Sprite"/>, <see cref="Texture"/>, <see cref="AudioClip"/> or a text.</typeparam>
    /// <param name="onLoadComplete">Gets nothing for an address that does not exist.</param>
    /// <param name="assetType">The name under which the load is counted; empty for none.</param>
    public Routine StartGetAddressableAsset<T>(
        string address, Action? onDownloadStart, Action<T?>? onLoadComplete, bool showSpinner, string assetType)
        where T : class => StartRoutine(GetAddressableAsset(address, onDownloadStart, onLoadComplete, showSpinner, assetType));

    /// <summary>Forgets the asset. Whoever still holds it can go on using it.</summary>
    public void Release<T>(string address) => loads.Remove((typeof(T), address.ToLowerInvariant()));

    protected override void OnEnable() => Housekeeping.Tidying += ForgetPictures;

    protected override void OnDisable() => Housekeeping.Tidying -= ForgetPictures;

    private static object? Read(Type kind, string address) => kind switch
    {
        _ when kind == typeof(Sprite) =>
            Resources.LoadBytes(address, BitmapFiles) is { } file ? Sprite.Decode(file, Path.GetFileName(address)) : null,
        _ when kind == typeof(Texture) => Resources.LoadBytes(address, BitmapFiles) is { } file ? Texture.TryDecode(file) : null,
        _ when kind == typeof(AudioClip) => AudioClip.Load(address),
        _ when kind == typeof(string) => Resources.LoadText(address),
        _ => throw new NotSupportedException($"A {kind.Name} cannot be loaded by address."),
    };

    private IEnumerator GetAddressableAsset<T>(
        string address, Action? onDownloadStart, Action<T?>? onLoadComplete, bool showSpinner, string assetType)
        where T : class
    {
        Count(assetType, 1);
        int spinners = 0;
        try
        {
            Pending<object?> load = LoadOf(typeof(T), address);
            float start = Clock.Time;
            yield return Wait.Until(() => load.IsDone || Clock.Time - start > NoticeableSeconds);
            if (!load.IsDone)
            {
                spinners = showSpinner ? 1 : 0;
                assetsDisplayingSpinner += spinners;
                onDownloadStart?.Invoke();
                yield return Wait.Until(() => load.IsDone);
            }

            if (load.Result is null)
            {
                loads.Remove((typeof(T), address.ToLowerInvariant()));
                Log.Warning($"Unable to load {address} {load.Error?.Message}".TrimEnd());
            }

            onLoadComplete?.Invoke(load.Result as T);
        }
        finally
        {
            assetsDisplayingSpinner -= spinners;
            Count(assetType, -1);
        }
    }

    private Pending<object?> LoadOf(Type kind, string address)
    {
        (Type, string) key = (kind, address.ToLowerInvariant());
        if (loads.TryGetValue(key, out Pending<object?>? known))
        {
            return known;
        }

        if (kind != typeof(Sprite) || Resources.Exists(address, BitmapFiles))
        {
            ForgetOldest(key);
            object? Work() => Read(kind, address);
            return loads[key] = kind == typeof(Sprite) ? Background.RunInTurn(Work) : Background.Run(Work);
        }

        // Drawings are small, and their sheets belong to this thread.
        var drawing = new Pending<object?>();
        drawing.Complete(Sprite.Load(address));
        return drawing;
    }

    private void ForgetPictures()
    {
        foreach ((Type kind, (_, Queue<string> addresses)) in recent)
        {
            while (addresses.TryDequeue(out string? address))
            {
                loads.Remove((kind, address));
            }
        }
    }

    private void ForgetOldest((Type Kind, string Address) coming)
    {
        if (recent.TryGetValue(coming.Kind, out (int Kept, Queue<string> Addresses) last))
        {
            last.Addresses.Enqueue(coming.Address);
            if (last.Addresses.Count > last.Kept)
            {
                loads.Remove((coming.Kind, last.Addresses.Dequeue()));
            }
        }
    }

    private void Count(string assetType, int change)
    {
        if (assetType != "")
        {
            assetLoadDict[assetType] = assetLoadDict.GetValueOrDefault(assetType) + change;
        }
    }
}
