/*
 * Lets a workspace decide how mail may be analysed, runs the analysis as jobs and turns accepted
 * suggestions into cards. A policy is checked before a thread or a project's history is queued;
 * jobs then run in the background, and callers follow them through the job routes. Jobs, insights
 * and suggestions are tied to a mail thread by its id, and the project of that thread decides
 * where a card goes. Rows are trimmed before they leave, so jobs and suggestions do not carry
 * their thread id.
 */
import type { MailSuggestionDecision } from '../../renderer/api/mail-analysis.ts'
import { Refusal, type Routes, type WorkspaceCall } from '../server/api.ts'
import { placeInSight } from '../projects/card-places.ts'
import { addCard, toCard } from '../projects/cards.ts'
import { bare, fieldsOf, newestBy, numberIn, rowsAfter, textOf } from '../server/input.ts'
import {
  addJob,
  analysisJobs,
  CREDITS,
  exclusionsOf,
  insightOf,
  mailInsights,
  mailSuggestions,
  playJob,
  policyOf,
  toPolicy,
  type JobRow,
  type PolicyRow,
} from '../mail/mail-analysis.ts'
import { isLinked, mailRowOf, mailRowsOf, mailThreads, threadOf } from '../mail/mail.ts'
import { columnsOfScope, defaultScopeOf, projectOf, projects, tellProject } from '../projects/projects.ts'

const toJob = (row: JobRow) => {
  const { threadId: _, ...job } = bare(row)
  return job
}

