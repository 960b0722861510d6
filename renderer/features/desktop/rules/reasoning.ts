/*
 * Works out which reasoning levels can be offered for the chosen provider and model, and which of
 * them is in force. The options are built first, and the stored level is then checked against
 * them, so a select can't be given a value it doesn't list.
 */
import type { CodexModelCatalog } from '../../../../shared/bridge/codexRuntime.ts'
import {
  REASONING_EFFORTS,
  type LocalRunnerModelOption,
  type ReasoningEffort,
  type ReasoningEffortOption,
} from '../../../../shared/runners.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { SelectedProvider } from './selection.ts'

/** The empty value leaves it to the runner. */
export interface ReasoningOption {
  value: ReasoningEffort | ''
  label: string
}

const reasoningEffortLabelKey = (effort: ReasoningEffort) => `desktop.localRunners.reasoning.${effort}` as const

/** A catalogue may name levels that this computer refuses to store. */
const storable = (efforts: readonly ReasoningEffortOption[] = []) =>
  efforts.map(({ effort }) => effort).filter((effort) => REASONING_EFFORTS.includes(effort))

interface Choice {
  selectedProvider: SelectedProvider
  selectedModelOption: LocalRunnerModelOption | undefined
  /**
   * This and the next two matter only for codex; other providers take their levels from the
   * selected model option.
   */
  currentCodexModel: string | null
  currentEffort: ReasoningEffort | null
  codexModels: CodexModelCatalog
  t: Translate
}

function effortsOf({ selectedProvider, selectedModelOption, ...codex }: Choice): readonly ReasoningEffort[] {
  if (selectedProvider === 'default' || selectedProvider === 'claude') return []
  if (selectedProvider !== 'codex') return storable(selectedModelOption?.supportedReasoningEfforts)
  const model = codex.codexModels.models.find(({ slug }) => slug === codex.currentCodexModel)
  const known = storable(model?.supportedReasoningEfforts)
  // An unknown model, or one whose levels can't be stored, offers every storable level and not
  // none.
  const efforts = known.length > 0 ? known : REASONING_EFFORTS
  const { currentEffort } = codex
  // Keeps a stored level selectable when the model doesn't name it: two known levels and a
  // different stored one give three options, the stored one last.
  return currentEffort && !efforts.includes(currentEffort) ? [...efforts, currentEffort] : efforts
}

export const reasoningOptions = (choice: Choice): ReasoningOption[] => [
  { value: '', label: choice.t('desktop.localRunners.reasoning.default') },
  ...effortsOf(choice).map((effort) => ({ value: effort, label: choice.t(reasoningEffortLabelKey(effort)) })),
]

export function isReasoningDisabled(provider: SelectedProvider, model: LocalRunnerModelOption | undefined): boolean {
  // Codex always has levels to offer, thanks to the fallback to the full list above.
  if (provider === 'codex') return false
  // Follows the same cases as the list of levels, so the control is disabled where only the
  // default option would be left.
  return provider === 'default' || provider === 'claude' || storable(model?.supportedReasoningEfforts).length === 0
}

/**
 * Null or a level that isn't offered falls back to the default option; the stored value itself is
 * left as it is.
 */
export const effectiveReasoningEffort = (stored: ReasoningEffort | null, options: readonly ReasoningOption[]) =>
  options.find(({ value }) => value === stored)?.value ?? ''
