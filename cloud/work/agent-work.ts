/*
 * Plays the work of an agent as a fixed series of steps, and builds what a run begins with,
 * whether it is played here or waits for a computer. A card's run is queued with its objective and
 * any guidance left over, and `playMission` then goes through `takeSteps` to `finish`. If writing
 * needs approval, the run stops at a proposal and `goOnAfterDecision` takes it up again. The
 * mission row is the shared state: progress, tool executions and pending guidance gather on it. A
 * run can be ended from outside at any pause, so `hasEnded` is asked again after waiting.
 */
import type { CardComment } from '../../renderer/api/card-comments.ts'
import type { AgentRun, ToolProposal } from '../../renderer/api/missions.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import { agentOfUser, type AgentRow } from '../agents/agents.ts'
import { addComment, attentions } from '../projects/card-talk.ts'
import { subtasksOf, type CardRow } from '../projects/cards.ts'
import { documents } from '../documents/documents.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { newestBy, now, textOf } from '../server/input.ts'
import { addMission, changeMission, hasEnded, missions, reportProgress, type MissionRow } from '../agents/missions.ts'
import { proposalEvent, recordCockpitEvent } from '../pilotage/pilotage.ts'
import { projects } from '../projects/projects.ts'
import { addProposal, proposals } from '../agents/proposals.ts'
import { allowedToolIds, toolDecision } from '../agents/tool-access.ts'
import { changeProposal, tellCardOf } from './chat-agents.ts'
import { deliverAgain, toCorrect } from './deliveries.ts'
import { actorOf, carryOut } from './tool-deeds.ts'

interface Step {
  toolId: string
  reason: Record<'en' | 'fr', string>
  /** Only with a card is there anything to do. */
  isOfCard?: true
}

/**
 * The step around which the run turns: the steps before it may be denied one by one, while its own
 * decision also holds for those after it.
 */
const WRITES = 'create_mission_document'
/** What an agent of the cloud does with an objective: always the same, a little at a time. */
const STEPS: Step[] = [
  { toolId: 'get_card_details', reason: { en: 'See what is asked', fr: 'Voir ce qui est demandé' }, isOfCard: true },
  {
    toolId: 'search_documents',
    reason: { en: 'Look for what is known already', fr: 'Chercher ce qui est déjà connu' },
  },
  {
    toolId: WRITES,
    reason: { en: 'Write down the findings', fr: 'Mettre les conclusions par écrit' },
  },
  { toolId: 'add_comment', reason: { en: 'Tell the team', fr: "Prévenir l'équipe" }, isOfCard: true },
]
/**
 * With a card there are four steps and the document is at index 2; without one there are two and
 * it is at index 1. The index is therefore looked up for each mission and not fixed.
 */
const stepsOf = ({ card }: MissionRow) => STEPS.filter(({ isOfCard }) => card || !isOfCard)

/**
 * Both languages need the same keys. `wordsFor` returns either under the type of the English
 * words, so a key missing in the French ones fails the type check.
 */
