/*
 * Draws the steps as a row of marks joined by lines. The index of the current step decides
 * everything: each step's state comes from comparing its position with it, and that state selects
 * the colours, the icon and the text for screen readers.
 */
import { Check } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { WIZARD_STEP_INDEX, WIZARD_STEPS, type WizardStep } from './logic/steps.ts'

/**
 * Keyed by the results of `stateOf`, so a new state there needs an entry here.
 */
const MARKS = {
  done: 'border-transparent bg-success/15 text-success',
  current: 'border-accent-fill bg-accent-fill text-white',
  pending: 'border-line-strong text-faint',
}

interface Props {
  currentStep: WizardStep
  /** How many rounds of questions there were. */
  roundInfo?: string | undefined
}

/** Where the person is on the way from a brief to a project. */
export function WizardStepBar({ currentStep, roundInfo }: Props) {
  const t = useText()
  const current = WIZARD_STEP_INDEX[currentStep]
  // With the current index at 2, positions 0 and 1 are done, 2 is current and 3 onwards are
  // pending.
  const stateOf = (at: number) => (at < current ? 'done' : at === current ? 'current' : 'pending')
  return (
    <ol aria-label={t('wizard.steps')} className="mx-auto flex w-full max-w-2xl px-2 py-3">
      {WIZARD_STEPS.map(({ key, label, Icon }, at) => {
        const state = stateOf(at)
        return (
          <li
            key={key}
            aria-current={state === 'current' ? 'step' : undefined}
            className="relative flex min-w-0 flex-1 flex-col items-center gap-1.5 text-center"
          >
            {at > 0 && (
              <span aria-hidden className="absolute top-3.5 right-1/2 mr-5 left-[calc(-50%+20px)] h-px bg-line-strong">
                <span
                  className="block h-full bg-accent-fill transition-[width] duration-500"
                  style={{ width: at <= current ? '100%' : at - 1 === current ? '50%' : 0 }}
                />
              </span>
            )}
            <span className={`grid size-7 place-items-center rounded-full border transition ${MARKS[state]}`}>
              {state === 'done' ? <Check size={14} aria-hidden /> : <Icon size={14} aria-hidden />}
            </span>
            <span className={`text-xs leading-4 font-medium ${state === 'current' ? 'text-ink' : 'text-muted'}`}>
              {state === 'done' && <span className="sr-only">{t('layout.stepDone')} </span>}
              {t(label)}
            </span>
            {state === 'current' && key === 'refining' && roundInfo && <Badge variant="accent">{roundInfo}</Badge>}
          </li>
        )
      })}
    </ol>
  )
}
