/*
 * Turns the catalogue of local runners into options for a select and reads a chosen value back. A
 * model passes through the select as one string of provider, colon and name. The target mode
 * decides whose fields count: those of the model for any_compatible, those of a single host for
 * specific_host. The agent's present model is added or regrouped when it can't be picked, so that
 * it stays visible.
 */
import type { LocalRunnerCatalog, LocalRunnerModel } from '../../../api/local-runners.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { SelectOption } from '../../../ui/select/options.ts'
import { isLocalRunnerProvider, LOCAL_RUNNER_PROVIDERS, type LocalRunnerProvider } from '../../../../shared/runners.ts'

export type LocalTargetMode = 'any_compatible' | 'specific_host'
export type LocalRunnerLabels = Record<LocalRunnerProvider, string>

export interface LocalModelOption extends SelectOption {
  capabilities: LocalRunnerModel['capabilities'] | undefined
}

/**
 * A group key apart from the provider ids, which are the group keys of the other options.
 */
const CURRENT = '__current'

export const getLocalRunnerProviderLabels = (t: Translate) =>
  Object.fromEntries(LOCAL_RUNNER_PROVIDERS.map((id) => [id, t(`agent.localRunner.${id}`)])) as LocalRunnerLabels

/** How a select names a model; empty for none. */
export const formatLocalModelValue = (provider: string, model: string | null | undefined) =>
  model?.trim() ? `${provider}:${model.trim()}` : ''

/** A model's own name may hold colons. */
export function parseLocalModelValue(value: string): { provider: LocalRunnerProvider; model: string } {
  // Only the first colon separates, so ollama:qwen:14b gives ollama and qwen:14b.
  const at = value.indexOf(':')
  if (at < 0) return { provider: 'codex', model: value.trim() }
  const provider = value.slice(0, at)
  // An unknown prefix is replaced by codex, and only the part after the colon is kept as the
  // model: Codex:gpt gives codex and gpt.
  return { provider: isLocalRunnerProvider(provider) ? provider : 'codex', model: value.slice(at + 1).trim() }
}

/**
 * The final || turns an empty or missing model into null too, so callers have one value for not
 * found.
 */
export const findLocalModel = ({ models }: LocalRunnerCatalog, provider: string, model: string | null | undefined) =>
  (model && models.find((known) => known.provider === provider && known.value === model)) || null

const hostOf = ({ hosts }: LocalRunnerModel, hostId: string | null | undefined) =>
  hosts.find((host) => host.hostId === hostId)

/**
 * With specific_host, a missing host id or a host that doesn't list the model means not
 * selectable, even if other machines offer it.
 */
export const isLocalModelSelectable = (model: LocalRunnerModel, mode: LocalTargetMode, hostId?: string | null) =>
  mode === 'any_compatible' ? model.selectable : (hostOf(model, hostId)?.selectable ?? false)

export const listSelectableLocalModels = (
  { models }: LocalRunnerCatalog,
  mode: LocalTargetMode,
  hostId?: string | null,
) => models.filter((model) => isLocalModelSelectable(model, mode, hostId))

const REASONS = {
  offline: 'agent.localRunner.reason.offline',
  paused: 'agent.localRunner.reason.paused',
  repo_missing: 'agent.localRunner.reason.repoMissing',
  connection_required: 'agent.localRunner.reason.connectionRequired',
  setup_required: 'agent.localRunner.reason.setupRequired',
} as const

/**
 * Object.hasOwn accepts only the codes listed above, not inherited names such as toString. Missing
 * and unknown codes get the general text.
 */
export const localModelUnavailableReason = (code: string | null | undefined, t: Translate) =>
  t(
    code && Object.hasOwn(REASONS, code)
      ? REASONS[code as keyof typeof REASONS]
      : 'agent.localRunner.reason.unavailable',
  )

export function describeLocalModelAvailability(
  machineCount: number,
  mode: LocalTargetMode,
  machine: string | undefined,
  { hosts }: LocalRunnerModel,
  t: Translate,
) {
  if (mode === 'specific_host' && machine) return t('agent.localRunner.model.readyOnMachine', { machine })
  // Takes the first selectable host that belongs to somebody else. Without one, or without an
  // owner's name, the text falls back to the number of machines.
  const name = hosts.find(({ isMine, selectable }) => !isMine && selectable)?.ownerName
  if (name) return t('agent.localRunner.model.sharedBy', { name })
  if (machineCount === 1) return t('agent.localRunner.model.availableOne')
  return t('agent.localRunner.model.availableMany', { count: String(machineCount) })
}

