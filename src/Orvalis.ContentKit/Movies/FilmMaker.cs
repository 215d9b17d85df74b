/*
 * Makes a film, its cues and its poster from a script, or only stills for a trial. The constructor
 * speaks each sentence and lays out the shots and the narration on one timeline, so both are
 * complete before anything is drawn. Film then pipes finished frames to ffmpeg for a large
 * intermediate file, and Compress joins that with the narration at a size within the limit. The
 * steps share the shots, the narration and the scratch files, so their order matters.
 */
using System.Runtime.InteropServices;
using Orvalis.Views;
using Stage;
using Stage.Audio;
using Stage.Hosting;
using Stage.Rendering;
using static System.FormattableString;

namespace Orvalis.ContentKit.Movies;

/// <summary>
/// Makes a film from its script: the sentences are spoken first, and their lengths time the shots. This takes minutes, so
/// it is a command of its own and the films are committed.
/// </summary>
public sealed class FilmMaker
{
    public const int MostBytes = 1_500_000;

    private const float TitleSeconds = 3, PauseSeconds = 0.7f, ClosingSeconds = 1;
    private const int PosterSide = 360;

    private readonly Sources sources;
    private readonly Movie movie;
    private readonly BuildOptions options;
    private readonly List<Shot> shots = [];
    private readonly List<float> narration = [];
    private readonly string scratch;
    private readonly Studio studio;

    private FilmMaker(Sources sources, IReadOnlyList<BuiltScene> scenes, Movie movie, BuildOptions options)
    {
        (this.sources, this.movie, this.options) = (sources, movie, options);
        // A prefix for file names, not a folder: the endings .wav, .mkv, .raw and .mp4 and the
        // numbers of the stills are added to it.
        scratch = Path.Combine(Directory.CreateDirectory(Path.Combine(options.CacheFolder, "films")).FullName, movie.Id);
        var views = new ViewTable(sources, scenes, []);
        foreach (TableRow line in movie.Script)
        {
            Shot? last = shots.LastOrDefault();
            // An empty "show" keeps the very staging of the shot before, which Add takes as a sign
            // that nothing has to move. The first line has none to keep and asks the views.
            Add(line, line["show"] == "" && last is not null ? last.Staging : views.Stage(line, Sex.Male).Staging, last);
        }

        // Needs at least one shot; Make lets only movies with a script through.
        studio = new Studio(shots[0].Staging.Scene, pointsOf => Motion.Of(movie.Row, sources, pointsOf));
    }

    /// <param name="ids">None for all that have a script.</param>
    /// <param name="onlyStills">Leaves three pictures of each shot in the cache instead, for trying a script out.</param>
    public static void Make(BuildOptions options, IReadOnlyList<string> ids, bool onlyStills)
    {
        var sources = new Sources(options.ContentFolder);
        IReadOnlyList<BuiltScene> scenes = PackBuilder.BuildScenes(sources, options);
        var scripted = sources.Movies.All.Where(movie => movie.Script.Count > 0).ToDictionary(movie => movie.Id);
        foreach (string id in ids.Count == 0 ? [.. scripted.Keys] : ids)
        {
            // Checked as each id's turn comes, so the films of earlier ids are already made when
            // this throws.
            Movie movie = scripted.GetValueOrDefault(id)
                ?? throw new TableException(sources.PathOf("movies/script.tsv"), 1, $"no line is of the movie \"{id}\"");
            HostThread.Run(() =>
            {
                var maker = new FilmMaker(sources, scenes, movie, options);
                (onlyStills ? maker.TakeStills : (Action)maker.Film)();
                World.Clear();
            });
        }
    }

