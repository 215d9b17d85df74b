using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;

namespace Orvalis.Views;

/// <summary>One visited view, as it was left. Its JSON form is what is stored for resuming.</summary>
public sealed class ViewSeriesData
{
    private string? storedText;

    public ViewSeriesData(QuickviewJSON quickview) => this.quickview = quickview;

    /// <inheritdoc cref="InitializeWithJSONObject"/>
    public ViewSeriesData(JsonObject? json) => InitializeWithJSONObject(json);

    /// <inheritdoc cref="InitializeWithJSONObject"/>
    public ViewSeriesData(string jsonString) => InitializeWithJSONString(jsonString);

    /// <summary>The entry's own copy of the root view, with the state written into it.</summary>
    public QuickviewJSON quickview { get; private set; }

    public bool animatedScenePlaying { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float animatedSceneTime { get; set; }

    /// <summary>As it was last stored. Only the view on the screen changes, so the others need not be written anew.</summary>
    public string StoredText => storedText ??= ConvertToJSONString();

    /// <summary>Somebody has drawn, written, labelled, answered or taken apart something in it.</summary>
    public bool HoldsWork => quickview.HoldsWork;

    public JsonObject ConvertToJSONObject() => new()
    {
        [nameof(quickview)] = quickview.ConvertToJSONObject(),
        [nameof(animatedScenePlaying)] = animatedScenePlaying,
        [nameof(animatedSceneTime)] = Numbers.Format(animatedSceneTime),
    };

    public string ConvertToJSONString() => ConvertToJSONObject().ToText();

    /// <summary>To be called when the view has changed.</summary>
    public void ForgetStoredText() => storedText = null;

    /// <exception cref="FormatException">It is no stored entry. Whoever resumes falls back to the default view.</exception>
    [MemberNotNull(nameof(quickview))]
    public void InitializeWithJSONObject(JsonObject? json)
    {
        JsonNode? view = json.Member(nameof(quickview));
        if (view.Member("fields") is not JsonObject
            || !bool.TryParse(json.Member(nameof(animatedScenePlaying)).Text() ?? bool.FalseString, out bool isPlaying)
            || !Numbers.TryParse(json.Member(nameof(animatedSceneTime)).Text() ?? "0", out float time))
        {
            throw new FormatException("The stored view cannot be read.");
        }

        (quickview, storedText) = (QuickviewJSON.GetQuickviewJSON(view), null);
        (animatedScenePlaying, animatedSceneTime) = (isPlaying, time);
    }

    /// <inheritdoc cref="InitializeWithJSONObject"/>
    [MemberNotNull(nameof(quickview))]
    public void InitializeWithJSONString(string jsonString)
    {
        InitializeWithJSONObject(Json.ParseObject(jsonString, "the stored view"));
        storedText = jsonString;
    }
}
