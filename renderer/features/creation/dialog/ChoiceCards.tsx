/*
 * Draws a fieldset of cards of which the one whose value equals chosen is marked. The choice
 * itself stays with the caller, who hears of a click through onChoose.
 */
import type { LucideIcon } from 'lucide-react'
import { useId } from 'react'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'

interface Choice<Value> {
  value: Value
  icon: LucideIcon
  title: string
  hint: string
}

/**
 * Values also serve as React keys, so no two choices may share one.
 */
interface Props<Value> {
  legend: string
  choices: readonly Choice<Value>[]
  chosen: Value
  disabled: boolean
  onChoose(value: Value): void
}

/** A few ways of which one holds, side by side. */
export function ChoiceCards<Value extends string>({ legend, choices, chosen, disabled, onChoose }: Props<Value>) {
  // A fresh id for each instance keeps two sets of cards on one page from acting as a single
  // group.
  const name = useId()
  return (
    <fieldset disabled={disabled} className="min-w-0">
      <legend className="mb-1.5 text-xs leading-4 font-semibold text-muted">{legend}</legend>
      <div className="grid gap-2 sm:grid-flow-col">
        {choices.map(({ value, icon: Icon, title, hint }) => (
          <ChoiceCard
            key={value}
            group={name}
            icon={<Icon aria-hidden />}
            title={title}
            description={hint}
            isChosen={value === chosen}
            onChoose={() => onChoose(value)}
          />
        ))}
      </div>
    </fieldset>
  )
}
