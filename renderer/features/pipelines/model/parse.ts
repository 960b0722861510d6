import {
  DEFAULT_PIPELINE_DEFINITION,
  type OutputVariable,
  type PipelineStartConfig,
  type PipelineStep,
  type WorkflowInput,
} from '../../../api/pipeline-steps.ts'

type Fields = Record<string, unknown>
type Reader = (value: unknown) => unknown
export const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const text: Reader = (value) =>
  typeof value === 'string' ? value : typeof value === 'number' || typeof value === 'boolean' ? `${value}` : undefined
const number: Reader = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined
}
const flag: Reader = (value) => (typeof value === 'boolean' ? value : undefined)
const listOf =
  (read: Reader): Reader =>
  (value) =>
    Array.isArray(value) ? value.flatMap((entry: unknown) => read(entry) ?? []) : undefined
const place: Reader = (value) => {
  const [x, y] = isRecord(value) ? [number(value['x']), number(value['y'])] : []
  return x === undefined || y === undefined ? undefined : { x, y }
}
const variable: Reader = (value) =>
  isRecord(value)
    ? ({ ...value, ...textsOf(value, ['id', 'name', 'description', 'type']) } as unknown as OutputVariable)
    : undefined
const texts: Reader = (value) => (isRecord(value) ? textsOf(value, Object.keys(value)) : undefined)
const textsOf = (record: Fields, keys: string[]) =>
  Object.fromEntries(keys.map((key) => [key, text(record[key]) ?? '']))

/** How the fields are read on which the editor does more than compare them. All others are kept as they came. */
const READERS: Record<string, Reader> = {
  position: place,
  outputVariables: listOf(variable),
  fieldUpdates: texts,
}
const TEXTS =
  'label agentMode agentId contextInputId objective dod message conditionSource conditionVariable conditionPath field ' +
  'operator value severity chatConversationId chatMessage discordGuildId discordChannelId discordMessage emailAccountId ' +
  'emailSubject emailMessage xAccountId xMode xPostText xScheduleAt actionType targetColumnName commentTemplate ' +
  'assigneeEmailsTemplate labelName labelColor checklistItemTitle subtaskTitle subtaskDescription subtaskPriority ' +
  'subtaskStartDate subtaskDueDate cardTitle cardDescription cardPriority'
const LISTS =
  'approverIds channels emailTo emailCc emailBcc emailRecipientUserIds xThreadItems xMediaAttachmentIds assigneeUserIds'
for (const name of TEXTS.split(' ')) READERS[name] = text
for (const name of LISTS.split(' ')) READERS[name] = listOf(text)
for (const name of ['incomingLimit', 'maxIterations', 'order', 'onTrue', 'onFalse']) READERS[name] = number
for (const name of ['collapsed', '_isStartTarget']) READERS[name] = flag

const LINKS = /^(next|on(True|False|Loop|Done|Approved|Rejected))Steps$/

function parseStep(raw: unknown, count: number): PipelineStep {
  // An entry that is no step at all keeps its place: the others are named by theirs.
  const fields = isRecord(raw) ? raw : {}
  const isTarget = (to: unknown) => Number.isInteger(to) && (to as number) >= -1 && (to as number) < count
  const entries = Object.entries(fields).flatMap(([name, value]) => {
    // A link to a step that isn't there would come to life with the next step that is added.
    if (LINKS.test(name)) return Array.isArray(value) ? [[name, value.filter(isTarget)]] : []
    const reader = Object.hasOwn(READERS, name) ? READERS[name] : undefined
    const read = reader ? reader(value) : value
    return read === undefined ? [] : [[name, read]]
  })
  return { ...Object.fromEntries(entries), type: text(fields['type']) ?? '' } as PipelineStep
}

/**
 * The steps of a workflow as they come from the cloud, from a model or from this computer. Steps of kinds that only a
 * newer cloud knows are kept with all they hold, so whoever reads a step's type finds words beyond those of the types.
 */
export const parsePipelineSteps = (raw: unknown): PipelineStep[] =>
  Array.isArray(raw) ? raw.map((step: unknown) => parseStep(step, raw.length)) : []

/** What whoever starts the workflow is asked, from the same places. */
export function parsePipelineStartConfig(raw: unknown): PipelineStartConfig {
  if (!isRecord(raw)) return { ...DEFAULT_PIPELINE_DEFINITION, inputs: [] }
  const inputs = Array.isArray(raw['inputs']) ? raw['inputs'].filter(isRecord) : []
  return {
    ...raw,
    schemaVersion: (number(raw['schemaVersion']) ?? 2) as PipelineStartConfig['schemaVersion'],
    sharedAgentInstructions: (text(raw['sharedAgentInstructions']) ?? '') as string,
    inputs: inputs.map(
      (input) =>
        ({ ...input, ...textsOf(input, ['id', 'key', 'name', 'description', 'type']) }) as unknown as WorkflowInput,
    ),
  }
}
