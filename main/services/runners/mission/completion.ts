/*
 * Turns an agent's final text, together with what the runner observed, into the result of a run.
 * `readCompletionContract` splits the text first, and its answer picks one of three paths: no
 * result line, an unreadable one, or one whose claims are weighed. The paths start from `notDone`,
 * and only proof raises the objective to met, so a new early return stays cautious by default.
 * Readable statuses other than "done" pass through as reported.
 */
import type { LocalMission, MissionVerification, ResolutionStatus } from '../../../../shared/missions.ts'
import { readCompletionContract, textBeforeContract, type CompletionContract } from './completion-message.ts'
import { recordOf, textOf } from '../../json.ts'
import { cutAtWord } from './redaction.ts'
import { requiresVisualReferenceFidelity } from './visual-reference.ts'

export interface LocalRunnerCompletion {
  summary: string
  resolutionStatus: ResolutionStatus
  objectiveMet: boolean
  verification: MissionVerification
  remainingWork: string[]
  /**
   * Filled, like the checklist ids, only when the "done" of a result line was accepted, so that a
   * doubtful run ticks nothing off.
   */
  completedSubtaskIds: string[]
  completedChecklistItemIds: string[]
  /**
   * Kept even when "done" is refused; empty without a readable result line.
   */
  outputVariables: Record<string, unknown>
}

export interface ToolFailure {
  description: string
  exitCode: number | null
}

/** What the runner saw by itself, beside the agent's own words. */
export interface LocalCompletionEvidence {
  mission?: LocalMission
  /** Tool calls that still failed when the run ended. */
  unresolvedToolFailures?: ToolFailure[]
  /** May prove a result that came without a result line. */
  unstructuredCompletion?: {
    processCompleted: boolean
    resultEventReceived: boolean
    repositoryChanged: boolean
    successfulVerificationCommands: string[]
  }
}

const MAX_IDS = 100
const MAX_VERIFICATION_CHARS = 2000
const VERIFICATION_STATUSES: MissionVerification['status'][] = ['passed', 'not_required', 'failed', 'not_run']
const VISUAL_REFUSAL =
  'Quillon n’a pas accepté la validation visuelle : la capture finale, les dimensions du viewport et la comparaison explicite avec la maquette sont requises.'

const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((item): item is string => typeof item === 'string' && item.trim() !== '') : []
/**
 * Trims before removing duplicates and cuts last, so the limit counts distinct ids.
 */
const parseCompletionIds = (value: unknown) => [...new Set(textsOf(value).map((id) => id.trim()))].slice(0, MAX_IDS)

/**
 * Spreading copies only references, so results share these empty arrays: replace them, don't push
 * into them.
 */
const notDone = { objectiveMet: false, completedSubtaskIds: [], completedChecklistItemIds: [] }

function withoutContract(text: string, evidence: LocalCompletionEvidence, failures: ToolFailure[]) {
  const seen = evidence.unstructuredCompletion
  const commands = seen?.successfulVerificationCommands ?? []
  // With no claim by the agent to weigh, all of this has to hold: blank text, one failed tool or a
  // mission that needs visual proof leaves the run partial.
  const isVerified =
    text.trim() !== '' &&
    seen?.processCompleted &&
    seen.resultEventReceived &&
    seen.repositoryChanged &&
    commands.length > 0 &&
    failures.length === 0 &&
    !requiresVisualReferenceFidelity(evidence.mission)
  const completion = { ...notDone, summary: text.trim(), outputVariables: {} }
  return isVerified
    ? {
        ...completion,
        resolutionStatus: 'done' as const,
        objectiveMet: true,
        verification: {
          status: 'passed' as const,
          summary: `Verified by local process completion and commands: ${commands.join(', ')}`,
        },
        remainingWork: [],
      }
    : {
        ...completion,
        resolutionStatus: 'partial' as const,
        verification: {
          status: 'not_run' as const,
          summary: 'No structured completion contract was returned by the local runner.',
        },
        remainingWork: ['Provide structured verification evidence.'],
      }
}

/**
 * When the text begins with the marker, nothing stands before it, and the whole text serves as the
 * summary, so that a person still sees what came.
 */
const unreadableContract = (text: string): LocalRunnerCompletion => ({
  ...notDone,
  summary: textBeforeContract(text) || text.trim(),
  resolutionStatus: 'partial',
  verification: { status: 'not_run', summary: 'The structured completion contract could not be parsed.' },
  remainingWork: ['Return a valid structured completion contract.'],
  outputVariables: {},
})

