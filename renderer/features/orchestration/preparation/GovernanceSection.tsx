/*
 * Shows a fold with a row per card, where its assignment can be locked and a person's approval
 * demanded. The selection belongs to the parent: a box sends up a new list for its own rule, and
 * the new selection comes back down through the props. Only whether the fold is open is kept here.
 */
import { Flag, Lock } from 'lucide-react'
import { useState } from 'react'
import type { OrchestrationPreparation } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { LongList } from '../LongList.tsx'
import { lockProblem, type OrchestrationSelection } from '../logic/selection.ts'

type Rules = Pick<OrchestrationSelection, 'locked' | 'milestones'>

/**
 * Gives a new list and leaves the old one alone, since the selection is read-only. Ids aren't
 * checked for being there already: adding relies on the box having been unticked.
 */
const toggled = (ids: readonly string[], id: string, isIn: boolean) =>
  isIn ? [...ids, id] : ids.filter((other) => other !== id)

interface RowProps {
  card: OrchestrationPreparation['cards'][number]
  /** By user id. */
  names: ReadonlyMap<string, string>
  selection: OrchestrationSelection
  isDisabled: boolean
  /**
   * Has just the rule that was changed, so the receiver has to keep the other one.
   */
  onChange(rules: Partial<Rules>): void
}

function OrchestrationGovernanceRow({ card, names, selection, isDisabled, onChange }: RowProps) {
  const t = useText()
  const { cardId, title, assigneeUserIds } = card
  // The reason is also the end of a text key, as in lockUnavailablePilot, so a new reason needs a
  // text of its own. It disables the lock alone; a milestone can still be set.
  const problem = lockProblem(card, selection)
  const { locked, milestones } = selection
  // An assignee who isn't in the team has no name in the map and gets a general one; without
  // assignees the join is empty and the row says so.
  const assignees = assigneeUserIds.map((id) => names.get(id) ?? t('orchestration.unavailableTeamMember')).join(', ')
  return (
    <li className="flex min-h-13 flex-wrap items-center gap-x-4 gap-y-1.5 px-3 py-2 [contain-intrinsic-size:auto_52px] [content-visibility:auto]">
      <div className="min-w-[min(100%,12rem)] flex-1">
        <p className="truncate font-medium">{title}</p>
        <p className="text-xs leading-4 text-muted">
          {assignees || t('orchestration.unassigned')}
          {problem && <span className="text-faint"> · {t(`orchestration.lockUnavailable${problem}`)}</span>}
        </p>
      </div>
      <div className="flex shrink-0 flex-wrap gap-1.5">
        <Checkbox
          size="xs"
          checked={locked.includes(cardId)}
          ariaLabel={t('orchestration.lockCard', { title })}
          disabled={isDisabled || problem !== undefined}
          onChange={(isIn) => onChange({ locked: toggled(locked, cardId, isIn) })}
        >
          <Lock size={12} aria-hidden />
          {t('orchestration.lockAssignment')}
        </Checkbox>
        <Checkbox
          size="xs"
          checked={milestones.includes(cardId)}
          ariaLabel={t('orchestration.milestoneCard', { title })}
          disabled={isDisabled}
          onChange={(isIn) => onChange({ milestones: toggled(milestones, cardId, isIn) })}
        >
          <Flag size={12} aria-hidden />
          {t('orchestration.milestone')}
        </Checkbox>
      </div>
    </li>
  )
}

interface Props {
  preparation: OrchestrationPreparation
  selection: OrchestrationSelection
  /** How many cards the last change of the team has unlocked. */
  removedLocks: number
  isDisabled: boolean
  onChange(rules: Partial<Rules>): void
}

/** Rules for single cards: who keeps theirs, and which ones a person has to accept. */
export function GovernanceSection({ preparation, selection, removedLocks, isDisabled, onChange }: Props) {
  const t = useText()
  // Follows the fold through onToggle, so that the summary of both counts shows only while the
  // rows are hidden.
  const [isOpen, setOpen] = useState(false)
  // Built here for all rows, instead of a search through the team for each assignee.
  const names = new Map(preparation.team.map(({ userId, name }) => [userId, name]))
  const summary = t('orchestration.governanceSummary', {
    assignments: t('orchestration.lockedAssignmentCount', { count: selection.locked.length }),
    milestones: t('orchestration.humanMilestoneCount', { count: selection.milestones.length }),
  })
  return (
    <>
      <Fold title={t('orchestration.governance')} state={isOpen ? undefined : summary} onToggle={setOpen}>
        <p className="mb-2 text-xs leading-4.5 text-muted">{t('orchestration.governanceDescription')}</p>
        <LongList items={preparation.cards} rowHeight={52}>
          {(card) => (
            <OrchestrationGovernanceRow
              card={card}
              names={names}
              selection={selection}
              isDisabled={isDisabled}
              onChange={onChange}
            />
          )}
        </LongList>
      </Fold>
      {removedLocks > 0 && (
        <p role="status" className="mt-1.5 text-xs leading-4.5 text-warning">
          {t('orchestration.assignmentLocksRemoved', { count: removedLocks })}
        </p>
      )}
    </>
  )
}
