import type { CardAttention } from '../../../api/card-activity.ts'
import type { TextKey } from '../../../core/texts.ts'
import { isSimilarActivityText } from '../logic/activity-text.ts'
import { extractNumberedChoices } from './numbered-choices.ts'

type Texts = Pick<CardAttention, 'title' | 'details'>
const [LEAST_CHOICES, MOST_CHOICES] = [2, 6]

/** What an agent asks, and the answers from which a person can choose. */
export interface AttentionQuestionView {
  choices: string[]
  title: string
  details: string | null
}

export function normalizeProposedAnswers(proposed: unknown): string[] {
  const answers = new Map<string, string>()
  for (const entry of Array.isArray(proposed) ? (proposed as unknown[]) : []) {
    const answer = typeof entry === 'string' ? entry.replaceAll(/\s+/g, ' ').trim() : ''
    const key = answer.toLowerCase()
    if (answer.length >= 2 && !answers.has(key)) answers.set(key, answer)
    if (answers.size === MOST_CHOICES) break
  }
  return answers.size >= LEAST_CHOICES ? [...answers.values()] : []
}

/** A text without the list of its answers, where the buttons say all of them. */
function withoutChoices(text: string, choices: readonly string[]) {
  const found = extractNumberedChoices(text)
  const said = new Set(choices.map((choice) => choice.toLowerCase().replace(/[.,;:]+$/, '')))
  return found.choices.length && found.choices.every((choice) => said.has(choice.toLowerCase())) ? found.body : text
}

export function buildAttentionQuestionView(item: Texts & { proposedAnswers?: unknown }): AttentionQuestionView {
  const title = item.title ?? ''
  const details = item.details?.trim() ?? ''
  const proposed = normalizeProposedAnswers(item.proposedAnswers)
  if (proposed.length)
    return {
      choices: proposed,
      title: withoutChoices(title, proposed),
      details: withoutChoices(details, proposed) || null,
    }
  const inDetails = extractNumberedChoices(details)
  if (inDetails.choices.length) return { choices: inDetails.choices, title, details: inDetails.body || null }
  const inTitle = extractNumberedChoices(title)
  if (inTitle.choices.length) return { choices: inTitle.choices, title: inTitle.body, details: details || null }
  const inBoth = extractNumberedChoices([title.trim(), details].filter(Boolean).join('\n\n'))
  if (inBoth.choices.length) return { choices: inBoth.choices, title: inBoth.body, details: null }
  return { choices: [], title, details: details || null }
}

export type FailureReason = 'local_runner_cleaned_up' | 'local_runner_stopped' | 'agent_failed' | 'step_failed'

/** A step of a mission that failed, as the cloud words it. */
export interface BlockerFailure {
  stepLabel: string | null
  reason: FailureReason
  /** What the runner said. */
  technical: string
}

const STEP_FORMS = [
  /^L['’]étape\s+[«"]([\s\S]+?)[»"]\s+a échoué\s*:\s*([\s\S]+)$/i,
  /^Step\s+[“"«]([\s\S]+?)[”"»]\s+failed\s*:\s*([\s\S]+)$/i,
]
const RUN_STATUS = /^Agent run ended with status:\s*([a-z_]+)(?:\s*\(([\s\S]*)\))?\s*\.?$/i

function reasonOf(said: string, status: string | undefined): FailureReason {
  const text = said.toLowerCase()
  if (text.includes('temporary mission resources were cleaned up')) return 'local_runner_cleaned_up'
  if (text.includes('stopped by the user') || text.includes('local mission was stopped')) return 'local_runner_stopped'
  return (status && status !== 'completed') || text.includes('agent run') ? 'agent_failed' : 'step_failed'
}

/** Null for a text that somebody has written in their own words. */
export function parseBlockerFailure(title: string, details?: string | null): BlockerFailure | null {
  const [head, more] = [title?.trim() ?? '', details?.trim() ?? '']
  const text = !more || head.toLowerCase().includes(more.toLowerCase()) ? head : `${head}\n${more}`
  const step = STEP_FORMS.map((form) => form.exec(text)).find(Boolean)
  const rest = (step?.[2] ?? text).trim()
  const run = RUN_STATUS.exec(rest)
  if (!step && !run) return null
  const status = run?.[1]?.toLowerCase()
  const inner = run?.[2]?.trim()
  return {
    stepLabel: step?.[1]?.trim() ?? null,
    reason: reasonOf(inner || rest, status),
    technical: status ? inner || `Agent run ended with status: ${status}` : rest,
  }
}

/** What stands as a title where no agent wrote one: a reason, or what its report lacked. */
const UNSAID = new Map<string, TextKey>([
  ['no_available_agent', 'card.attention.agentRequired'],
  ['Provide structured verification evidence.', 'card.attention.unchecked'],
  ['Return a valid structured completion contract.', 'card.attention.unchecked'],
  ['Report the remaining work explicitly.', 'card.attention.restUnsaid'],
])
export const unsaidTitle = (title: string) => UNSAID.get(title.trim())

/** What a person can do about it beside answering: `desktop` where this program has stopped the work. */
export const canFixOnDesktop = (failure: BlockerFailure | null) =>
  failure?.reason === 'local_runner_cleaned_up' || failure?.reason === 'local_runner_stopped'

/** The details, unless the title has said them. */
export function attentionDetailsBeyondTitle(title: string, details?: string | null): string | null {
  const more = details?.trim()
  return more && !isSimilarActivityText(title, more) ? more : null
}

/** The agent could not read what surrounds the card. `query`: it had asked for too much at once. */
export function contextTroubleOf({ code, title, details }: Texts & { code?: string }): 'query' | 'other' | null {
  const text = [code, title, details].filter(Boolean).join(' ').toLowerCase()
  if (!text.includes('context_unavailable') && !text.includes('context retrieval unavailable')) return null
  const isQuery = ['invalid context digest input: query', 'context search query was too large'].some((said) =>
    text.includes(said),
  )
  return isQuery ? 'query' : 'other'
}
