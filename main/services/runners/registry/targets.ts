/*
 * Turns a mission's wishes and this computer's settings into the `ExecutionTarget` that the later
 * steps work with. `resolveMissionRunner` reads the mission's runner block leniently, and
 * `resolveExecutionTarget` then asks the matching runtime for the program and adds the model and
 * options. For the model the mission comes before the settings. The target is a union told apart
 * by `provider`, and `storedRunnerFields` flattens it for the record of a run.
 */
import type { LocalExecutionSettings, StoredRunnerFields } from '../../../../shared/bridge/localExecution.ts'
import type { LocalMission, MissionRunnerBlock } from '../../../../shared/missions.ts'
import {
  CLAUDE_PERMISSION_MODES,
  isLocalApiRunnerProvider,
  isLocalRunnerProvider,
  runnerProviderLabel,
  type AdditionalRunnerProvider,
  type ClaudePermissionMode,
  type LocalApiRunnerProvider,
  type LocalRunnerProvider,
  type ReasoningEffort,
} from '../../../../shared/runners.ts'
import { resolveCursorConcreteModel } from '../cursor/model-variants.ts'
import { isRecord } from '../../json.ts'
import { isModelId } from '../model-ids.ts'
import { LOCAL_API_PATH } from '../policy/fingerprint.ts'
import type { AdditionalRunnerTarget, LocalApiRunnerTarget, RunnerRuntimes } from './runtimes.ts'

interface AnyTarget {
  /** `[local-api]` for a local model server. */
  executablePath: string
  /** Precede the runner's own arguments. */
  argsPrefix: string[]
  /** The kind of runner, such as `claude-cli`. */
  runner: string
  /**
   * Null is possible for Claude, when neither the mission nor the settings name a model.
   */
  localRunnerModel: string | null
  localRunnerOptions: Record<string, unknown>
}

export interface CodexTarget extends AnyTarget {
  provider: 'codex'
  codexReasoningEffort: ReasoningEffort | null
}
export interface ClaudeTarget extends AnyTarget {
  provider: 'claude'
  claudePermissionMode: ClaudePermissionMode
}
/**
 * Narrows the model to a string: `resolveCursorModel` throws rather than leave it open.
 */
export interface CursorTarget extends AnyTarget {
  provider: 'cursor'
  /** The concrete variant. */
  localRunnerModel: string
}
export interface AdditionalTarget extends AnyTarget {
  provider: AdditionalRunnerProvider
  /**
   * Repeats some of the general fields, but `runMission` of the family needs the whole object
   * back, including `promptMode`.
   */
  additionalRunner: AdditionalRunnerTarget
}
export interface LocalApiTarget extends AnyTarget {
  provider: LocalApiRunnerProvider
  /**
   * Its presence is what `runWith` checks to recognise a local model server.
   */
  localApiRunner: LocalApiRunnerTarget
}

/** With what one mission will run on this computer. */
export type ExecutionTarget = CodexTarget | ClaudeTarget | CursorTarget | AdditionalTarget | LocalApiTarget

export interface MissionRunnerChoice {
  provider: LocalRunnerProvider
  model: string | undefined
  options: Record<string, unknown>
}

/** What a mission asks for. Only the mission chooses the runner; without a choice it is Codex. */
export function resolveMissionRunner(block: MissionRunnerBlock | null | undefined): MissionRunnerChoice {
  // Unusable values are replaced, not reported. A block with an unknown provider and a list as its
  // model gives Codex, no model and whatever options it holds as a record.
  return {
    provider: isLocalRunnerProvider(block?.provider) ? block.provider : 'codex',
    model: normalizeRunnerModel(block?.model),
    options: isRecord(block?.options) ? block.options : {},
  }
}

export function normalizeRunnerModel(value: unknown): string | undefined {
  // Surrounding spaces are dropped before the check, so `' gpt-5-codex '` is judged as
  // `'gpt-5-codex'`. Text that `isModelId` refuses counts as no choice, which lets the settings
  // decide.
  const model = typeof value === 'string' ? value.trim() : ''
  return isModelId(model) ? model : undefined
}

export function normalizeClaudePermissionMode(
  value: unknown,
  fallback: ClaudePermissionMode = 'acceptEdits',
): ClaudePermissionMode {
  // Compares strictly with the known modes, so a misspelt or differently cased one gives the
  // fallback.
  return CLAUDE_PERMISSION_MODES.find((mode) => mode === value) ?? fallback
}

