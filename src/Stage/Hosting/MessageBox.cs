using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>
/// An alert of the system's own with one or two buttons. It appears in the next frame, and frames stand still while it
/// is up. Without a real window it is logged and stays among the <see cref="Unanswered"/> until someone answers it.
/// </summary>
public sealed class MessageBox
{
    private static readonly List<MessageBox> unanswered = [];

    private readonly Action<int>? answered;

    static MessageBox() => World.Cleared += unanswered.Clear;

    private MessageBox(string title, string message, string[] buttons, Action<int>? answered) =>
        (Title, Message, Buttons, this.answered) = (title, message, buttons, answered);

    public static IReadOnlyList<MessageBox> Unanswered => unanswered;

    public string Title { get; }

    public string Message { get; }

    public IReadOnlyList<string> Buttons { get; }

    /// <summary>
    /// The answer is 0 for <paramref name="accept"/> and 1 for <paramref name="decline"/>. Escape, closing the box and
    /// a box that cannot be shown all count as the last button.
    /// </summary>
    public static void Show(string title, string message, string accept, string? decline = null, Action<int>? answered = null)
    {
        var box = new MessageBox(title, message, decline is null ? [accept] : [accept, decline], answered);
        unanswered.Add(box);
        if (!Window.Exists)
        {
            Log.Info($"{title}: {message}");
            return;
        }

        Background.Post(() =>
        {
            int pressed = AskNow(title, message, box.Buttons);
            Host.DropPendingInput();
            box.Answer(pressed);
        });
    }

    public void Answer(int button)
    {
        if (unanswered.Remove(this))
        {
            answered?.Invoke(button);
        }
    }

    internal static unsafe int AskNow(string title, string message, IReadOnlyList<string> labels)
    {
        CLibrary.UseUtf8For(title + message);
        int last = labels.Count - 1;
        nint[] texts = [.. labels.Append(title).Append(message).Select(Marshal.StringToCoTaskMemUTF8)];
        SDL_MessageBoxButtonData* buttons = stackalloc SDL_MessageBoxButtonData[labels.Count];
        for (int i = 0; i <= last; i++)
        {
            buttons[i] = new SDL_MessageBoxButtonData { buttonID = i, text = (byte*)texts[i] };
        }

        buttons[0].flags |= SDL_MessageBoxButtonFlags.SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
        buttons[last].flags |= SDL_MessageBoxButtonFlags.SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
        var box = new SDL_MessageBoxData
        {
            flags = SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION,
            window = Window.Handle,
            title = (byte*)texts[^2],
            message = (byte*)texts[^1],
            numbuttons = labels.Count,
            buttons = buttons,
        };
        int pressed = -1;
        if (!SDL_ShowMessageBox(&box, &pressed))
        {
            Log.Error($"The message \"{message}\" could not be shown: {SDL_GetError()}");
        }

        Array.ForEach(texts, Marshal.FreeCoTaskMem);
        return pressed < 0 ? last : pressed;
    }
}
