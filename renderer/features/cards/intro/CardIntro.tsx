import { useState } from 'react'
import { readUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { useCardDetail } from '../detail/card-context.ts'
import { Description } from './Description.tsx'
import { descriptionDraftKey } from './description-desk.ts'
import { TitleField } from './TitleField.tsx'

/** What a card is called and what it is about. */
export function CardIntro({ writes }: { writes: number }) {
  const { card, project, can } = useCardDetail()
  const [isEditing, setEditing] = useState(() => can.edit && readUnsavedText(descriptionDraftKey(card.id)) !== null)
  const [seen, setSeen] = useState(writes)
  if (seen !== writes) {
    setSeen(writes)
    setEditing(true)
  }
  const labels = project.labels.filter(({ id }) => card.labelIds.includes(id))
  return (
    <div className="grid gap-2">
      {labels.length > 0 && (
        <div className="flex flex-wrap gap-1">
          {labels.map(({ id, name, color }) => (
            <Tag key={id} hue={color as `#${string}`}>
              {name}
            </Tag>
          ))}
        </div>
      )}
      <TitleField onEnter={() => setEditing(true)} />
      <Description
        writes={writes}
        isEditing={isEditing}
        onEdit={() => setEditing(true)}
        onDone={() => setEditing(false)}
      />
    </div>
  )
}
