/*
 * Turns a stored agent into form values and those into the changes to send. Reading fills gaps
 * with defaults, validation names the first thing that is lacking, and building trims, orders and
 * leaves out keys. A last step compares the changes with the payload of the untouched form and
 * with the record, to take out values that came from defaults and not from the user. Both payloads
 * must therefore be built from the same record.
 */
import type { Agent, AgentAutonomyMode, AgentChanges, AgentExecutionMode } from '../../../api/agents.ts'
import { isLocalRunnerProvider, type LocalRunnerProvider } from '../../../../shared/runners.ts'

export const AUTONOMY_MODES: readonly AgentAutonomyMode[] = ['supervised', 'autonomous', 'approval']
export const EXECUTION_MODES: readonly AgentExecutionMode[] = ['cloud', 'local_desktop', 'external_mcp']
export const CHAT_READ_SCOPES = ['channels', 'selected', 'none'] as const
export type ChatReadScope = (typeof CHAT_READ_SCOPES)[number]
/**
 * The buttons follow this order, and the type is taken from the list, so a new effort joins both
 * at once.
 */
export const REASONING_EFFORTS = ['low', 'medium', 'high', 'xhigh'] as const
export type ReasoningEffort = (typeof REASONING_EFFORTS)[number]

/** Where a local agent runs, and with which model. */
export interface LocalRunnerFields {
  localRunnerProvider: LocalRunnerProvider
  localRunnerModel: string
  localRunnerTargetMode: 'any_compatible' | 'specific_host'
  /**
   * May still hold an id under 'any_compatible'; buildLocalRunnerChanges sends null then.
   */
  localRunnerHostId: string | null
  localRunnerReasoningEffort: ReasoningEffort | ''
  localRunnerTrustWorkspace: boolean
}

/** An agent's settings as a form holds them. */
export interface AgentFormState extends LocalRunnerFields {
  name: string
  description: string
  roleId: string
  autonomyMode: AgentAutonomyMode
  chatReadScope: ChatReadScope
  aiProfileMode: 'inherit' | 'server' | 'profile'
  /**
   * Counts only under 'profile', and is empty when no account is chosen.
   */
  aiProfileId: string
  executionMode: AgentExecutionMode
  rules: string[]
  skills: string[]
}

export const EMPTY_LOCAL_RUNNER: LocalRunnerFields = {
  localRunnerProvider: 'codex',
  localRunnerModel: '',
  localRunnerTargetMode: 'any_compatible',
  localRunnerHostId: null,
  localRunnerReasoningEffort: '',
  localRunnerTrustWorkspace: false,
}

/** Agents from before there was a choice say it by `mcpOnly`. */
export const executionModeOf = ({ executionMode, mcpOnly }: Pick<Agent, 'executionMode' | 'mcpOnly'>) =>
  executionMode ?? (mcpOnly ? 'external_mcp' : 'cloud')

/**
 * Takes unknown because stored options can hold anything. The list is widened since includes()
 * would otherwise accept only known efforts.
 */
export const isReasoningEffort = (value: unknown): value is ReasoningEffort =>
  (REASONING_EFFORTS as readonly unknown[]).includes(value)

/**
 * A missing or unknown provider reads as 'codex'. The record itself isn't changed, so
 * withoutGuesses can still tell this from a real choice.
 */
const providerOf = ({ localRunner }: Pick<Agent, 'localRunner'>): LocalRunnerProvider =>
  isLocalRunnerProvider(localRunner?.provider) ? localRunner.provider : 'codex'

export function readLocalRunner(agent: Pick<Agent, 'localRunner'>): LocalRunnerFields {
  // The empty object stands in for null as well as undefined, so each part then falls to its own
  // default.
  const { model, targetMode, hostId, options } = agent.localRunner ?? {}
  // Each part falls back alone: an unknown target mode becomes 'any_compatible' while a host id
  // beside it is kept. Trust needs exactly true, so the text 'yes' gives false.
  return {
    localRunnerProvider: providerOf(agent),
    localRunnerModel: model ?? '',
    localRunnerTargetMode: targetMode === 'specific_host' ? targetMode : 'any_compatible',
    localRunnerHostId: hostId ?? null,
    localRunnerReasoningEffort: isReasoningEffort(options?.reasoningEffort) ? options.reasoningEffort : '',
    localRunnerTrustWorkspace: options?.trustWorkspace === true,
  }
}

