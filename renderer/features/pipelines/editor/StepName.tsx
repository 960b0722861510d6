import { useState } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { stepPanelTitle, stepTitle } from '../catalogue/step-texts.ts'
import { changeStep } from '../model/edits.ts'
import type { PanelHost } from '../panels/host.ts'

/** Older versions put the step's number into its name. */
const nameOf = ({ label }: PipelineStep) => (label ?? '').replace(/^#\d+\s*/, '')

/** The title of a step's panel: its number, and its name as a field. Every letter shows on the canvas at once. */
export function StepName({ index, host }: { index: number; host: PanelHost }) {
  const t = useText()
  const [typed, setTyped] = useState<string>()
  const step = host.steps[index]
  if (!step) return null
  const number = host.stepDisplayOrder.get(index)
  if (!host.canEdit) return <PanelHeader title={stepPanelTitle(step, number, t)} />
  const name = nameOf(step)
  // Names that the program gave follow what the step does, but never under the hands of whoever types one.
  const isAsTyped = typed === step.label || !name.trim()
  return (
    <PanelHeader
      title={
        <span className="flex items-center gap-1.5">
          {number !== undefined && (
            <span className="shrink-0 text-muted">{t('pipelines.editor.stepNumber', { number })} ·</span>
          )}
          <input
            aria-label={t('common.name')}
            placeholder={stepTitle(step, t)}
            value={isAsTyped ? name : stepTitle(step, t)}
            className="-ml-1 min-w-0 flex-1 rounded-md px-1 py-1 text-lg leading-6 font-semibold text-ellipsis select-text hover:bg-hover focus:bg-hover"
            onChange={({ target: { value } }) => {
              setTyped(value)
              host.onChange((newest) => changeStep(newest, index, { label: value }), `${index} label`)
            }}
            onKeyDown={({ key, nativeEvent, currentTarget }) => {
              if (key !== 'Enter' || nativeEvent.isComposing) return
              // On to what the step does.
              const panel = currentTarget.closest('[data-testid="stacked-panel"]')
              panel?.querySelector<HTMLElement>('[role="tab"][aria-selected="true"]')?.focus()
            }}
          />
        </span>
      }
    />
  )
}