export function buildLocalModelOption(
  model: LocalRunnerModel,
  labels: Partial<LocalRunnerLabels>,
  mode: LocalTargetMode,
  hostId: string | null | undefined,
  t: Translate,
): LocalModelOption {
  const { provider, value, label, capabilities } = model
  const host = mode === 'specific_host' ? hostOf(model, hostId) : undefined
  const isSelectable = isLocalModelSelectable(model, mode, hostId)
  // For a single host the boolean becomes 1 or 0; otherwise the count comes from the catalogue.
  const machineCount = mode === 'specific_host' ? Number(isSelectable) : model.machineCount
  // Stays undefined when the host isn't among the model's hosts, which leads to the general
  // reason.
  const reason = mode === 'specific_host' ? host?.reasonCode : model.unavailableReasonCode
  const availability = describeLocalModelAvailability(machineCount, mode, host?.displayName, model, t)
  // Only an explicit false adds the note; a missing repoEdits says nothing.
  const answersOnly = capabilities.repoEdits === false ? t('agent.localRunner.model.responseOnly') : ''
  // Counts the selectable hosts of this one model, whatever the mode.
  const count = String(model.hosts.filter(({ selectable }) => selectable).length)
  return {
    value: formatLocalModelValue(provider, value),
    label,
    capabilities,
    disabled: !isSelectable,
    description: isSelectable
      ? [availability, answersOnly].filter(Boolean).join(' · ')
      : localModelUnavailableReason(reason, t),
    group: provider,
    groupLabel: labels[provider] ?? provider,
    groupBadge: count,
    groupDescription: t('agent.localRunner.model.groupDescription', { count }),
  }
}

/** Every model of the catalogue; the agent's own stays in sight when nobody offers it any more. */
export function buildLocalModelOptions(
  { groups }: LocalRunnerCatalog,
  labels: Partial<LocalRunnerLabels>,
  mode: LocalTargetMode,
  hostId: string | null | undefined,
  currentProvider: string,
  currentModel: string | null | undefined,
  t: Translate,
): LocalModelOption[] {
  const options = groups.flatMap(({ models }) =>
    models.map((model) => buildLocalModelOption(model, labels, mode, hostId, t)),
  )
  // Made by the same function as the option values, so the two can be compared as strings. A blank
  // model gives an empty string and leaves the list as it is.
  const current = formatLocalModelValue(currentProvider, currentModel)
  if (!current) return options
  const unavailable = t('agent.localRunner.model.currentUnavailable')
  const hint = t('agent.localRunner.model.currentUnavailable.hint')
  const group = { group: CURRENT, groupLabel: unavailable, groupBadge: '1' }
  const known = options.filter(({ value }) => value === current)
  // Nobody lists the present model, so an entry for it goes first, disabled and without
  // capabilities: gone becomes codex:gone in front of the rest.
  if (known.length === 0) {
    const label = currentModel || unavailable
    const words = { value: current, label, description: hint, groupDescription: hint }
    return [{ ...words, ...group, capabilities: undefined, disabled: true }, ...options]
  }
  // The same value may occur more than once; a single entry that can be picked is enough to change
  // nothing.
  if (known.some(({ disabled }) => !disabled)) return options
  // The entry keeps its place and stays disabled. Only its group changes, and the reason it can't
  // be picked also describes that group.
  return options.map((option) =>
    option.value === current ? { ...option, ...group, groupDescription: option.description || hint } : option,
  )
}

/**
 * Empty for a model that isn't in the catalogue as well as for one that lists no efforts.
 */
export const getSupportedReasoningEfforts = (
  catalog: LocalRunnerCatalog,
  provider: string,
  model: string | null | undefined,
) => (findLocalModel(catalog, provider, model)?.supportedReasoningEfforts ?? []).map(({ effort }) => effort)

/**
 * Prefers medium, then low, then whatever comes first: low and high give low, high alone gives
 * high, and an empty list gives an empty string.
 */
export const pickDefaultReasoningEffort = (efforts: readonly string[]) =>
  ['medium', 'low'].find((effort) => efforts.includes(effort)) ?? efforts[0] ?? ''