/**
 * A null list gives [] and a null entry gives '', so the form holds only texts.
 */
const entriesOf = (stored: readonly string[] | undefined) => (stored ?? []).map((entry) => entry ?? '')

/**
 * Gaps get defaults, except that autonomyMode is passed on as stored, even when it is null.
 * Unknown words for autonomy or the AI source also stay in the form; buildAgentUpdatePayload
 * replaces them.
 */
export const agentToFormState = (agent: Agent): AgentFormState => ({
  name: agent.name ?? '',
  description: agent.description ?? '',
  roleId: agent.roleId ?? '',
  autonomyMode: agent.autonomyMode,
  chatReadScope: agent.chatReadScope ?? 'channels',
  aiProfileMode: agent.aiProfileMode ?? 'inherit',
  aiProfileId: agent.aiProfileId ?? '',
  executionMode: executionModeOf(agent),
  ...readLocalRunner(agent),
  rules: entriesOf(agent.rules),
  skills: entriesOf(agent.skills),
})

/** The keys that say where a local agent runs. Claude's permission mode is never edited, only kept. */
export function buildLocalRunnerChanges(form: LocalRunnerFields, agent: Pick<Agent, 'localRunner'>): AgentChanges {
  const { localRunnerProvider: provider, localRunnerReasoningEffort: reasoningEffort } = form
  const permissionMode = agent.localRunner?.options?.permissionMode
  // The form has no field for this mode, so it comes from the record. Both providers must be
  // 'claude', or the mode would travel to another one: switching from 'claude' to 'cursor' drops
  // it.
  const keepsPermission = provider === 'claude' && providerOf(agent) === 'claude' && typeof permissionMode === 'string'
  // Spreading false or '' adds no key, so an unset option is absent rather than empty, and with
  // none set the options are {}. A blank model goes out as null.
  return {
    localRunnerProvider: provider,
    localRunnerModel: form.localRunnerModel.trim() || null,
    localRunnerTargetMode: form.localRunnerTargetMode,
    localRunnerHostId: form.localRunnerTargetMode === 'specific_host' ? form.localRunnerHostId : null,
    localRunnerOptions: {
      ...(keepsPermission && { permissionMode }),
      ...(reasoningEffort && { reasoningEffort }),
      ...(provider === 'cursor' && form.localRunnerTrustWorkspace && { trustWorkspace: true }),
    },
  }
}

/** A list as it is stored: without blank entries. */
export const cleanEntries = (entries: readonly string[]) => entries.map((entry) => entry?.trim() ?? '').filter(Boolean)

/** What is sent for a form. The same content always gives the same text, so that texts can be compared. */
export function buildAgentUpdatePayload(form: AgentFormState, agent: Pick<Agent, 'localRunner'>): AgentChanges {
  // Keys are always written in this order, which JSON.stringify follows. For aiProfileId there are
  // three cases: the id under 'profile', no key if that id is empty, and null under the other
  // modes, which clears it. Runner keys are added only for 'local_desktop', so other agents'
  // stored runner settings aren't mentioned.
  const { roleId, autonomyMode, aiProfileMode, aiProfileId, executionMode } = form
  const isProfile = aiProfileMode === 'profile'
  return {
    name: form.name.trim(),
    description: form.description.trim(),
    ...(roleId && { roleId }),
    autonomyMode: AUTONOMY_MODES.includes(autonomyMode) ? autonomyMode : 'supervised',
    chatReadScope: form.chatReadScope,
    aiProfileMode: isProfile || aiProfileMode === 'server' ? aiProfileMode : 'inherit',
    ...(isProfile ? aiProfileId && { aiProfileId } : { aiProfileId: null }),
    executionMode,
    mcpOnly: executionMode === 'external_mcp',
    ...(executionMode === 'local_desktop' && buildLocalRunnerChanges(form, agent)),
    rules: cleanEntries(form.rules),
    skills: cleanEntries(form.skills),
  }
}