const WORDS = {
  en: {
    summary: (subject: string, title: string) =>
      `**${subject}**\n\nI looked for what is known already and wrote down the findings in “${title}”.\n\n- Two open points are listed at the end of the document.\n- Nothing else was changed.`,
    readOnly: (subject: string, known: string) =>
      `**${subject}**\n\nI looked for what is known already. I may not write documents, so nothing was changed.\n\n${known}`,
    waits: 'Waits for somebody to approve the document.',
    approved: (subject: string, done: string) => `**${subject}**\n\nDone as it was approved: ${done}`,
    refused: 'The document was not approved, so the findings stay with me.',
    refusedOther: 'It was not approved, so I changed nothing.',
    impossible: 'It was approved, but I have no means to do it here, so I changed nothing.',
    budget: 'The step budget was used up before the work was done.',
    title: (subject: string) => `Findings: ${subject}`,
    asked: 'What was asked',
    known: 'What is known already',
    nothing: 'Nothing has been written about it yet.',
    open: 'Open points',
    points: ['Who decides that it is finished?', 'By when is it needed?'],
    // The number two is plain text here and in `summary`, in both languages. It agrees with the
    // length of `points` and has to change together with it.
    comment: (title: string) => `The findings are written down in “${title}”. Two points are still open.`,
    reply: 'I had a look: nothing speaks against it. Shall I go on with the card?',
    answers: 'Questions from earlier runs, and what people answered:',
    question: 'Question:',
    answer: 'Answer:',
    nowDone: 'Approved by people and done since. Do not do it again:',
    nowRefused: 'Refused by people. Do not ask for it again:',
    correction: 'The work was delivered before, and a correction was asked for:',
    delivered: 'This is what had been delivered:',
  },
  fr: {
    summary: (subject: string, title: string) =>
      `**${subject}**\n\nJ'ai cherché ce que l'on sait déjà et mis les conclusions par écrit dans « ${title} ».\n\n- Deux points ouverts sont listés à la fin du document.\n- Rien d'autre n'a été modifié.`,
    readOnly: (subject: string, known: string) =>
      `**${subject}**\n\nJ'ai cherché ce que l'on sait déjà. Je n'ai pas le droit de rédiger de documents : rien n'a été modifié.\n\n${known}`,
    waits: "Attend que quelqu'un approuve le document.",
    approved: (subject: string, done: string) => `**${subject}**\n\nFait comme approuvé : ${done}`,
    refused: "Le document n'a pas été approuvé, les conclusions restent donc chez moi.",
    refusedOther: "Ce n'était pas approuvé : je n'ai rien modifié.",
    impossible: "C'était approuvé, mais je n'ai pas de quoi le faire ici : je n'ai rien modifié.",
    budget: "Le budget d'étapes a été épuisé avant la fin du travail.",
    title: (subject: string) => `Conclusions : ${subject}`,
    asked: 'Ce qui est demandé',
    known: 'Ce que l’on sait déjà',
    nothing: 'Rien n’a encore été écrit à ce sujet.',
    open: 'Points ouverts',
    points: ['Qui décide que c’est terminé ?', 'Pour quand en a-t-on besoin ?'],
    comment: (title: string) => `Les conclusions sont rédigées dans « ${title} ». Deux points restent ouverts.`,
    reply: "J'ai regardé : rien ne s'y oppose. Je continue la carte ?",
    answers: 'Questions des missions précédentes, et ce que l’équipe a répondu :',
    question: 'Question :',
    answer: 'Réponse :',
    nowDone: 'Approuvé par l’équipe et fait depuis. Ne le refais pas :',
    nowRefused: 'Refusé par l’équipe. Ne le redemande pas :',
    correction: 'Le travail a déjà été livré, et une correction est demandée :',
    delivered: 'Voici ce qui avait été livré :',
  },
}
type Words = (typeof WORDS)['en']
const wordsFor = (cloud: Cloud, workspaceId: string): Words => WORDS[languageOf(cloud, workspaceId)]

/** What a mission says of the card, or the project, that it is about. */
export function subjectOf(
  cloud: Cloud,
  card?: CardRow,
  projectId?: string | null,
): Pick<MissionRow, 'project' | 'card'> {
  // The project of the card comes before the one passed in, so a card cannot be shown under a
  // foreign project.
  const project = projects(cloud).get(card?.projectId ?? projectId ?? '')
  return {
    project: project
      ? { id: project.id, name: project.name, githubRepoFullName: project.githubRepoFullName ?? null }
      : null,
    card: card
      ? {
          id: card.id,
          title: card.title,
          description: card.description,
          checklist: card.checklist,
          subtasks: subtasksOf(cloud, card.id).map(({ id, title, status }) => ({ id, title, status })),
        }
      : null,
  }
}

