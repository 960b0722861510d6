/*
 * Talks to the server about the AI analysis of mail: the policy and its credit limits, the
 * analysis of a thread or of a project's earlier mail, the jobs that do it, and the suggestions
 * for a thread. An analysis can be previewed for its cost first; running it answers with a job,
 * whose id is then used to read, cancel or retry it. Parts that a reply may leave out are filled
 * with empty ones, so that callers can loop over them or read into them without a check. No state
 * is held here, and a policy that is read or saved comes back whole.
 */
import { call, callJson, callList, query } from './client.ts'
import { mailApiPath } from './mail.ts'
import { filling } from './plain-parts.ts'

export interface MailAiProjectPolicy {
  projectId: string
  projectName: string
  enabled: boolean
  /** None: the workspace's limit. */
  monthlyAutomaticCreditLimit: number | null
}

export interface MailAiPolicy {
  mode: 'off' | 'onDemand' | 'automatic'
  /**
   * The limit that a project with null falls back to: with 500 here, such a project is held to
   * 500. It may be null itself, so a project's null doesn't promise a number.
   */
  monthlyAutomaticCreditLimit: number | null
  isPaused: boolean
  /** `nearLimit`, `suspended`, or nothing to worry about. */
  usage: { status: string; totalCommittedCredits: number }
  projects: MailAiProjectPolicy[]
}

export interface MailThreadInsight {
  summary: string
  followUpNeeded: boolean
  /** The thread has changed since. */
  isStale: boolean
}

export interface MailAnalysisJob {
  id: string
  /** `skippedBudget`: the month's limit was reached. */
  status: 'queued' | 'running' | 'completed' | 'failed' | 'skippedBudget' | 'cancelled'
  trigger: string
  /** `local` ran on somebody's computer and costs nothing. */
  sourceType: string
  chargedCredits?: number
  createdAt: string
  exclusions: unknown[]
  error?: string | null
  /**
   * May be absent or null, so check it before reading the summary. It has no `isStale`, which is
   * found on the thread's insight alone.
   */
  result?: Pick<MailThreadInsight, 'summary' | 'followUpNeeded'> | null
}

export interface MailThreadAnalysisPreview {
  sourceType: string
  maximumCredits: number
  existingInsight: MailThreadInsight | null
  exclusions: unknown[]
}

export interface MailSuggestion {
  id: string
  type: string
  status: 'pending' | 'accepted' | 'rejected'
  payload: { title?: string; dueDate?: string }
  feedback?: 'useful' | 'notUseful'
}
export type MailSuggestionDecision = 'accepted' | 'rejected'

/**
 * Shared by the four policy calls, since each of them answers with a whole policy whose projects
 * may be missing. It is spread into the options of the three that write, next to their own body.
 */
const POLICY = { plain: { projects: [] } }

export const getMailAiPolicy = (org: string, ws: string) =>
  callJson<MailAiPolicy>('GET', mailApiPath(org, ws)`/ai-policy`, 'mail.ai.loadError', POLICY)

/**
 * Takes just the mode and the limit: pausing and the projects have calls of their own below. A
 * limit of null is a value to save, while leaving the field out says nothing about it.
 */
export const saveMailAiPolicy = (
  org: string,
  ws: string,
  policy: Partial<Pick<MailAiPolicy, 'mode' | 'monthlyAutomaticCreditLimit'>>,
) => callJson<MailAiPolicy>('PUT', mailApiPath(org, ws)`/ai-policy`, 'mail.ai.saveError', { ...POLICY, json: policy })

export const setMailAiPaused = (org: string, ws: string, paused: boolean) =>
  callJson<MailAiPolicy>('PUT', mailApiPath(org, ws)`/ai-policy/pause`, 'mail.ai.saveError', {
    ...POLICY,
    json: { paused },
  })

/**
 * Changes one project but answers with the policy of the whole workspace, so the caller can
 * replace all it holds instead of patching one entry.
 */
export const saveProjectMailAiPolicy = (
  org: string,
  ws: string,
  projectId: string,
  policy: Partial<Pick<MailAiProjectPolicy, 'enabled' | 'monthlyAutomaticCreditLimit'>>,
) =>
  callJson<MailAiPolicy>('PUT', mailApiPath(org, ws)`/ai-policy/projects/${projectId}`, 'mail.ai.saveError', {
    ...POLICY,
    json: policy,
  })

/** What an analysis would cost, and what is known already. */
export const previewMailThreadAnalysis = (org: string, ws: string, threadId: string) =>
  callJson<MailThreadAnalysisPreview>(
    'POST',
    mailApiPath(org, ws)`/threads/${threadId}/analysis/preview`,
    'mail.ai.previewError',
    { json: {} },
  )

export const analyzeMailThread = (org: string, ws: string, threadId: string) =>
  callJson<{ job: MailAnalysisJob }>('POST', mailApiPath(org, ws)`/threads/${threadId}/analysis`, 'mail.ai.runError', {
    json: {},
  })

/**
 * The request id comes from the caller, and none is made here. Like a first analysis, a refresh
 * answers with a job and not with the new insight.
 */
