/*
 * Edits how often a loop may run and whether context is passed on. People who may edit get a
 * slider with its number beside it, others just the number; both values come from the step and go
 * back through `update`.
 */
import { useId } from 'react'
import type { LoopStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { keepPressesInside } from '../../../../ui/behaviour/layers.ts'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { SwitchRow } from '../../fields/SwitchRow.tsx'
import type { SettingsProps } from './props.ts'

export function LoopSettings({ step, update }: SettingsProps<LoopStep>) {
  const t = useText()
  const id = useId()
  // The defaults apply to undefined alone, so a stored `false` for `passContext` is kept.
  const { maxIterations = 3, passContext = true } = step
  const label = t('pipelines.stepLabels.maxIterations')
  // The slider runs from 1 to 50. Its value arrives as a string and is converted, so the step
  // keeps a number. The shared `id` ties both label and output to the slider, and
  // `keepPressesInside` comes last, so its props win over earlier ones of the same name.
  return (
    <>
      {useCanEdit() ? (
        <div className="grid gap-1.5">
          <label htmlFor={id} className="text-xs leading-4 font-semibold text-muted">
            {label}
          </label>
          <div className="flex items-center gap-3">
            <input
              id={id}
              type="range"
              min={1}
              max={50}
              value={maxIterations}
              onChange={({ target }) => update({ maxIterations: Number(target.value) })}
              className="h-8 min-w-0 flex-1 accent-accent"
              {...keepPressesInside}
            />
            <output htmlFor={id} className="w-6 text-right font-semibold tabular-nums">
              {maxIterations}
            </output>
          </div>
        </div>
      ) : (
        <Reading label={label}>{maxIterations}</Reading>
      )}
      <SwitchRow
        label={t('pipelines.loop.passContext')}
        checked={passContext}
        onChange={(next) => update({ passContext: next })}
      />
    </>
  )
}