/** What a run on a card begins with: whatever people have answered or asked for since, wherever they did. */
function objectiveOf(cloud: Cloud, card: CardRow, words: Words) {
  // Takes settled questions that have an answer. Those with a `code` are left out, as are the ones
  // resolved without a text.
  const answered = attentions(cloud).filter(
    ({ cardId, status, resolutionText, code }) =>
      cardId === card.id && status === 'resolved' && !code && Boolean(resolutionText),
  )
  // When the same question was answered more than once, the later row replaces the earlier one but
  // keeps its place in the order, so the agent is not given two answers.
  const newest = new Map(answered.map((row) => [row.title, row]))
  const answers = [...newest.values()].map(({ title, details, resolutionText }) =>
    [`${words.question} ${title}`, details, `${words.answer} ${resolutionText}`].filter(Boolean).join('\n'),
  )
  // Note and delivered summary go in together at the very end, so the correction can be read
  // against the work it is about.
  const correction = toCorrect(cloud, card.id)
  // An agent on a computer went on without these.
  const decided = proposals(cloud)
    .filter((row) => row.cardId === card.id && Boolean(missions(cloud).get(row.missionRunId ?? '')?.hostId))
    .flatMap(({ status, toolId, input }) => {
      // A proposal still pending, expired or failed has neither outcome and is left out, since
      // there is nothing settled to tell.
      const outcome = status === 'approved' ? words.nowDone : status === 'rejected' ? words.nowRefused : undefined
      // Enough to know it by: it may hold a whole document.
      return outcome ? [`${outcome}\n${toolId} ${JSON.stringify(input ?? {}).slice(0, 300)}`] : []
    })
  // The title stands first because `firstLine` and the readers of the objective start there.
  // Without decisions, answers or a correction the objective is the bare title, which `findingsOf`
  // recognizes and does not repeat.
  return [
    card.title,
    ...decided,
    ...(answers.length ? [words.answers, ...answers] : []),
    ...(correction
      ? [`${words.correction}\n${correction.note}`, `${words.delivered}\n${correction.latest.snapshot.summary}`]
      : []),
  ].join('\n\n')
}

/** What people said too late for the card's last run, the next one hears first. */
function handOnGuidance(cloud: Cloud, mission: MissionRow) {
  // The new run is in the table already, so it has to be excluded by its id. The same kind is
  // required, so a reply to a comment does not take over what was meant for work on the card.
  const last = missions(cloud)
    .filter(({ id, card, kind }) => id !== mission.id && card?.id === mission.card?.id && kind === mission.kind)
    .toSorted(newestBy('createdAt'))[0]
  // A run that is still going hears its guidance itself; taking it away here would let it get lost
  // for that run.
  if (!last || !hasEnded(last)) return
  // `splice` empties the old list while copying it, so the same words are not handed on a second
  // time to a later run.
  const left = last.pendingGuidance.splice(0)
  const ids = left.map(({ guidanceId }) => guidanceId)
  mission.pendingGuidance.push(...left)
  // The announcement moves along with the guidance, so that the progress of the new run shows what
  // its `human_guidance_consumed` events later refer to.
  for (const { event, data } of last.progress)
    if (event === 'human_guidance' && ids.includes(String(data['guidanceId']))) reportProgress(mission, { event, data })
}

/** What a local agent's run needs besides its order: it waits for a computer, while any other has to be played. */
export function placeOfWork(cloud: Cloud, agent: AgentRow): Partial<MissionRow> {
  // An agent of the cloud gets an empty object, and the mission keeps its usual values when the
  // result is spread over the order.
  const { localRunner: runner = null, executionMode } = agent
  if (executionMode !== 'local_desktop') return {}
  // Holds the id of the host or something falsy. A runner that is not tied to one host leads to a
  // `targetHostId` of null; one whose record has no desktop name keeps the id it was given.
  const isBound = runner?.targetMode === 'specific_host' && runner.hostId
  // An agent names the record; the computer itself asks for work under its own name.
  const targetHostId = isBound ? (runnerHosts(cloud).get(isBound)?.desktopHostId ?? isBound) : null
  // The allowed tools are worked out when the run is queued and stored on it, so they are those of
  // that moment.
  return { executionMode, runner, targetHostId, allowedToolIds: allowedToolIds(cloud, agent) }
}

