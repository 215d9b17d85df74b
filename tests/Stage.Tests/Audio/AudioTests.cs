namespace Stage.Tests.Audio;

public class AudioTests : StageTest
{
    // Each file holds a quarter of a second of 440 Hz at half the full level.
    private static byte[] Tone(string extension) => File.ReadAllBytes($"{AppContext.BaseDirectory}/Audio/tone.{extension}");

    [Theory]
    [InlineData("wav")]
    [InlineData("ogg")]
    [InlineData("mp3")]
    public void Each_format_gives_the_tone_that_is_in_the_file(string extension)
    {
        AudioClip clip = AudioClip.Decode(Tone(extension), "tone")!;

        // MP3 pads both ends with silence, so the pitch is taken from a tenth of a second in the middle.
        float[] middle = clip.Samples[(clip.SampleRate / 10)..(clip.SampleRate / 5)];
        Assert.InRange(middle.Zip(middle.Skip(1)).Count(pair => pair.First < 0 && pair.Second >= 0), 43, 45);
        Assert.InRange(middle.Max(), 0.45f, 0.55f);
        Assert.InRange(clip.Length, 0.25f, 0.37f);
    }

    [Theory]
    [InlineData("wav")]
    [InlineData("ogg")]
    [InlineData("mp3")]
    public void A_broken_sound_is_one_log_line_with_its_name(string extension)
    {
        Assert.Null(AudioClip.Decode(Tone(extension)[..30], "sounds/femur"));
        Assert.Contains("sounds/femur", Assert.Single(Errors));
    }

    [Fact]
    public void Without_a_device_a_clip_plays_for_its_length_muted_or_not_and_stops_with_its_object()
    {
        AudioSource source = new SceneObject("Speaker").Add<AudioSource>();
        source.Clip = new AudioClip("half a second", new float[8000], channels: 2, sampleRate: 8000);
        source.Play();
        source.IsMuted = true;
        RunFrames(29);
        Assert.True(source.IsPlaying);
        RunFrames(2);
        Assert.False(source.IsPlaying);

        source.Play();
        source.Owner.SetActive(false);
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.False(source.IsPlaying);
    }
}