/**
 * All three must be found: a capture, a comparison, and a size of three or four digits a side.
 * `1440 × 900` counts; `1440x900px` does not, as no word character may touch the size, and a plain
 * x must be lower case.
 */
function hasVisualEvidence(text: string) {
  return (
    /screenshot|capture|captur(ed|ée)/i.test(text) &&
    /compar(e|aison|é)|mismatch|écart|fidelity|fidélité|reference|référence|maquette|mockup/i.test(text) &&
    /(?<!\w)\d{3,4}\s*[x×]\s*\d{3,4}(?!\w)/.test(text)
  )
}

/**
 * Empty without failures, so the caller can append it unasked.
 */
function failureRefusal(failures: ToolFailure[]) {
  if (!failures.length) return ''
  const named = failures.slice(0, 3).map((failure) => `${failure.description} (exit ${failure.exitCode ?? 'unknown'})`)
  return `\n\nQuillon did not accept completion because a tool still reports a non-zero exit code: ${named.join('; ')}.`
}

function withContract(
  text: string,
  { summary, fields, afterwards }: CompletionContract,
  evidence: LocalCompletionEvidence,
  failures: ToolFailure[],
): LocalRunnerCompletion {
  const reported = recordOf(fields['verification'])
  // An unknown status is reported as `not_run` but stays undefined here, which later makes an
  // unproven "done" partial and not blocked.
  const status = VERIFICATION_STATUSES.find((known) => known === reported['status'])
  const verificationSummary = textOf(reported['summary']).trim()
  // Undefined marks a missing list: only a list that is there and empty can say that nothing
  // remains.
  const remainingWork = Array.isArray(fields['remainingWork']) ? textsOf(fields['remainingWork']) : undefined
  // The text before the line comes first, then the field inside it; with neither, the whole text
  // is shown.
  const said = summary || textOf(fields['summary']).trim()
  const completion = {
    ...notDone,
    summary: said ? `${said}\n\n${afterwards}`.trim() : text.trim(),
    resolutionStatus: fields.resolutionStatus,
    verification: {
      status: status ?? ('not_run' as const),
      summary: cutAtWord(verificationSummary, MAX_VERIFICATION_CHARS),
    },
    remainingWork: remainingWork ?? ['Report the remaining work explicitly.'],
    outputVariables: recordOf(fields['outputVariables']),
  }
  // The objective stays unmet and the ids empty here, whatever the fields claim.
  if (fields.resolutionStatus !== 'done') return completion
  // “Done” was not its last word: a person reads what was, and decides.
  if (afterwards)
    return {
      ...completion,
      resolutionStatus: 'partial',
      verification: { status: 'not_run', summary: '' },
      remainingWork: [cutAtWord(afterwards, MAX_VERIFICATION_CHARS), ...(remainingWork ?? [])],
    }

  const isProven =
    fields['objectiveMet'] === true &&
    (status === 'passed' || status === 'not_required') &&
    remainingWork?.length === 0 &&
    failures.length === 0
  if (!isProven) {
    // A negative report or a failing tool blocks; a claim that merely falls short, such as a
    // passed check with `Docs` still remaining, is partial.
    const isBlocked = status === 'failed' || status === 'not_run' || failures.length > 0
    return {
      ...completion,
      summary: completion.summary + failureRefusal(failures),
      resolutionStatus: isBlocked ? 'blocked' : 'partial',
    }
  }
  // Looks at the text before the line and at the verification summary; a size given only in the
  // line's own `summary` field doesn't count.
  if (requiresVisualReferenceFidelity(evidence.mission) && !hasVisualEvidence(`${summary} ${verificationSummary}`))
    return { ...completion, summary: `${completion.summary}\n\n${VISUAL_REFUSAL}`, resolutionStatus: 'partial' }
  return {
    ...completion,
    objectiveMet: true,
    completedSubtaskIds: parseCompletionIds(fields['completedSubtaskIds']),
    completedChecklistItemIds: parseCompletionIds(fields['completedChecklistItemIds']),
  }
}

/** What a run achieved. An agent's "done" counts only with proof. */
export function parseLocalRunnerCompletion(
  text: string,
  evidence: LocalCompletionEvidence = {},
): LocalRunnerCompletion {
  // A failure without a description couldn't be named in the refusal, so it is dropped before it
  // can block.
  const failures = (evidence.unresolvedToolFailures ?? []).filter((failure) => failure.description.trim())
  const contract = readCompletionContract(text)
  if (contract === 'missing') return withoutContract(text, evidence, failures)
  if (contract === 'invalid') return unreadableContract(text)
  return withContract(text, contract, evidence, failures)
}