/** Queues a run on a card, with what else its agent has to know. */
export function queueCardMission(
  cloud: Cloud,
  agent: AgentRow,
  card: CardRow,
  launcherUserId: string,
  more: string[] = [],
) {
  const { workspaceId, userId: agentUserId } = agent
  // What the caller adds comes after everything known from the card, each part separated by an
  // empty line.
  const objective = [objectiveOf(cloud, card, wordsFor(cloud, workspaceId)), ...more].join('\n\n')
  const order = { workspaceId, agentUserId, launcherUserId, objective, ...subjectOf(cloud, card) }
  const mission = addMission(cloud, { ...order, ...placeOfWork(cloud, agent) })
  // Guidance is handed over before the mission is returned, and so before `startCardMission` lets
  // it be played; the first steps can already hear it.
  handOnGuidance(cloud, mission)
  return mission
}

/** The same, and has an agent of the cloud begin. */
export function startCardMission(...order: Parameters<typeof queueCardMission>) {
  const [cloud] = order
  const mission = queueCardMission(...order)
  // The playing is not awaited: the caller gets the mission at once and follows it through its
  // progress. A local agent's run stays queued until a computer takes it.
  if (mission.executionMode !== 'local_desktop') cloud.play(() => playMission(cloud, mission))
  return mission
}

/** Lets an agent answer a comment that names it. */
export async function replyToComment(cloud: Cloud, agent: AgentRow, card: CardRow, comment: CardComment) {
  // A reply takes none of the steps and asks no tool rule: it waits, writes one fixed sentence and
  // completes with `stepsCount` 0. Its kind `comment_reply` keeps it apart from the card's own
  // runs.
  const { workspaceId, userId: agentUserId } = agent
  const words = wordsFor(cloud, workspaceId)
  const objective = `[quillon:comment-reply]\n${comment.content}`
  const order = { workspaceId, agentUserId, launcherUserId: comment.authorId, objective, ...subjectOf(cloud, card) }
  const mission = addMission(cloud, { ...order, kind: 'comment_reply', status: 'running' })
  reportProgress(mission, { event: 'planning', data: {} })
  await cloud.pause(1.2)
  reportProgress(mission, { event: 'finalizing', data: {} })
  await cloud.pause(1)
  // The run may have been cancelled during the two pauses; without this check the comment would
  // still appear.
  if (hasEnded(mission)) return
  addComment(cloud, card, agentUserId, { content: words.reply, replyToId: comment.id })
  reportProgress(mission, { event: 'comment_reply', data: {} })
  reportProgress(mission, {
    event: 'complete',
    data: { resolutionStatus: 'done', summary: words.reply, stepsCount: 0 },
  })
  changeMission(cloud, mission.id, { status: 'completed', resolutionStatus: 'done', summaryText: words.reply })
}

/**
 * Splitting a string gives at least one part, so the first line exists even for an empty text. An
 * objective of `Look around` followed by details has the subject `Look around`.
 */
const firstLine = (text: string) => text.trim().split('\n')[0]!
const subjectIn = ({ card, objective }: MissionRow) => card?.title ?? firstLine(objective)

/** What others have written where an agent works. */
function knownAround(cloud: Cloud, { project, workspaceId, agentUserId }: MissionRow, words: Words) {
  // A mission without a project looks at documents without one, not at those of the whole
  // workspace. The agent's own documents are left out, so earlier findings are not quoted as the
  // knowledge of others.
  const around = documents(cloud).filter(
    (row) =>
      row.workspaceId === workspaceId &&
      row.projectId === (project?.id ?? null) &&
      row.accessMode === 'inherited' &&
      !row.archivedAt &&
      row.ownerId !== agentUserId,
  )
  // Of seven matching documents the first five are named, in the order of the table. With none,
  // the sentence for that case is used, so the section is not left blank.
  const titles = around.slice(0, 5).map((row) => `- ${row.title}`)
  return titles.join('\n') || words.nothing
}

