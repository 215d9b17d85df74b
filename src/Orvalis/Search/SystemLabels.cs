namespace Orvalis.Search;

/// <summary>On a grid of systems: keeps their names in one size, the nearest to the user's at which all fit.</summary>
public sealed class SystemLabels : Component
{
    /// <summary>To be called when the cells have got another size.</summary>
    public void Fit()
    {
        List<SystemIconButton> buttons = Owner.GetAllInChildren<SystemIconButton>(includeInactive: true);
        Text[] labels = [.. buttons.Select(button => button.label).OfType<Text>()];
        labels.FitAlike(TextStyle.Caption.Size, Owner.Require<GridLayout>().CellSize.X - 2 * Space.Hair);
    }

    // After the labels themselves, which take the new font and size first.
    protected override void OnFirstFrame()
    {
        LocalizationManager.instance.languageChangeEvent += Fit;
        UniversalAppMaster.appSettingFontSizeChangeEvent += Fit;
        Fit();
    }

    protected override void OnDestroy()
    {
        LocalizationManager.instance?.languageChangeEvent -= Fit;
        UniversalAppMaster.appSettingFontSizeChangeEvent -= Fit;
    }
}
