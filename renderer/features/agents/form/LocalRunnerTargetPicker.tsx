/*
 * Draws the choice of computer, model and reasoning effort without keeping any of these values: a
 * choice goes out through a callback and comes back as a prop. Two effects can also answer for the
 * user, one by taking the only selectable model, the other by taking the only computer. Both work
 * from values computed during the render, and both come to rest once the parent has put the answer
 * into the props.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { LocalRunnerCatalog } from '../../../api/local-runners.ts'
import { useText } from '../../../core/i18n.ts'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import {
  getSupportedReasoningEfforts,
  listSelectableLocalModels,
  pickDefaultReasoningEffort,
} from '../../tool-access/public.ts'
import { isReasoningEffort, REASONING_EFFORTS, type LocalRunnerFields, type ReasoningEffort } from './form-state.ts'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { LocalRunnerLocation } from './LocalRunnerLocation.tsx'
import { LocalRunnerModelField } from './LocalRunnerModelField.tsx'

type TargetMode = LocalRunnerFields['localRunnerTargetMode']

export interface LocalRunnerTargetPickerProps {
  /** The values of `useLocalRunnerCatalog`. */
  catalog: LocalRunnerCatalog
  loading: boolean
  error: string | null
  provider: LocalRunnerProvider
  /** Empty for none. */
  model: string
  targetMode: TargetMode
  hostId: string | null
  reasoningEffort: ReasoningEffort | ''
  trustWorkspace?: boolean
  disabled?: boolean
  /** Takes the only model there is by itself: for agents that don't exist yet. */
  autoSelectSingleModel?: boolean
  /** Side by side where there is room, or one above the other. */
  layout?: 'split' | 'stacked'
  onModelChange(provider: LocalRunnerProvider, model: string): void
  onTargetModeChange(mode: TargetMode): void
  onHostChange(hostId: string | null): void
  onReasoningEffortChange(effort: ReasoningEffort | ''): void
  /**
   * Without this callback the trust switch isn't drawn, even for 'cursor'.
   */
  onTrustWorkspaceChange?(trusts: boolean): void
  onRefresh?(): unknown
}

/** Where a local agent works and with which model. Whoever shows it keeps the values. */
export function LocalRunnerTargetPicker(props: LocalRunnerTargetPickerProps) {
  const { catalog, provider, model, targetMode, hostId, reasoningEffort } = props
  const { disabled = false, autoSelectSingleModel = false, layout = 'split' } = props
  const { onHostChange, onReasoningEffortChange, onTrustWorkspaceChange } = props
  const t = useText()
  /** Opening a screen changes nothing: only somebody who is at it gets the obvious computer. */
  const [isTouched, setTouched] = useState(false)
  // Efforts outside this list stay visible as disabled buttons, and a stored effort that isn't in
  // it shows as no choice.
  const supported = getSupportedReasoningEfforts(catalog, provider, model)

  // Reports the model and then its effort, as two callbacks in a row. The efforts are looked up
  // for the new model, because the props still hold the old one at this point. A default that
  // isn't a known effort becomes '', so the former model's effort doesn't linger.
  const reportModel = (nextProvider: LocalRunnerProvider, nextModel: string) => {
    props.onModelChange(nextProvider, nextModel)
    const effort = pickDefaultReasoningEffort(getSupportedReasoningEfforts(catalog, nextProvider, nextModel))
    onReasoningEffortChange(isReasoningEffort(effort) ? effort : '')
  }
  // The path of a choice made by hand. The automatic one calls reportModel directly, so it doesn't
  // count as a touch and can't set off the choice of a computer.
  const changeModel = (nextProvider: LocalRunnerProvider, nextModel: string) => {
    setTouched(true)
    reportModel(nextProvider, nextModel)
  }
  const changeMode = (mode: TargetMode) => {
    setTouched(true)
    props.onTargetModeChange(mode)
    // A host id has no meaning when any computer will do. Clearing it also lets a lone computer be
    // taken again when the mode goes back to 'specific_host'.
    if (mode === 'any_compatible') onHostChange(null)
  }

  // The mode and host go into this list, so changing either can bring it down to one model and set
  // off the automatic choice.
  const selectable = listSelectableLocalModels(catalog, targetMode, hostId)
  // Needs an empty model, so one that is already set isn't replaced. Two selectable models give
  // undefined; a single one is taken, and once the parent has stored it this is undefined again.
  const single = autoSelectSingleModel && !disabled && !model && selectable.length === 1 ? selectable[0] : undefined
  // An effect event sees the newest props without being a dependency, so a parent that passes new
  // callbacks at each render doesn't run the effect again.
  const takeSingle = useEffectEvent(() => single && reportModel(single.provider, single.value))
  // Depends on the two texts rather than on the object, whose identity may change between renders.
  // The void drops the result, as an effect may return nothing but a cleanup function.
  useEffect(() => void takeSingle(), [single?.provider, single?.value])

  const isFree = targetMode === 'specific_host' && !hostId && catalog.hosts.length === 1
  // The index is sound because isFree requires exactly one computer. Once the parent stores the
  // id, isFree turns false and this becomes undefined.
  const onlyHost = isTouched && !disabled && isFree ? catalog.hosts[0]!.id : undefined
  const takeHost = useEffectEvent(() => onlyHost && onHostChange(onlyHost))
  useEffect(() => void takeHost(), [onlyHost])

  return (
    <div className="@container grid gap-4">
      <div className={`grid items-start gap-4 ${layout === 'split' ? '@xl:grid-cols-[2fr_3fr]' : ''}`}>
        <LocalRunnerLocation
          hosts={catalog.hosts}
          targetMode={targetMode}
          hostId={hostId}
          disabled={disabled}
          onTargetModeChange={changeMode}
          onHostChange={onHostChange}
        />
        <LocalRunnerModelField {...props} disabled={disabled} onModelChange={changeModel} />
      </div>
      <section className="grid gap-1.5">
        <div className="flex flex-wrap items-baseline gap-x-2 text-xs leading-4">
          <span className="font-semibold text-muted">{t('agent.localRunner.reasoning.title')}</span>
          {supported.length === 0 && (
            <Tooltip text={t('agent.localRunner.reasoning.disabledTooltip')}>
              <span className="text-muted">{t('agent.localRunner.reasoning.unavailable')}</span>
            </Tooltip>
          )}
        </div>
        <ChoiceButtons
          isWide
          label={t('agent.localRunner.reasoning.title')}
          value={reasoningEffort && supported.includes(reasoningEffort) ? reasoningEffort : null}
          disabled={disabled}
          options={REASONING_EFFORTS.map((effort) => ({
            value: effort,
            label: t(`agent.localRunner.reasoning.${effort}`),
            disabled: !supported.includes(effort),
          }))}
          onChange={onReasoningEffortChange}
        />
      </section>
      {provider === 'cursor' && onTrustWorkspaceChange && (
        <SettingsRow
          label={t('agent.localRunner.cursorTrust.title')}
          hint={t('agent.localRunner.cursorTrust.description')}
        >
          <Toggle
            checked={props.trustWorkspace ?? false}
            disabled={disabled}
            ariaLabel={t('agent.localRunner.cursorTrust.ariaLabel')}
            onChange={onTrustWorkspaceChange}
          />
        </SettingsRow>
      )}
    </div>
  )
}