/** What an agent writes about its subject: from what it was told, and from what it finds. */
function findingsOf(cloud: Cloud, mission: MissionRow, words: Words) {
  const { card, objective } = mission
  const subject = subjectIn(mission)
  // Empty parts fall out before joining, so a card without a description leaves no gap. An
  // objective equal to the subject is dropped as well, since the heading says it already.
  const content = [
    `# ${subject}`,
    `## ${words.asked}`,
    card?.description?.trim(),
    objective === subject ? '' : objective,
    `## ${words.known}`,
    knownAround(cloud, mission, words),
    `## ${words.open}`,
    words.points.map((point, at) => `${at + 1}. ${point}`).join('\n'),
  ]
  return content.filter(Boolean).join('\n\n')
}

/** It becomes part of what is asked, and so of the findings. */
function hearGuidance(mission: MissionRow) {
  // Takes the guidance off the list in one go, so a piece is heard once. The texts are appended,
  // which leaves the first line, and with it the subject, unchanged.
  for (const { guidanceId, authorName, content } of mission.pendingGuidance.splice(0)) {
    mission.objective += `\n\n${authorName}: ${content}`
    reportProgress(mission, { event: 'human_guidance_consumed', data: { guidanceId } })
  }
}

/** Plays a run in the cloud until it stops. An agent that asks first stops before it changes something. */
export async function playMission(cloud: Cloud, mission: MissionRow, maxSteps = 20): Promise<void> {
  // The status changes before the first pause, so whoever asks meanwhile sees the run at work. The
  // first step starts at index 0; later entries into `takeSteps` start at or after the document.
  changeMission(cloud, mission.id, { status: 'running' })
  reportProgress(mission, { event: 'planning', data: {} })
  await cloud.pause(0.6)
  await takeSteps(cloud, mission, 0, maxSteps)
}

/**
 * Goes through the steps from index `from`, and ends by finishing, by stopping at a proposal, by
 * running out of budget, or silently when the run was ended elsewhere. The limit is not passed on
 * when a run is resumed, so the default of 20 applies from then on.
 */
