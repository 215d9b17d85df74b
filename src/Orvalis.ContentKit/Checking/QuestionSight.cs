namespace Orvalis.ContentKit.Checking;

/// <summary>How much of its answer a quiz shows from its camera in one of the two bodies.</summary>
/// <param name="Samples">Each is about four pixels.</param>
public sealed record QuestionSight(string Quiz, string Question, string Body, int Samples);
