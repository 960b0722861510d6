/*
 * Plays the analysis of mail conversations and keeps its policies, jobs, insights and suggestions.
 * addJob queues a job and playJob carries it through to an insight, a charge and suggestions.
 * toPolicy adds up those charges to tell how much of the month's limit is used, and insightOf
 * tells whether mail has arrived since the analysis.
 */
import type {
  MailAiPolicy,
  MailAnalysisJob,
  MailSuggestion,
  MailThreadInsight,
} from '../../renderer/api/mail-analysis.ts'
import type { Call } from '../server/api.ts'
import { languageOf } from '../server/directory.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { lastMessageAt, mailAttachments, mailThreads, type ThreadRow } from './mail.ts'
import { projectsFor } from '../projects/projects.ts'

/**
 * One row for each workspace, under the workspace's id. Usage and the full list of projects are
 * missing here because toPolicy works them out for the person asking.
 */
export interface PolicyRow extends Pick<MailAiPolicy, 'mode' | 'monthlyAutomaticCreditLimit' | 'isPaused'> {
  /** The workspace's. */
  id: string
  /** What differs in single projects. */
  exceptions: { projectId: string; enabled: boolean; monthlyAutomaticCreditLimit: number | null }[]
}
export interface JobRow extends MailAnalysisJob {
  workspaceId: string
  threadId: string
}
type SuggestionRow = MailSuggestion & { workspaceId: string; threadId: string }

const policies = (cloud: Cloud) => cloud.table<PolicyRow>('mailAiPolicies')
export const analysisJobs = (cloud: Cloud) => cloud.table<JobRow>('mailAnalysisJobs')
export const mailSuggestions = (cloud: Cloud) => cloud.table<SuggestionRow>('mailSuggestions')
/** What is known of a conversation, under its id. */
export const mailInsights = (cloud: Cloud) =>
  cloud.table<Omit<MailThreadInsight, 'isStale'> & { id: string; analyzedAt: string }>('mailInsights')

export const CREDITS = 3

/**
 * Asking is enough to create the row: the first call for a workspace stores these defaults, and
 * later calls find them.
 */
export const policyOf = (cloud: Cloud, workspaceId: string): PolicyRow =>
  policies(cloud).get(workspaceId) ??
  policies(cloud).add({
    id: workspaceId,
    mode: 'onDemand',
    monthlyAutomaticCreditLimit: null,
    isPaused: false,
    exceptions: [],
  })

export function toPolicy({ cloud, user }: Call, { id, exceptions, ...policy }: PolicyRow): MailAiPolicy {
  // The first seven characters are year and month, so a job counts when its creation time starts
  // with them.
  const month = now().slice(0, 7)
  // Jobs that have not been charged count as 0, and jobs count whatever triggered them.
  const totalCommittedCredits = analysisJobs(cloud)
    .filter(({ workspaceId, createdAt }) => workspaceId === id && createdAt.startsWith(month))
    .reduce((sum, { chargedCredits = 0 }) => sum + chargedCredits, 0)
  // No limit becomes Infinity, which no sum reaches, so the status stays normal.
  const limit = policy.monthlyAutomaticCreditLimit ?? Infinity
  // At 3 credits a job and a limit of 10, three jobs make 9, above 8 and so nearLimit; a fourth
  // makes 12 and suspends. A limit of 0 is suspended from the start.
  const status =
    totalCommittedCredits >= limit ? 'suspended' : totalCommittedCredits > 0.8 * limit ? 'nearLimit' : 'normal'
  // Projects are listed as the asking user sees them. Each starts enabled and without a limit of
  // its own, and an exception for it overrides those values.
  return {
    ...policy,
    usage: { status, totalCommittedCredits },
    projects: projectsFor(cloud, id, user.id).map((project) => ({
      projectId: project.id,
      projectName: project.name,
      enabled: true,
      monthlyAutomaticCreditLimit: null,
      ...exceptions.find(({ projectId }) => projectId === project.id),
    })),
  }
}

