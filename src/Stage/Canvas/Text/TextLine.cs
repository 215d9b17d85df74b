namespace Stage.Canvas;

/// <summary>One line of a laid-out text, in canvas units.</summary>
/// <param name="Start">The index in the source text at which it begins; never inside a tag.</param>
/// <param name="End">The index after its last character, without the line break.</param>
/// <param name="Top">How far below the upper edge of the box it begins.</param>
/// <param name="Width">Without the blanks at which it was wrapped.</param>
/// <param name="Baseline">How far below the upper edge of the box its letters stand.</param>
public readonly record struct TextLine(int Start, int End, float Left, float Top, float Width, float Height, float Baseline);
