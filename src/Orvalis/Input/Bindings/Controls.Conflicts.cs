using Quorvane.EventSystem.Events.Actions;
using Quorvane.EventSystem.Events.Commands;

namespace Quorvane.EventSystem.Controls;

// Settles who gets a key, a button or a number of fingers that several commands want. Evaluating a command can begin
// or end it and so lead back here; that is why the lists are walked by index.
public partial class Controls
{
    private enum Outcome
    {
        Unrelated,
        HolderIsTail,
        HolderLoses,
        ChallengerLoses,
    }

    private static Outcome Contest(CommandEvent holder, CommandEvent challenger)
    {
        if (holder == challenger || !holder.HasConfilct(challenger) || holder.HasSameInputs(challenger))
        {
            return Outcome.Unrelated;
        }

        CommandEvent? tail = CommandEvent.IsSubset(holder, challenger);
        if (tail == holder)
        {
            return Outcome.HolderIsTail;
        }

        // The longer chord has been broken while its tail goes on.
        if (tail == challenger && !holder.Evaluate() && challenger.Evaluate())
        {
            return Outcome.HolderLoses;
        }

        return CommandEvent.HigherPriority(holder, challenger) == challenger ? Outcome.HolderLoses : Outcome.ChallengerLoses;
    }

    /// <summary>Whether the challenger loses. Those it beats on the way are put out, even if it loses later.</summary>
    private bool HasConflict(CommandEvent challenger) => LosesToActiveCommand(challenger) || LosesToPendingAction(challenger);

    private bool LosesToActiveCommand(CommandEvent challenger)
    {
        for (int i = 0; i < m_activeCommands.Count; i++)
        {
            CommandEvent holder = m_activeCommands[i];
            switch (Contest(holder, challenger))
            {
                case Outcome.ChallengerLoses:
                    return true;
                case Outcome.HolderIsTail:
                    m_activeCommands.RemoveAt(i--);
                    break;
                case Outcome.HolderLoses:
                    holder.ForceEnd();
                    break;
            }
        }

        return false;
    }

    private bool LosesToPendingAction(CommandEvent challenger)
    {
        for (int i = 0; i < m_actionEventsToExecute.Count; i++)
        {
            ActionEvent pending = m_actionEventsToExecute[i];
            Outcome outcome = pending.ExecutedCommand is { } holder ? Contest(holder, challenger) : Outcome.Unrelated;
            if (outcome == Outcome.ChallengerLoses)
            {
                return true;
            }

            if (outcome != Outcome.Unrelated && m_actionEventsToExecute.Remove(pending))
            {
                i--;
            }
        }

        return false;
    }

    private void CommandStartHandler(CommandEvent command)
    {
        if (!HasConflict(command))
        {
            RegisterCommandEvent(command);
        }
    }

    private void CommandEndHandler(CommandEvent command) => AddOnce(m_commandsToDeregister, command);

    private void RegisterCommandEvent(CommandEvent command) => AddOnce(m_activeCommands, command);

    private void DeregisterCommandEvent(CommandEvent command) => m_activeCommands.Remove(command);

    private static void AddOnce(List<CommandEvent> commands, CommandEvent command)
    {
        if (!commands.Contains(command))
        {
            commands.Add(command);
        }
    }
}