/**
 * The order must match the list of parts in withoutGuesses, which pairs the two by index.
 */
const RUNNER = [
  'localRunnerProvider',
  'localRunnerModel',
  'localRunnerTargetMode',
  'localRunnerHostId',
  'localRunnerOptions',
] as const
/** What only makes sense together. */
const TOGETHER: readonly (readonly (keyof AgentChanges)[])[] = [
  ['aiProfileMode', 'aiProfileId'],
  ['executionMode', 'mcpOnly'],
  RUNNER,
]

/**
 * Null and missing count as equal, but '' and null don't, so an empty description shown for a null
 * one is seen as a filled gap. The order of keys in an object matters too.
 */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

/**
 * What is missing, and words of a newer cloud, read as something that nobody chose: it stays as it is stored. `shown` is
 * what would be sent for the untouched record.
 */
export function withoutGuesses(changes: AgentChanges, shown: AgentChanges, agent: Agent): AgentChanges {
  const { provider, model, targetMode, hostId, options } = agent.localRunner ?? {}
  // The record nests these parts while the changes have flat keys, so they are renamed to be
  // comparable: `model` becomes `localRunnerModel`.
  const runner = Object.fromEntries(
    [provider, model, targetMode, hostId, options].map((part, at) => [RUNNER[at], part]),
  )
  const stored = { ...agent, ...runner } as Record<string, unknown>
  // Keys are deleted below, so this works on a copy and leaves the caller's object whole.
  const kept = { ...changes }
  // A key outside the groups is judged by itself, as a group of one.
  const alone = (Object.keys(changes) as (keyof AgentChanges)[]).filter((key) => !TOGETHER.flat().includes(key))
  for (const keys of [...TOGETHER, ...alone.map((key) => [key])]) {
    // Nobody has edited `shown`, so where it differs from the record, reading or building made the
    // value: a stored 'guided' shows as 'supervised'. One such key makes its whole group a guess.
    const isGuess = keys.some((key) => key in shown && !isSame(shown[key], stored[key]))
    // A guess is dropped only while its whole group is untouched. With 'next' shown as 'codex', a
    // new name alone drops all five runner keys, but choosing 'claude' keeps all five, so that
    // they are stored as one consistent set.
    if (isGuess && keys.every((key) => isSame(changes[key], shown[key]))) for (const key of keys) delete kept[key]
  }
  return kept
}

/** Why a form can't be saved: a missing name, which stands at its field, or the text that says it. */
export type AgentFormProblem = 'name' | LocalRunnerProblem | 'agent.aiSourceHint.noProfile'
type LocalRunnerProblem = 'agent.localRunner.location.required' | 'agent.localRunner.model.required'

/** What an agent on a computer still lacks. "One computer" without one would mean any. */
export function localRunnerProblem(
  form: LocalRunnerFields & Pick<AgentFormState, 'executionMode'>,
): LocalRunnerProblem | null {
  // Half-filled runner fields don't hold up an agent that works elsewhere.
  if (form.executionMode !== 'local_desktop') return null
  // Asked before the model, so if both are missing the location is named.
  if (form.localRunnerTargetMode === 'specific_host' && !form.localRunnerHostId)
    return 'agent.localRunner.location.required'
  return form.localRunnerModel.trim() ? null : 'agent.localRunner.model.required'
}

/**
 * Gives only the first problem: the name, then the AI account, then the runner.
 */
export function validateAgentForm(form: AgentFormState): AgentFormProblem | null {
  if (!form.name.trim()) return 'name'
  // Only a cloud agent needs the account, so a leftover 'profile' without an id doesn't stop the
  // other kinds from being saved.
  if (form.executionMode === 'cloud' && form.aiProfileMode === 'profile' && !form.aiProfileId)
    return 'agent.aiSourceHint.noProfile'
  return localRunnerProblem(form)
}