/** Decides with which program and model a mission runs here, or says why it cannot. */
export async function resolveExecutionTarget(
  mission: LocalMission,
  settings: LocalExecutionSettings,
  runtimes: RunnerRuntimes,
): Promise<ExecutionTarget> {
  const { provider, model, options } = resolveMissionRunner(mission.agent?.localRunner)
  const localRunnerOptions = options
  if (provider === 'claude') {
    // The mission's option wins if it is a known mode; otherwise the setting of this computer
    // applies.
    const mode = normalizeClaudePermissionMode(options['permissionMode'], settings.claudePermissionMode)
    // `permissionMode` is taken out of the rest so that the target carries it only as
    // `claudePermissionMode`.
    const { permissionMode, ...found } = await runtimes.claude.resolveExecutionTarget(mode)
    const localRunnerModel = model ?? settings.claudeModel
    return { provider, ...found, localRunnerModel, localRunnerOptions, claudePermissionMode: permissionMode }
  }
  if (provider === 'cursor') {
    // Settled before the executable is looked up, so a missing or unknown model is reported first.
    const localRunnerModel = await resolveCursorModel(model ?? settings.cursorModel, settings, runtimes)
    const found = await runtimes.cursor.resolveExecutionTarget()
    return { provider, ...found, localRunnerModel, localRunnerOptions }
  }
  if (provider === 'codex') {
    const found = await runtimes.codex.resolveExecutionTarget('cli')
    const { codexModel, codexReasoningEffort } = settings
    // The mission can replace the model but not the reasoning effort, which comes from the
    // settings alone.
    return { provider, ...found, localRunnerModel: model ?? codexModel, localRunnerOptions, codexReasoningEffort }
  }

  // The stored model belongs to one provider. If the settings name Gemini with a model and the
  // mission asks for LM Studio, that model is ignored and the service gets undefined.
  const hostModel = settings.localRunnerProvider === provider ? settings.localRunnerModel : null
  const selected = model ?? hostModel ?? undefined
  if (isLocalApiRunnerProvider(provider)) {
    const target = await runtimes.localApi?.resolveExecutionTarget(provider, selected)
    // Reached when the family of local servers was not given to the registry: the optional call
    // then yields undefined.
    if (!target) throw new Error(`${runnerProviderLabel(provider)} is not available in this desktop build.`)
    return { provider, ...localApiFields(target), localRunnerOptions }
  }
  const target = await runtimes.additional?.resolveExecutionTarget(provider, selected)
  if (!target) throw new Error(`${runnerProviderLabel(provider)} runner is not available in this desktop build.`)
  return { provider, ...additionalFields(target), localRunnerOptions }
}

const additionalFields = (target: AdditionalRunnerTarget) => ({
  executablePath: target.executablePath,
  argsPrefix: target.argsPrefix,
  runner: target.runner,
  localRunnerModel: target.model,
  additionalRunner: target,
})

/**
 * A model server is reached by its URL, so there is no program to start. `LOCAL_API_PATH` fills
 * the place of the executable, and the arguments stay empty.
 */
const localApiFields = (target: LocalApiRunnerTarget) => ({
  executablePath: LOCAL_API_PATH,
  argsPrefix: [],
  runner: target.runner,
  localRunnerModel: target.model,
  localApiRunner: target,
})

/** Cursor has one model for each effort; the effort is this computer's setting. */
async function resolveCursorModel(
  selected: string | null,
  { codexReasoningEffort }: LocalExecutionSettings,
  { cursor }: RunnerRuntimes,
): Promise<string> {
  if (!selected) throw new Error('No ready Cursor Agent model is selected.')
  const { models, error } = await cursor.models()
  // The selected name is matched against the models Cursor reports now, together with the effort,
  // so the result can differ from the name in the mission or the settings.
  const concrete = resolveCursorConcreteModel(models, selected, codexReasoningEffort)
  // `||` rather than `??`, so an empty error text also gives way to the general message.
  if (!concrete) throw new Error(error || 'Selected Cursor Agent model is not reported ready by Cursor Agent.')
  return concrete
}

/** What the record of a run keeps of its runner. */
export function storedRunnerFields(target: ExecutionTarget): StoredRunnerFields {
  const { provider, runner, localRunnerModel, localRunnerOptions } = target
  // Fills only the column of the runner in use. With Claude and the model `m`, `claudeModel` is
  // `m` while `codexModel` and `cursorModel` are null; for a runner outside the built-in three all
  // of them are null and only `localRunnerModel` has it.
  const modelOf = (other: LocalRunnerProvider) => (provider === other ? localRunnerModel : null)
  // `claudePermissionMode` is left out altogether for other runners, because spreading `false`
  // adds no key, whereas `codexReasoningEffort` is present as null.
  return {
    runner,
    runnerProvider: provider,
    localRunnerModel,
    localRunnerOptions,
    codexModel: modelOf('codex'),
    codexReasoningEffort: target.provider === 'codex' ? target.codexReasoningEffort : null,
    claudeModel: modelOf('claude'),
    ...(target.provider === 'claude' && { claudePermissionMode: target.claudePermissionMode }),
    cursorModel: modelOf('cursor'),
  }
}
