namespace Stage.Rendering;

/// <summary>How carefully the 3D picture on the screen is drawn.</summary>
public enum PictureQuality
{
    /// <summary>Always finished on a graphics card; as <see cref="DraftThenFinished"/> on a software renderer.</summary>
    Automatic,

    /// <summary>A draft while things change, finished over the next frames once they rest.</summary>
    DraftThenFinished,

    /// <summary>Full detail, antialiased and darkened, in the frame of every change.</summary>
    Finished,

    /// <summary>Only ever the draft: the cheapest true picture.</summary>
    Draft,

    /// <summary>Full detail without antialiasing or darkening.</summary>
    Plain,
}
