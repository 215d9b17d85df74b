namespace Orvalis.ContentKit.Checking;

/// <summary>What it takes to click the answer to a question.</summary>
public enum Reach
{
    AtOnce,
    AfterTurning,
    AfterDissecting,
    Never,
}

/// <summary>How one question of a quiz can be answered in one of the two bodies.</summary>
public sealed record QuestionReach(string Quiz, string Question, string Body, Reach Reach);