    /// <summary>
    /// Must be called in the order of the script, since time, frames, poses and camera continue
    /// from the last shot. With sentences of 4 and 5 seconds and one staging, the first is spoken
    /// from 3 to 7 and its shot ends at 7.7; the second is spoken from 7.7 to 12.7 and, as the
    /// last, ends at 14.4. A new staging would delay the second sentence by 0.4.
    /// </summary>
    private void Add(TableRow line, Staging staging, Shot? last)
    {
        // Every sentence overwrites the same file, so it is decoded before the next one is spoken.
        sources.Voice.Speak(SpokenText.Of(line.Required("en")), scratch + ".wav");
        AudioClip sentence = AudioClip.Decode(File.ReadAllBytes(scratch + ".wav"), movie.Id)!;
        float start = last?.End ?? 0, from = start + (last is null ? TitleSeconds : staging == last.Staging ? 0 : 0.4f);
        float to = from + sentence.Length, end = to + PauseSeconds + (line == movie.Script[^1] ? ClosingSeconds : 0);
        // Fills up with silence to an absolute position, so rounding does not add up over the
        // sentences. The count cannot be negative, as each sentence starts after the pause of the
        // one before.
        narration.AddRange(new float[(int)(from * Voice.SampleRate) - narration.Count]);
        narration.AddRange(sentence.Samples);
        // Starts with the pose in which the last shot ended, so the motion does not jump, and the
        // array is never empty.
        float[] poses = [last?.Poses[^1] ?? 0, .. line.List("poses", ' ').Select(pose => line.ParseNumber(pose, "poses"))];
        shots.Add(new Shot(line, staging, last?.Staging ?? staging, poses, last is null ? 0 : last.FirstFrame + last.Frames,
            (int)MathF.Ceiling((end - start) * Shot.FrameRate), from, to)
        {
            // The first shot gets its own camera here, as it has nothing to come from.
            CameraBefore = last?.CameraAt(last.LastFrame) ?? staging.Camera,
        });
    }

    private void TakeStills()
    {
        foreach ((int index, Shot shot) in shots.Index())
        {
            List<Pointer> pointers = Pointer.For(shot, studio, sources.Selections);
            foreach ((char suffix, float share) in "abc".Zip([0.3f, 0.65f, 1]))
            {
                Moment moment = studio.MomentAt(shot, (int)float.Lerp(shot.FirstFrame, shot.LastFrame, share));
                using Texture picture = studio.Draw(shot, moment);
                // Lines and brightness are full whatever the time, so no fade hides what is being
                // tried out.
                using var still = new Texture(Studio.Width, Studio.Height, FilmFrame.Finish(picture, moment, pointers, 1, 1));
                File.WriteAllBytes($"{scratch}-{index + 1}{suffix}.jpg", still.EncodeJpeg(90));
            }
        }

        options.Report(Invariant($"{movie.Id} would last {shots[^1].End:0.0} s; its stills are {scratch}-*.jpg"));
    }

    private void Film()
    {
        List<List<Pointer>> pointers = shots.ConvertAll(shot => Pointer.For(shot, studio, sources.Selections));
        List<Cue> cues = [new(Cue.Title, 0, TitleSeconds)];
        // Drawn frames are stored quickly and with little loss, so that Compress can encode
        // repeatedly without drawing again. Size and pixel format must match the bytes from
        // FilmFrame.Finish.
        using (var encoder = new ExternalTool("ffmpeg",
        [
            "-v", "error", "-y", "-f", "rawvideo", "-pix_fmt", "rgba", "-s", $"{Studio.Width}x{Studio.Height}",
            "-r", $"{Shot.FrameRate}", "-i", "-", "-vf", "scale=out_color_matrix=bt709", "-colorspace", "bt709",
            "-pix_fmt", "yuv420p", "-c:v", "libx264", "-preset", "ultrafast", "-crf", "8", $"file:{scratch}.mkv",
        ]))
        {
            foreach ((int index, Shot shot) in shots.Index())
            {
                // Labels wait for the sentence and, if the staging changes, also for the end of
                // the move. Their cues and their lines share this time and so appear together.
                float labelled = Math.Max(shot.SpokenFrom,
                    (float)shot.FirstFrame / Shot.FrameRate + (shot.Staging == shot.Before ? 0 : Shot.MoveSeconds));
                // Ends 0.6 seconds after the speech, which leaves 0.1 before the next sentence can
                // start.
                cues.Add(new($"{index + 1}", shot.SpokenFrom, shot.SpokenTo + PauseSeconds - 0.1f));
                cues.AddRange(pointers[index].Select(pointer => new Cue(pointer.Name, labelled, shot.End, pointer.Place)));
                Shoot(shot, pointers[index], labelled, encoder.Input);
                options.Report($"{movie.Id}: shot {index + 1} of {shots.Count}");
            }

            encoder.Finish();
        }

        Compress();
        // Written after Compress, so if encoding fails, the earlier film keeps the cues that fit
        // it.
        Cue.Write(movie.CuesPath, [.. cues, new(Cue.TheEnd, shots[^1].End, shots[^1].End)]);
        TakePoster(shots[(int)movie.Row.Number("poster", 1) - 1]);
    }