export function insightOf(cloud: Cloud, thread: ThreadRow): MailThreadInsight | null {
  const insight = mailInsights(cloud).get(thread.id)
  if (!insight) return null
  const { summary, followUpNeeded, analyzedAt } = insight
  // The times are compared as text, which holds as long as both are written in the same sortable
  // form.
  return { summary, followUpNeeded, isStale: lastMessageAt(thread) > analyzedAt }
}

/** Pictures and archives are not read. */
export const exclusionsOf = (cloud: Cloud, { id }: ThreadRow) =>
  mailAttachments(cloud)
    .filter(({ threadId, name }) => threadId === id && /\.(zip|png|jpe?g)$/i.test(name))
    .map(({ name }) => ({ name, reason: 'unsupported' }))

/**
 * This only queues the job; playJob has to be called to run it. The exclusions are noted now, so
 * attachments that come later are not among them.
 */
export const addJob = (cloud: Cloud, thread: ThreadRow, trigger: string): JobRow =>
  analysisJobs(cloud).add({
    workspaceId: thread.workspaceId,
    threadId: thread.id,
    status: 'queued',
    trigger,
    sourceType: 'cloud',
    createdAt: now(),
    exclusions: exclusionsOf(cloud, thread),
  })

const WORDS = {
  en: {
    summary: (subject: string, name: string) => `${name} writes about “${subject}” and waits for an answer.`,
    task: (name: string) => `Answer ${name}`,
    deadline: 'Answer due',
  },
  fr: {
    summary: (subject: string, name: string) => `${name} écrit au sujet de « ${subject} » et attend une réponse.`,
    task: (name: string) => `Répondre à ${name}`,
    deadline: 'Réponse attendue',
  },
}

/** Reads a conversation: leaves a summary, a task and a deadline. */
export async function playJob(cloud: Cloud, job: JobRow) {
  await cloud.pause(0.8)
  // The status may have changed during the pause, and a job that is no longer queued must not be
  // started.
  if (job.status !== 'queued') return
  job.status = 'running'
  await cloud.pause(1.6)
  const thread = mailThreads(cloud).get(job.threadId)
  // Job and conversation are looked up again after the second pause, as either may be gone or the
  // job stopped by then. Nothing has been written or charged up to here.
  if (analysisJobs(cloud).get(job.id)?.status !== 'running' || !thread) return
  const words = WORDS[languageOf(cloud, job.workspaceId)]
  // The latest message decides whom to answer; a conversation needs at least one message to get
  // this far.
  const { sender } = thread.messages.at(-1)!
  const name = sender.name ?? sender.email ?? ''
  const result = { summary: words.summary(thread.subject, name), followUpNeeded: true }
  // Stored under the conversation's id, so a new analysis takes the place of the earlier one.
  mailInsights(cloud).put({ id: thread.id, ...result, analyzedAt: now() })
  // The charge is entered on completion, so a job that stops early adds nothing to the month's
  // usage.
  Object.assign(job, { status: 'completed', chargedCredits: CREDITS, result, error: null })
  // While a suggestion is still pending, another run refreshes the insight but adds no second task
  // and deadline.
  const isOpen = mailSuggestions(cloud).find(({ threadId, status }) => threadId === thread.id && status === 'pending')
  if (isOpen) return
  // Three days of 24 hours from now, cut to the date in UTC: a run on the 10th gives the 13th.
  const dueDate = new Date(Date.now() + 3 * 24 * 3600_000).toISOString().slice(0, 10)
  const place = { workspaceId: job.workspaceId, threadId: thread.id, status: 'pending' as const }
  mailSuggestions(cloud).add({ ...place, type: 'task', payload: { title: words.task(name) } })
  mailSuggestions(cloud).add({ ...place, type: 'deadline', payload: { title: words.deadline, dueDate } })
}
