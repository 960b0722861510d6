/*
 * Ties the generic entry line to the checklist in the card context. The typed title lives there
 * and not here, and add gets no argument, so it has to take the title from the context's own
 * state.
 */
import { useText } from '../../../core/i18n.ts'
import { useCardDetail } from '../data/card-context.ts'
import { NewEntry } from './NewEntry.tsx'

/** The line below a checklist in which the next step is typed. */
export function NewStep() {
  const t = useText()
  const { card, project, checklist } = useCardDetail()
  return (
    <NewEntry
      label={t('card.checklist.newItem')}
      addLabel={t('card.checklist.addItem')}
      value={checklist.newTitle}
      onChange={checklist.setNewTitle}
      onAdd={checklist.add}
      autocomplete={{
        fieldName: 'checklist.item',
        projectId: project.projectId,
        cardId: card.id,
        ...(project.scopeId && { scopeId: project.scopeId }),
        ...(card.title && { siblingFields: { cardTitle: card.title } }),
      }}
    />
  )
}