export const refreshMailThreadAnalysis = (org: string, ws: string, threadId: string, requestId: string) =>
  callJson<{ job: MailAnalysisJob }>(
    'POST',
    mailApiPath(org, ws)`/threads/${threadId}/analysis/refresh`,
    'mail.ai.runError',
    { json: { requestId } },
  )

export const deleteMailThreadAnalysis = (org: string, ws: string, threadId: string) =>
  call('DELETE', mailApiPath(org, ws)`/threads/${threadId}/analysis`, 'mail.ai.deleteError')

/** A job that left nothing out may not say so. */
const fillJob = filling<MailAnalysisJob>({ exclusions: [] })

/**
 * Gives one page of jobs. To read on, pass its `nextCursor` as `cursor` along with the same
 * filters; an absent or null one means there is no cursor to go on with. The default `{}` lets the
 * call be made with no filters at all.
 */
export const listMailAnalysisJobs = async (
  org: string,
  ws: string,
  { limit, cursor, projectId, status }: { limit?: number; cursor?: string; projectId?: string; status?: string } = {},
) => {
  const page = await callJson<{ items: MailAnalysisJob[]; nextCursor?: string | null }>(
    'GET',
    mailApiPath(org, ws)`/analysis-jobs` + query({ limit, cursor, projectId, status }),
    'mail.ai.journalError',
    { lists: ['items'] },
  )
  // Needs `items` to be a list, which is why it is named under `lists` above. The jobs are filled
  // in place, as forEach drops what fillJob returns.
  page.items.forEach(fillJob)
  return page
}

/**
 * The reply is awaited before fillJob gets it, as it fills a job and not a promise. A failed call
 * rejects before anything is filled.
 */
export const getMailAnalysisJob = async (org: string, ws: string, jobId: string) =>
  fillJob(await callJson<MailAnalysisJob>('GET', mailApiPath(org, ws)`/analysis-jobs/${jobId}`, 'mail.ai.jobError'))

export const cancelMailAnalysisJob = (org: string, ws: string, jobId: string) =>
  callJson<MailAnalysisJob>('POST', mailApiPath(org, ws)`/analysis-jobs/${jobId}/cancel`, 'mail.ai.jobError')

export const retryMailAnalysisJob = (org: string, ws: string, jobId: string) =>
  callJson<MailAnalysisJob>('POST', mailApiPath(org, ws)`/analysis-jobs/${jobId}/retry`, 'mail.ai.jobError')

/**
 * The default for both the preview and the run, so that the two cover the same number of messages.
 * A caller who previews with 500 must also run with 500: left out there, it would be 2000 again,
 * and the cost shown would be that of another run.
 */
const HISTORY_MESSAGES = 2000

export const previewMailHistoryAnalysis = (
  org: string,
  ws: string,
  projectId: string,
  maxMessages = HISTORY_MESSAGES,
) =>
  callJson<{ matchingMessages: number; maximumCredits: number }>(
    'POST',
    mailApiPath(org, ws)`/analysis-history/preview`,
    'mail.ai.historyPreviewError',
    { json: { projectId, maxMessages } },
  )

/**
 * Sends `confirmed: true` whatever the caller did, so the person has to be asked before this is
 * called. It answers with a count and no job ids; the jobs themselves are found through
 * listMailAnalysisJobs.
 */
export const runMailHistoryAnalysis = (org: string, ws: string, projectId: string, maxMessages = HISTORY_MESSAGES) =>
  callJson<{ queued: number }>('POST', mailApiPath(org, ws)`/analysis-history`, 'mail.ai.historyRunError', {
    json: { projectId, maxMessages, confirmed: true },
  })

/**
 * Title and due date are both optional within the payload, so an empty one reads as a suggestion
 * without either, where a missing one would throw on access.
 */
const SUGGESTION = { plain: { payload: {} } }

export const listMailThreadSuggestions = (org: string, ws: string, threadId: string) =>
  callList<MailSuggestion>(
    'GET',
    mailApiPath(org, ws)`/threads/${threadId}/suggestions`,
    'mail.suggestionsLoadError',
    SUGGESTION,
  )

export const reviewMailSuggestion = (org: string, ws: string, suggestionId: string, decision: MailSuggestionDecision) =>
  callJson<MailSuggestion>('PUT', mailApiPath(org, ws)`/suggestions/${suggestionId}`, 'mail.suggestionReviewError', {
    ...SUGGESTION,
    json: { decision },
  })

/**
 * One request for many suggestions with the same decision. It answers with a list of suggestions,
 * unlike the single review above, and the type leaves no way back to `pending`.
 */
export const reviewMailSuggestions = (
  org: string,
  ws: string,
  suggestionIds: string[],
  decision: MailSuggestionDecision,
) =>
  callList<MailSuggestion>('PUT', mailApiPath(org, ws)`/suggestions`, 'mail.suggestionReviewError', {
    ...SUGGESTION,
    json: { suggestionIds, decision },
  })

export const sendMailSuggestionFeedback = (
  org: string,
  ws: string,
  suggestionId: string,
  feedback: 'useful' | 'notUseful',
) =>
  callJson<MailSuggestion>(
    'PATCH',
    mailApiPath(org, ws)`/suggestions/${suggestionId}/feedback`,
    'mail.suggestionFeedbackError',
    { ...SUGGESTION, json: { feedback } },
  )