    /// <summary>
    /// Draws each distinct moment once and keeps its picture until its last use. For moments A, A,
    /// B, A the picture of A is disposed of after the fourth frame. Fades depend on time, not on
    /// the moment, so they are applied per frame to the shared picture.
    /// </summary>
    private void Shoot(Shot shot, List<Pointer> pointers, float labelled, Stream encoder)
    {
        Moment[] moments = [.. Enumerable.Range(shot.FirstFrame, shot.Frames).Select(frame => studio.MomentAt(shot, frame))];
        var uses = moments.CountBy(moment => moment).ToDictionary();
        Dictionary<Moment, Texture> drawn = [];
        foreach ((int index, Moment moment) in moments.Index())
        {
            float time = (float)(shot.FirstFrame + index) / Shot.FrameRate;
            Texture picture = drawn.GetValueOrDefault(moment) ?? (drawn[moment] = studio.Draw(shot, moment));
            float lines = AdditionalTexts.UpdateAlphaFadeInOut(labelled, shot.End, time, 1);
            // The rise from 0.3 runs over the second from 2.2 to 3.2, around the end of the title;
            // the other factor falls over the closing second.
            float brightness =
                float.Lerp(0.3f, 1, Shot.Ease(time - TitleSeconds + 0.8f)) * Shot.Ease((shots[^1].End - time) / ClosingSeconds);
            encoder.Write(FilmFrame.Finish(picture, moment, pointers, lines, brightness));
            if (--uses[moment] == 0)
            {
                drawn.Remove(moment);
                picture.Dispose();
            }
        }
    }

    /// <summary>As well as the size allows. A key frame every few seconds keeps seeks quick.</summary>
    private void Compress()
    {
        File.WriteAllBytes(scratch + ".raw", MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(narration)));
        int bytes = int.MaxValue;
        // Runs at least once, then raises the rate factor by 6 for each doubling over the limit:
        // 3,000,000 bytes lead from 27 to 33, and 2,000,000 to 30. Rounding up makes every step at
        // least 1.
        for (int loss = 27; bytes > MostBytes; loss += (int)Math.Ceiling(6 * Math.Log2((double)bytes / MostBytes)))
        {
            // Each try starts from the intermediate file, so losses do not pile up. The sound is
            // padded with silence, and the length is cut at the last shot's end.
            ExternalTool.Run("ffmpeg",
            [
                "-nostdin", "-v", "error", "-y", "-i", $"file:{scratch}.mkv", "-f", "f32le", "-ar", $"{Voice.SampleRate}",
                "-i", $"file:{scratch}.raw", "-af", "apad", "-t", Invariant($"{shots[^1].End:0.000}"), "-colorspace", "bt709",
                "-c:v", "libx264", "-preset", "slow", "-crf", $"{loss}", "-g", "96", "-c:a", "aac", "-b:a", "32k",
                "-movflags", "+faststart", $"file:{scratch}.mp4",
            ]);
            bytes = (int)new FileInfo(scratch + ".mp4").Length;
            options.Report($"{movie.Id}: {bytes} bytes at a rate factor of {loss}");
        }

        // The film's own path is touched only once a version fits.
        File.Move(scratch + ".mp4", movie.FilmPath, overwrite: true);
        File.Delete(scratch + ".mkv");
    }

    /// <summary>
    /// Skips FilmFrame.Finish, so the poster has no dark margins, pointers or closing fade.
    /// </summary>
    private void TakePoster(Shot shot)
    {
        using Texture picture = studio.Draw(shot, studio.MomentAt(shot, shot.LastFrame), PosterSide, PosterSide);
        File.WriteAllBytes(movie.PosterPath, picture.EncodeJpeg(85));
    }
}