async function takeSteps(cloud: Cloud, mission: MissionRow, from: number, maxSteps = 20): Promise<void> {
  const language = languageOf(cloud, mission.workspaceId)
  const words: Words = WORDS[language]
  const agent = agentOfUser(cloud, mission.agentUserId)
  // When the agent is no longer found, its tools count as allowed and the run can still come to an
  // end.
  const decide = (toolId: string) => (agent ? toolDecision(cloud, agent, toolId) : 'allow')
  // An agent of a computer that is only played reports as it would there: without a tool.
  const isReport = agent?.executionMode === 'local_desktop' && agent.autonomyMode !== 'approval'
  const known = decide(WRITES)
  // Turns `ask` into `allow` for such an agent and leaves a denial as it is.
  const writing = isReport && known === 'ask' ? 'allow' : known
  const say = (event: string, data: Record<string, unknown> = {}) => reportProgress(mission, { event, data })
  const title = words.title(subjectIn(mission))
  const steps = stepsOf(mission)
  const writes = steps.findIndex((step) => step.toolId === WRITES)
  for (const [at, { toolId, reason }] of steps.entries()) {
    if (at < from) continue
    if (hasEnded(mission)) return
    // Its word to the team is its report, as that of an agent on a computer: nobody is asked about it.
    if (at < writes ? decide(toolId) === 'deny' : writing === 'deny') {
      // Guidance is taken in even when the step is skipped. `finish` goes back to the document
      // while guidance is pending, so with writing denied the run would otherwise go round without
      // end.
      hearGuidance(mission)
      continue
    }
    // The position is compared, so skipped steps use up the budget too. With a limit of 1 and a
    // card, the first step is played and the run stops at index 1.
    if (at >= maxSteps) {
      say('complete', { status: 'budget_exhausted', summary: words.budget, stepsCount: mission.toolExecutions.length })
      changeMission(cloud, mission.id, { status: 'budget_exhausted', summaryText: words.budget })
      return
    }
    const stepNumber = at + 1
    // Announced before the pause and completed after it. A proposal leaves the step open, which
    // `goOnAfterDecision` relies on when it closes it.
    say('step_started', { stepNumber, toolId, reasonSummary: reason[language] })
    await cloud.pause(0.8)
    if (hasEnded(mission)) return
    // What comes after the document is heard when it is written anew.
    if (at <= writes) hearGuidance(mission)
    const isProposal = writing === 'ask' && toolId === WRITES
    // Recorded after the second `hasEnded`, so a step broken off by a cancellation has been
    // started but does not count as executed.
    const execution = { id: crypto.randomUUID(), toolId, durationMs: 800, createdAt: now() }
    mission.toolExecutions.push({ ...execution, status: isProposal ? 'proposal_created' : 'executed' })
    // Built after `hearGuidance`, as the objective may just have grown; built earlier, the
    // document would lack what was said last.
    const findings = { title, content: findingsOf(cloud, mission, words) }
    if (toolId === 'add_comment') carryOut(cloud, actorOf(mission), toolId, { content: words.comment(title) })
    if (toolId === WRITES && !isProposal) carryOut(cloud, actorOf(mission), toolId, findings)
    if (!isProposal) {
      say('step_completed', { stepNumber, success: true })
      continue
    }
    // From here the function returns without finishing. The findings are stored as the input of
    // the proposal, so an approval refers to this very text and not to one built later.
    const proposal = addProposal(cloud, mission, toolId, reason[language], findings)
    recordCockpitEvent(cloud, proposalEvent(proposal, 'proposal_created', mission.agentUserId))
    tellCardOf(cloud, proposal)
    changeMission(cloud, mission.id, { status: 'awaiting_approval', summaryText: words.waits })
    return
  }
  const subject = subjectIn(mission)
  // The read-only summary names the known documents itself, since there is no document of findings
  // to point to.
  const summary =
    writing === 'deny' ? words.readOnly(subject, knownAround(cloud, mission, words)) : words.summary(subject, title)
  await finish(cloud, mission, 'done', summary)
}

/** A run that waited for a word has got it. What was approved is done by now. */
export async function goOnAfterDecision(
  cloud: Cloud,
  mission: MissionRow,
  { toolId, description, status }: Pick<ToolProposal, 'toolId' | 'description' | 'status'>,
) {
  // Reached for any decided proposal, also for tools that are not among the steps. Whatever was
  // approved has been carried out before the call, so the document is not written again here.
  const words = wordsFor(cloud, mission.workspaceId)
  changeMission(cloud, mission.id, { status: 'running' })
  // Somebody may have said something meanwhile.
  const last = mission.progress.findLast(({ event }) => event.startsWith('step_'))
  if (last?.event === 'step_started') {
    const { stepNumber } = last.data
    reportProgress(mission, { event: 'step_completed', data: { stepNumber, success: status === 'approved' } })
  }
  // After an approved document the run goes on behind it: with a card at index 3, the comment, and
  // without one at index 2, past the end, which leads straight to `finish`.
  const writes = stepsOf(mission).findIndex((step) => step.toolId === WRITES)
  // Failure is asked first, as it means that approval was given but the deed could not be done.
  // Like a refusal it closes the run as partial.
  if (status === 'failed') return finish(cloud, mission, 'partial', words.impossible)
  if (status === 'approved' && toolId === WRITES) return takeSteps(cloud, mission, writes + 1)
  if (status === 'approved') return finish(cloud, mission, 'done', words.approved(subjectIn(mission), description))
  return finish(cloud, mission, 'partial', toolId === WRITES ? words.refused : words.refusedOther)
}

