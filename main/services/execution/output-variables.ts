/*
 * Fills text variables that a run left blank, by looking for certain words in the name and
 * description of each. Words about changes bring the diff, else the file list, else the summary;
 * words about the outcome bring the summary first. This happens only for a run that is partial, or
 * done with its objective met. A string that is not blank is never replaced.
 */
import type { OutputVariableDefinition, ResolutionStatus } from '../../../shared/missions.ts'

const MAX_RECOVERED_OUTPUT_CHARS = 8_000
const MAX_FILES = 50

/**
 * Only a to z count as letters at the edges, so `diff_summary` matches `diff`, but `results` does
 * not match `result`. The text must already be in lower case.
 */
const anyWordOf = (words: string) => new RegExp(`(?<![a-z])(?:${words.split(' ').join('|')})(?![a-z])`)
const ASKS_FOR_CHANGES = anyWordOf(
  'modification modifications modified change changes changed diff file files fichier fichiers',
)
const ASKS_FOR_OUTCOME = anyWordOf('summary resume synthese result outcome deliverable livrable delivery realisation')

interface RunnerOutcome {
  definitions?: OutputVariableDefinition[] | undefined
  outputVariables?: Record<string, unknown> | undefined
  summary: string
  filesChanged: string[]
  diffSummary: string
  objectiveMet: boolean
  resolutionStatus: ResolutionStatus
}

const isFilled = (value: unknown) => typeof value === 'string' && value.trim() !== ''

/** Runners often leave text variables out that a later step reads: what they ask for is in the run's own results. */
export function recoverLocalRunnerOutputVariables(outcome: RunnerOutcome) {
  const outputVariables = { ...outcome.outputVariables }
  const recoveredNames: string[] = []
  const { resolutionStatus, objectiveMet, definitions = [] } = outcome
  if (resolutionStatus !== 'partial' && !(resolutionStatus === 'done' && objectiveMet))
    return { outputVariables, recoveredNames }

  const summary = outcome.summary.trim().slice(0, MAX_RECOVERED_OUTPUT_CHARS)
  const diff = outcome.diffSummary.trim().slice(0, MAX_RECOVERED_OUTPUT_CHARS)
  const files = outcome.filesChanged.map((file) => file.trim()).filter((file) => file !== '')
  const fileLines = files.slice(0, MAX_FILES).map((file) => `- ${file}`)
  const changes = diff || fileLines.join('\n') || summary
  for (const { name, type, description } of definitions) {
    if (type !== 'text' || isFilled(outputVariables[name])) continue
    // NFD splits an accented letter into letter and mark, and the mark is dropped: `Résumé`
    // becomes `resume`, as the word lists spell it.
    const wish = `${name} ${description ?? ''}`.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()
    // Changes are tested first, so "Summary of changed files", which matches both lists, gets the
    // diff.
    const evidence = ASKS_FOR_CHANGES.test(wish) ? changes : ASKS_FOR_OUTCOME.test(wish) ? summary || changes : ''
    if (!evidence) continue
    outputVariables[name] = evidence
    recoveredNames.push(name)
  }
  return { outputVariables, recoveredNames }
}