const routes: Routes = (api, cloud) => {
  // Reads the policy again for each answer, so routes can change it first and then return the
  // result.
  const answerPolicy = (call: WorkspaceCall) => toPolicy(call, policyOf(cloud, call.workspace.id))
  api.workspace.get('/plugins/email/mail/ai-policy', 'plugin.read', answerPolicy)
  api.workspace.put('/plugins/email/mail/ai-policy', 'plugin.configure', (call) => {
    const policy = policyOf(cloud, call.workspace.id)
    const fields = fieldsOf<PolicyRow>(call.body, {
      mode: ['off', 'onDemand', 'automatic'],
      monthlyAutomaticCreditLimit: 'number?',
    })
    // The rule is tested on a merged copy, because either half may already be stored: a saved
    // limit of 100 lets a body with only mode automatic pass. A limit of 0 or null is refused like
    // a missing one. The stored policy changes only after the test.
    const next = { ...policy, ...fields }
    if (next.mode === 'automatic' && !next.monthlyAutomaticCreditLimit)
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Automatic work needs a limit.')
    Object.assign(policy, fields)
    return answerPolicy(call)
  })
  api.workspace.put('/plugins/email/mail/ai-policy/pause', 'plugin.configure', (call) => {
    // Pausing leaves the mode as it is, so resuming returns to it. Anything other than true
    // resumes.
    policyOf(cloud, call.workspace.id).isPaused = call.body['paused'] === true
    return answerPolicy(call)
  })
  api.workspace.put('/plugins/email/mail/ai-policy/projects/:projectId', 'plugin.configure', (call) => {
    const { id: projectId } = projectOf(call)
    const policy = policyOf(cloud, call.workspace.id)
    const known = policy.exceptions.find((exception) => exception.projectId === projectId)
    const fields = fieldsOf<PolicyRow['exceptions'][number]>(call.body, {
      enabled: 'flag',
      monthlyAutomaticCreditLimit: 'number?',
    })
    const others = policy.exceptions.filter((exception) => exception !== known)
    const standard = { projectId, enabled: true, monthlyAutomaticCreditLimit: null }
    // Later spreads win: defaults, then the stored exception, then the body. With a stored limit
    // of 50, a body of enabled false keeps the 50. This relies on fieldsOf leaving out absent
    // fields, since an undefined value would overwrite. The old entry is filtered out first, so a
    // project has one exception.
    policy.exceptions = [...others, { ...standard, ...known, ...fields }]
    return answerPolicy(call)
  })

  // Modes onDemand and automatic both pass here; only off or a pause stops the request.
  const checkAllowed = ({ workspace }: WorkspaceCall) => {
    const { mode, isPaused } = policyOf(cloud, workspace.id)
    if (mode === 'off' || isPaused) throw new Refusal(409, 'MAIL_AI_DISABLED', 'The analysis of mail is off.')
  }
  api.workspace.post('/plugins/email/mail/threads/:threadId/analysis/preview', 'plugin.configure', (call) => {
    const thread = threadOf(call)
    checkAllowed(call)
    // The preview reports the cost and any earlier insight without adding a job.
    const existingInsight = insightOf(cloud, thread)
    return { sourceType: 'cloud', maximumCredits: CREDITS, existingInsight, exclusions: exclusionsOf(cloud, thread) }
  })
  const analyze = (call: WorkspaceCall) => {
    const thread = threadOf(call)
    checkAllowed(call)
    const isLive = ({ threadId, status }: JobRow) =>
      threadId === thread.id && (status === 'queued' || status === 'running')
    // A thread that already has a queued or running job gets that job back, so asking twice does
    // not start two. Nothing is awaited between this look and addJob, which keeps that true for
    // requests arriving together.
    const live = analysisJobs(cloud).find(isLive)
    if (live) return { job: toJob(live) }
    const job = addJob(cloud, thread, 'manual')
    cloud.play(() => playJob(cloud, job))
    return { job: toJob(job) }
  }
  api.workspace.post('/plugins/email/mail/threads/:threadId/analysis', 'plugin.configure', analyze)
  api.workspace.post('/plugins/email/mail/threads/:threadId/analysis/refresh', 'plugin.configure', analyze)
  api.workspace.delete('/plugins/email/mail/threads/:threadId/analysis', 'plugin.configure', (call) => {
    // Insights are stored under the id of their thread, so the thread's id is enough to remove
    // one.
    mailInsights(cloud).remove(threadOf(call).id)
  })

  api.workspace.get('/plugins/email/mail/analysis-jobs', 'plugin.read', (call) => {
    const { limit, cursor, projectId, status } = call.query
    const isAsked = (job: JobRow) => {
      const thread = mailThreads(cloud).get(job.threadId)
      // A job whose thread is gone still shows in the plain list but drops out once a project is
      // asked for.
      return (!status || job.status === status) && (!projectId || Boolean(thread && isLinked(thread, projectId)))
    }
    // Sorted before it is cut, because the cursor marks a place in this order.
    const all = mailRowsOf(call, analysisJobs(cloud)).filter(isAsked).toSorted(newestBy('createdAt'))
    const { page, nextCursor } = rowsAfter(all, cursor, numberIn(limit, 20))
    return { items: page.map(toJob), nextCursor }
  })
  const jobOf = (call: WorkspaceCall) =>
    mailRowOf(call, analysisJobs(cloud), call.params['jobId'], 'MAIL_JOB_NOT_FOUND')
  api.workspace.get('/plugins/email/mail/analysis-jobs/:jobId', 'plugin.read', (call) => toJob(jobOf(call)))
  api.workspace.post('/plugins/email/mail/analysis-jobs/:jobId/cancel', 'plugin.configure', (call) => {
    const job = jobOf(call)
    // Only completed and cancelled jobs count as over here, so a job in any other state can be
    // cancelled.
    if (job.status === 'completed' || job.status === 'cancelled')
      throw new Refusal(409, 'MAIL_JOB_ENDED', 'It is over.')
    job.status = 'cancelled'
    return toJob(job)
  })
  api.workspace.post('/plugins/email/mail/analysis-jobs/:jobId/retry', 'plugin.configure', (call) => {
    const job = jobOf(call)
    if (job.status === 'queued' || job.status === 'running') throw new Refusal(409, 'MAIL_JOB_LIVE', 'It still runs.')
    // The same row is used again, so the job keeps its id. The old error is cleared so that it
    // does not stand beside the new run.
    Object.assign(job, { status: 'queued', error: null })
    cloud.play(() => playJob(cloud, job))
    return toJob(job)
  })

  const historyOf = (call: WorkspaceCall) => {
    // The history routes name the project in the body and not in the path, so the id is passed on
    // by hand.
    const { id } = projectOf(call, textOf(call.body['projectId']))
    // Threads that already have an insight are left out, so a second run takes up only what is
    // still open.
    return mailRowsOf(call, mailThreads(cloud)).filter(
      (thread) => isLinked(thread, id) && !mailInsights(cloud).get(thread.id),
    )
  }
  api.workspace.post('/plugins/email/mail/analysis-history/preview', 'plugin.configure', (call) => {
    const matchingMessages = historyOf(call).reduce((sum, { messages }) => sum + messages.length, 0)
    // Messages are counted one by one, but credits per thread: three threads with 2, 5 and 1
    // messages give 8 messages and 3 times CREDITS.
    return { matchingMessages, maximumCredits: historyOf(call).length * CREDITS }
  })
  api.workspace.post('/plugins/email/mail/analysis-history', 'plugin.configure', (call) => {
    checkAllowed(call)
    // All jobs are added before the first one plays, so the whole queue can be seen at once.
    const jobs = historyOf(call).map((thread) => addJob(cloud, thread, 'history'))
    // Awaiting each job runs them one after another. The reply does not wait for them and gives
    // the number queued.
    cloud.play(async () => {
      for (const job of jobs) await playJob(cloud, job)
    })
    return { queued: jobs.length }
  })

  const toSuggestion = (row: ReturnType<typeof suggestionOf>) => {
    const { threadId: _, ...suggestion } = bare(row)
    return suggestion
  }
  // The id comes from the path unless the caller passes one, as the route for several suggestions
  // does.
  const suggestionOf = (call: WorkspaceCall, id = call.params['suggestionId']) =>
    mailRowOf(call, mailSuggestions(cloud), id, 'MAIL_SUGGESTION_NOT_FOUND')
  /** An accepted suggestion becomes a card of the project that holds the conversation. */
  const review = (
    call: WorkspaceCall,
    row: ReturnType<typeof suggestionOf>,
    decision: MailSuggestionDecision | undefined,
  ) => {
    if (!decision) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Accept or reject it.')
    // A decision is final. Refusing a second one also keeps a suggestion from making two cards.
    if (row.status !== 'pending') throw new Refusal(409, 'MAIL_SUGGESTION_DECIDED', `It is ${row.status}.`)
    row.status = decision
    const thread = mailThreads(cloud).get(row.threadId)
    // When the thread or its project cannot be found, the suggestion is still accepted, but no
    // card is made.
    const project = projects(cloud).get(thread?.projectId ?? '')
    if (decision === 'accepted' && project) {
      // A payload without a title takes the subject of the conversation. The thread is sure to
      // exist here, since the project was found through it.
      const { title = thread!.subject, dueDate = null } = row.payload
      const card = addCard(cloud, { projectId: project.id, title, dueDate, creatorId: call.user.id })
      tellProject(cloud, project.id, 'card:created', { card: toCard(cloud, card) })
      const scopeId = defaultScopeOf(cloud, project.id)?.id
      // A project without a default scope keeps the card unplaced. In a scope without columns the
      // card is placed with a null column.
      if (scopeId) placeInSight(cloud, card, { scopeId, columnId: columnsOfScope(cloud, scopeId)[0]?.id ?? null })
    }
    return toSuggestion(row)
  }
  const DECISION = { decision: ['accepted', 'rejected'] } as const
  api.workspace.get('/plugins/email/mail/threads/:threadId/suggestions', 'plugin.read', (call) => {
    const { id } = threadOf(call)
    return mailSuggestions(cloud)
      .filter(({ threadId }) => threadId === id)
      .map(toSuggestion)
  })
  api.workspace.put('/plugins/email/mail/suggestions/:suggestionId', 'plugin.configure', (call) =>
    review(call, suggestionOf(call), fieldsOf<{ decision: MailSuggestionDecision }>(call.body, DECISION).decision),
  )
  api.workspace.put('/plugins/email/mail/suggestions', 'plugin.configure', (call) => {
    const order = { ...DECISION, suggestionIds: 'texts' } as const
    const { decision, suggestionIds = [] } = fieldsOf<{ decision: MailSuggestionDecision; suggestionIds: string[] }>(
      call.body,
      order,
    )
    // Every id is looked up before the first decision is made, so an unknown one stops the request
    // while all are still undecided.
    return suggestionIds.map((id) => suggestionOf(call, id)).map((row) => review(call, row, decision))
  })
  api.workspace.patch('/plugins/email/mail/suggestions/:suggestionId/feedback', 'plugin.configure', (call) => {
    const row = suggestionOf(call)
    // Feedback does not depend on the decision and may be given before or after it.
    return toSuggestion(Object.assign(row, fieldsOf<typeof row>(call.body, { feedback: ['useful', 'notUseful'] })))
  })
}
export default routes
