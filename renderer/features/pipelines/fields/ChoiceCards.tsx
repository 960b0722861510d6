import type { ReactNode } from 'react'
import { hueStyle, type HueOrColour } from '../../../ui/format/hues.ts'
import { Reading, useCanEdit } from './reading.tsx'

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
  if (!useCanEdit()) return <Reading label={label}>{cards.find((card) => card.value === value)?.label}</Reading>
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <p className="text-xs leading-4 font-semibold text-muted">{label}</p>
      <div className={`grid gap-1.5 ${columns === 2 ? 'grid-cols-2' : ''}`}>
        {cards.map((card) => (
          <button
            key={card.value}
            type="button"
            aria-pressed={card.value === value}
            style={hueStyle(card.hue ?? 'blue')}
            className="flex min-h-9 items-center gap-2.5 rounded-lg border border-line px-3 py-2 text-left transition hover:bg-hover aria-pressed:border-(--hue)/50 aria-pressed:bg-(--hue)/12"
            onClick={() => onChange(card.value)}
          >
            {card.icon && <span className="shrink-0 text-(--hue) [&>svg]:size-4">{card.icon}</span>}
            <span className="min-w-0">
              <span className="block leading-4.5 font-medium">{card.label}</span>
              {card.description && <span className="block text-2xs leading-4 text-muted">{card.description}</span>}
            </span>
          </button>
        ))}
      </div>
    </div>
  )
}
