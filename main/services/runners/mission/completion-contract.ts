/*
 * Builds the lines of a prompt that tell an agent how to end its answer: headings for longer work,
 * the rules for one machine-readable line, the output variables wanted and a sample of that line.
 * The rules mirror what `withContract` demands of a "done", and the marker is spelled out here, so
 * a change of marker, field or status has to be made in the parser as well. The kind picks between
 * a plain reply and the headed summary, while the definitions shape both the variable rules and
 * the sample.
 */
import type { OutputVariableDefinition } from '../../../../shared/missions.ts'

const HEADINGS = [
  '- Write the human summary (the text before QUILLON_RESULT) with exactly these Markdown headings, each as **Heading** on its own line, in the language of the summary (French headings for a French summary, English ones otherwise), in this order: **Résumé** or **Summary**, then **Changements** or **Changes**, then **Vérification** or **Verification**, then **Bloqueurs** or **Blockers**.',
  '- **Résumé** / **Summary**: 1–3 sentences of outcome. No lists.',
  '- **Changements** / **Changes**: bullets of what changed.',
  '- **Vérification** / **Verification**: what was checked and the result.',
  '- **Bloqueurs** / **Blockers**: remaining blockers, or one line that none remain.',
  '- Do not invent other labels such as "Modifications clés", "Key changes", "Bloquant :", "Notes", or "Next steps".',
  '- Quillon appends changed files and the diff; do not add those sections.',
]

/**
 * A placeholder of the JSON type wanted, so that the sample shows a number bare and a text in
 * quotes. Types not named here fall through to the text.
 */
function exampleValue({ type, description }: OutputVariableDefinition): unknown {
  if (type === 'number') return 0
  if (type === 'boolean') return false
  if (type === 'json') return { value: 'replace with the requested JSON value' }
  return `replace with ${description || 'the requested text'}`
}

/**
 * Of two definitions with one name the later fills the sample, as `Object.fromEntries` overwrites.
 */
function exampleLine(definitions: OutputVariableDefinition[]) {
  const variables = Object.fromEntries(definitions.map((definition) => [definition.name, exampleValue(definition)]))
  const rest = {
    outputVariables: variables,
    summary: 'short factual outcome',
    verification: { status: 'passed|not_required|failed|not_run', summary: 'what was checked and the result' },
    remainingWork: ['unfinished item'],
    completedSubtaskIds: ['verified-subtask-id'],
    completedChecklistItemIds: ['verified-checklist-item-id'],
  }
  // Bare true|false on purpose: in quotation marks, agents would return a text.
  const head = '{"resolutionStatus":"done|partial|blocked|needs_input|impossible","objectiveMet":true|false,'
  // `slice(1)` drops the opening brace of the second half, so that `{"resolutionStatus":…,` and
  // `"outputVariables":…}` join into one object.
  return `QUILLON_RESULT: ${head}${JSON.stringify(rest).slice(1)}`
}

/**
 * `in` asks whether the key is there, so even a default of null or false spares the variable the
 * word Required.
 */
const variableLine = (definition: OutputVariableDefinition) =>
  `  - ${definition.name} (${definition.type}): ${definition.description || 'No description provided.'}` +
  ('defaultValue' in definition ? ' A Cloud default is available when omitted.' : ' Required.')

/** What the agent must print last; `parseLocalRunnerCompletion` reads it. */
export function buildStructuredCompletionPromptSection(
  kind: 'reply' | 'work',
  definitions: OutputVariableDefinition[] = [],
) {
  // The 60000 characters asked for stay below the 80,000 that `retainCompletionContract` keeps
  // from the marker on; a line cut there would no longer parse.
  return [
    '',
    'Quillon completion contract:',
    ...(kind === 'reply'
      ? ['- Write the reply, then append the final machine line; Quillon removes it before posting.']
      : HEADINGS),
    '- That final line must be valid one-line JSON prefixed with QUILLON_RESULT:.',
    '- Keep the complete machine line below 60000 characters and do not write anything after it.',
    '- Use "done" only when the objective and required verification are complete, every failed tool/shell check was later retried successfully, and remainingWork is empty; otherwise use "partial", "blocked", "needs_input", or "impossible".',
    '- verification.status is "passed", "not_required", "failed", or "not_run"; attempted but unavailable checks are "not_run".',
    '- List all uncertainty in remainingWork. Include only completed and verified IDs owned by this card; otherwise use empty arrays.',
    ...(definitions.length
      ? [
          '- Return outputVariables with exactly the keys below. Do not replace this object with prose or Markdown labels.',
          '- Populate factual outputVariables for partial work too; partial means the next review or correction step must continue, not that the work output is absent.',
          ...definitions.map(variableLine),
        ]
      : []),
    exampleLine(definitions),
  ]
}
