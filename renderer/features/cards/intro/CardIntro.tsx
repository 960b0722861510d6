/*
 * Shows a card's labels, title and description, and holds whether the description is being
 * written. Both the title field and the description switch to writing through `write`; a changed
 * `writes` does so from outside.
 */
import { useState } from 'react'
import { expectField } from '../../../ui/behaviour/expect-field.ts'
import { useCardDetail } from '../data/card-context.ts'
import { CardLabels } from '../tile/CardLabels.tsx'
import { Description } from './Description.tsx'
import { handedOut, keptDescription } from './description-copy.ts'
import { TitleField } from './TitleField.tsx'

/** What a card is called and what it is about. */
export function CardIntro({ writes }: { writes: number }) {
  const { card, project, can } = useCardDetail()
  // Unsaved words reopen the editor, even for a reader, until `handedOut` notes that they were
  // given back.
  const [isEditing, setEditing] = useState(
    () => keptDescription(card.id).read() !== null && (can.edit || !handedOut.has(card.id)),
  )
  const [seen, setSeen] = useState(writes)
  // Compared during render, so the editor opens without an effect; storing `writes` first ends the
  // repetition.
  if (seen !== writes) {
    setSeen(writes)
    setEditing(true)
  }
  const write = () => {
    if (!isEditing) expectField()
    setEditing(true)
  }
  // Keeps the card's label order and drops ids that the project has no label for.
  const labels = card.labelIds.flatMap((id) => project.labels.find((label) => label.id === id) ?? [])
  return (
    <div className="grid gap-2">
      <CardLabels labels={labels} />
      <TitleField onEnter={write} />
      <Description writes={writes} isEditing={isEditing} onEdit={write} onDone={() => setEditing(false)} />
    </div>
  )
}
