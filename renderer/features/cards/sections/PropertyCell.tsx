import type { ReactNode } from 'react'
import type { InheritableField } from '../../../api/cards.ts'
import { useCardDetail } from '../data/card-context.ts'
import { InheritedMark } from './InheritedMark.tsx'

interface Props {
  label: string
  /** What it shows of the card: a subtask may take it from its parent. */
  fields: InheritableField[]
  children: ReactNode
}

/** A property of a card below its name. */
export function PropertyCell({ label, fields, children }: Props) {
  const { card, can, save } = useCardDetail()
  const isOwn = card.parentTaskId !== null && fields.some((field) => card.inheritanceState?.overrides[field])
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <div className="flex min-h-4 items-center gap-2 text-xs leading-4">
        <span aria-hidden className="font-semibold text-muted">
          {label}
        </span>
        <InheritedMark
          name={label}
          isInherited={fields.some((field) => card.inheritedFields?.[field])}
          onReset={isOwn && can.edit ? () => save({ inheritanceReset: { fields } }) : undefined}
        />
      </div>
      {children}
    </div>
  )
}
