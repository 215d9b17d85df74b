namespace Orvalis.Bench.Cross;

/// <summary>What a user can do with a feature. Every class in this folder is asked; no list names them.</summary>
internal interface IActions
{
    IEnumerable<UserAction> Actions(PatientUser user);
}
