/*
 * Offers a few choices as cards, or just the chosen label to those who can't edit. It keeps no
 * state: the card whose value equals `value` is marked, and a press hands that card's value to
 * `onChange`.
 */
import type { ReactNode } from 'react'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import type { HueOrColour } from '../../../ui/format/hues.ts'
import { Reading, useCanEdit } from './reading.tsx'

/**
 * `value` is also the React key of the card, so no two cards of one group may share it.
 */
interface Card<Value extends string> {
  value: Value
  label: string
  description?: string
  /** 16 px. */
  icon?: ReactNode
  hue?: HueOrColour
}

interface Props<Value extends string> {
  label: string
  value: Value
  cards: readonly Card<Value>[]
  onChange(value: Value): void
  columns?: 1 | 2
}

/** One of a few that are all in sight. */
export function ChoiceCards<Value extends string>({ label, value, cards, onChange, columns = 1 }: Props<Value>) {
  // Where no card has the value, the reading view gets no text, and in the editable view no card
  // is marked.
  if (!useCanEdit()) return <Reading label={label}>{cards.find((card) => card.value === value)?.label}</Reading>
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <p className="text-xs leading-4 font-semibold text-muted">{label}</p>
      <div className={`grid gap-1.5 ${columns === 2 ? 'grid-cols-2' : ''}`}>
        {cards.map((card) => (
          <ChoiceCard
            key={card.value}
            hue={card.hue ?? 'blue'}
            title={card.label}
            description={card.description}
            icon={card.icon}
            isChosen={card.value === value}
            onChoose={() => onChange(card.value)}
          />
        ))}
      </div>
    </div>
  )
}