async function finish(
  cloud: Cloud,
  mission: MissionRow,
  resolutionStatus: 'done' | 'partial',
  summaryText: string,
): Promise<void> {
  // The pause after this event is the last chance to say something or to cancel, so both are
  // checked once it is over.
  reportProgress(mission, { event: 'reviewing', data: {} })
  await cloud.pause(0.6)
  if (hasEnded(mission)) return
  // Somebody has said something in the last moment.
  const writes = stepsOf(mission).findIndex(({ toolId }) => toolId === WRITES)
  // Returns to the document and writes or proposes it anew, now with the new words. `hearGuidance`
  // empties the list there, so this repeats only when more is said. A partial result is not
  // reopened.
  if (mission.pendingGuidance.length && resolutionStatus === 'done') return takeSteps(cloud, mission, writes)
  reportProgress(mission, { event: 'finalizing', data: {} })
  // The run counts as completed even when its result is partial; `resolutionStatus` tells the two
  // apart.
  const status = 'completed'
  const stepsCount = mission.toolExecutions.length
  reportProgress(mission, { event: 'complete', data: { status, resolutionStatus, summary: summaryText, stepsCount } })
  // The row is changed first and its changed form handed to `deliverAgain`, which thus gets the
  // final status and summary.
  deliverAgain(cloud, changeMission(cloud, mission.id, { status, resolutionStatus, summaryText }))
}

/** Ends a run before its time. What it wanted to do waits for nobody any more. */
export function cancelMission(cloud: Cloud, mission: MissionRow, message: string) {
  // Does not stop the playing itself: `takeSteps` and `finish` notice the ended status after their
  // next pause and return without doing more.
  reportProgress(mission, { event: 'cancelled', data: { message } })
  changeMission(cloud, mission.id, { status: 'cancelled', summaryText: message })
  // Proposals already approved, refused or failed keep their status. Just the pending ones expire,
  // so nobody can approve something for a run that is over.
  for (const proposal of proposals(cloud).filter(({ missionRunId }) => missionRunId === mission.id))
    if (proposal.status === 'pending') changeProposal(cloud, proposal.id, 'expired')
}

/** The stopped run as whoever waited for it gets it. */
export function toAgentRun(mission: MissionRow): AgentRun {
  // Takes what the mission has gathered and changes nothing. The plan lists the steps possible for
  // this mission with English reasons, while the steps taken carry the reasons as they were
  // reported, in the language of the workspace.
  const { id, agentUserId, objective, status, summaryText, progress, toolExecutions } = mission
  // An execution is paired with the start at the same index. In a run played here each execution
  // follows its own start, so a broken-off step leaves one start too many at the end and shifts
  // nothing.
  const started = progress.filter(({ event }) => event === 'step_started').map(({ data }) => data)
  return {
    runId: id,
    agentUserId,
    objective,
    status: status === 'queued' || status === 'cancelled' ? 'failed' : status,
    plan: {
      steps: stepsOf(mission).map(({ toolId, reason }) => ({ description: reason.en, toolsNeeded: [toolId] })),
      readFirstTargets: [],
    },
    steps: toolExecutions.map(({ toolId, status: outcome }, at) => ({
      stepNumber: at + 1,
      toolId,
      reasonSummary: textOf(started[at]?.['reasonSummary']),
      toolResult: { success: true, ...(outcome === 'proposal_created' && { proposal: {} }) },
    })),
    ...(status === 'completed' && {
      review: {
        objectiveMet: true,
        confidence: 'high',
        actionsPerformed: started.map(({ reasonSummary }) => String(reasonSummary)),
        openQuestions: [],
      },
    }),
    ...(summaryText && { summary: summaryText }),
  }
}
