/*
 * Shows the assignees of the open card as one property cell, with the card, its project, the
 * rights and `save` all taken from the card context. With the right to edit it is a picker whose
 * choice goes straight to `save` as a patch of `assigneeIds`; without it, a plain list with a line
 * for nobody.
 */
import { useText } from '../../../core/i18n.ts'
import { AssigneePicker } from '../../../ui/people/AssigneePicker.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { PropertyCell } from './PropertyCell.tsx'

/** Who works on the card, people and agents. */
export function AssigneeRow() {
  const t = useText()
  const { card, project, can, save } = useCardDetail()
  // No copy is held in state here: a new choice is handed to the picker as selected only once the
  // card in the context carries it.
  const { assignees } = card
  return (
    <PropertyCell label={t('cardTemplate.item.assignee')} fields={['assignees']}>
      {can.edit ? (
        <AssigneePicker
          // Who has left the project is still named.
          members={[...project.members, ...assignees]}
          selectedUserIds={assignees.map(({ userId }) => userId)}
          onChange={(assigneeIds) => save({ assigneeIds })}
          showLabel={false}
          size="compact"
          missingHint={t('card.assigneeOutsideProject')}
        />
      ) : (
        <ul className="grid gap-1.5">
          {assignees.map((person) => (
            <li key={person.userId} className="flex min-w-0 items-center gap-2">
              <UserAvatar {...person} seed={person.userId} size="sm" />
              <span className="truncate">{displayName(person)}</span>
            </li>
          ))}
          {assignees.length === 0 && <li className="text-faint">{t('common.noneMasculine')}</li>}
        </ul>
      )}
    </PropertyCell>
  )
}
