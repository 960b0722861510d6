/*
 * Renders one choice among a few modes as a list of tiles in a step card. It keeps no selection of
 * its own: the caller passes the selected mode and gets the clicked one back through onSelect.
 */
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { OnboardingStepCard, type StepCardProps } from '../frame/OnboardingStepCard.tsx'
import { OnboardingOptionTile } from './OnboardingOptionTile.tsx'

interface Props<Mode extends string> extends Omit<StepCardProps, 'children' | 'density'> {
  /**
   * Each value is both the React key and the end of two text keys, its label and its label with
   * ".hint". The casts to TextKey hide a missing text from the type check, so a new mode needs
   * both texts.
   */
  values: readonly Mode[]
  selected: Mode
  /** The texts of a value stand below it. */
  labelPrefix: string
  onSelect(value: Mode): void
}

/** One rule of how agents work together. */
export function OnboardingOptimizationStep<Mode extends string>(props: Props<Mode>) {
  // What is not taken out here goes on to the card, so a new prop meant for the tiles has to be
  // named in this line.
  const { values, selected, labelPrefix, onSelect, ...card } = props
  const t = useText()
  return (
    <OnboardingStepCard {...card}>
      <div className="grid gap-2">
        {values.map((value, position) => (
          <OnboardingOptionTile
            key={value}
            selected={selected === value}
            heading={t(`${labelPrefix}.${value}` as TextKey)}
            supporting={t(`${labelPrefix}.${value}.hint` as TextKey)}
            delayIndex={position}
            onClick={() => onSelect(value)}
          />
        ))}
      </div>
    </OnboardingStepCard>
  )
}
