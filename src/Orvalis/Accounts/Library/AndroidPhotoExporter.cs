namespace Orvalis.Accounts;

/// <summary>Copies pictures into a folder of the application's name among the user's pictures.</summary>
public static class AndroidPhotoExporter
{
    /// <summary>The setting that names another folder than the system's for pictures.</summary>
    public const string FolderKey = "pictures_folder";

    public static string? GetGalleryPath()
    {
        string usual =
            Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);
        return Settings.GetText(FolderKey, usual) is { Length: > 0 } folder ? folder : null;
    }

    /// <summary>Overwrites nothing: after card.png come card_1.png and card_2.png.</summary>
    public static bool ExportPhotoToGallery(string sourcePath, string fileName)
    {
        if (!File.Exists(sourcePath))
        {
            Log.Error("ExportPhotoToGallery - Can't find the file at location: " + sourcePath);
            return false;
        }

        if (GetGalleryPath() is not { } gallery)
        {
            Log.Error("ExportPhotoToGallery - Can't find a path for exporting photos!");
            return false;
        }

        return LibraryFiles.Try("ExportPhotoToGallery - The picture cannot be copied:", () =>
        {
            string folder = Directory.CreateDirectory(Path.Combine(gallery, ShareableContent.ProductName)).FullName;
            string name = LibraryFiles.NameOnly(fileName), target = Path.Combine(folder, name);
            for (int number = 1; Path.Exists(target); number++)
            {
                target = Path.Combine(folder, $"{Path.GetFileNameWithoutExtension(name)}_{number}{Path.GetExtension(name)}");
            }

            File.Copy(sourcePath, target);
        });
    }
}
