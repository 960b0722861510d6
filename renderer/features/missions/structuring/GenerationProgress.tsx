/*
 * Shows how far the generation is, from the number of the current step alone. Steps below that
 * number are ticked, the one equal to it is highlighted, and later ones are faint with their
 * position. The component keeps no state, so progress moves only when the caller passes another
 * `step`.
 */
import { Check } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

/**
 * The order counts, since positions are compared with `step`, and each name is the end of a
 * translation key. With `step` 2, context and description are ticked, checklist is current and
 * subtasks shows a 4.
 */
const STEPS = ['context', 'description', 'checklist', 'subtasks'] as const

/** What AI writes, one part after the other. */
export function GenerationProgress({ step }: { step: number }) {
  const t = useText()
  return (
    <>
      <div role="status" className="flex items-start gap-3 rounded-lg border border-ai/28 bg-ai/6 p-3.5">
        <span className="mt-0.5 text-ai">
          <Spinner />
        </span>
        <div>
          <p className="font-semibold">{t('cardModal.structureGeneratingTitle')}</p>
          <p className="text-muted">{t('cardModal.structureGeneratingDescription')}</p>
        </div>
      </div>
      <ol className="grid gap-2">
        {STEPS.map((name, at) => (
          <li
            key={name}
            aria-current={at === step ? 'step' : undefined}
            className={`flex items-center gap-2.5 ${at === step ? 'font-semibold' : at < step ? '' : 'text-faint'}`}
          >
            <span
              aria-hidden
              className={`grid size-5 place-items-center rounded-full text-2xs tabular-nums ${at < step ? 'bg-success/20 text-success' : at === step ? 'bg-ai/20 text-ai-text' : 'bg-press'}`}
            >
              {at < step ? <Check size={12} /> : at + 1}
            </span>
            {t(`cardModal.structureGeneratingStep.${name}`)}
          </li>
        ))}
      </ol>
      <div aria-hidden className="grid gap-2.5">
        {['w-1/3', 'w-full', 'w-5/6', 'w-2/3'].map((width) => (
          <Skeleton key={width} className={`h-3 ${width}`} />
        ))}
      </div>
    </>
  )
}
