import type { CardComment } from '../../renderer/api/card-comments.ts'
import type { AgentRun, MissionStatus } from '../../renderer/api/missions.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import { agentOfUser, type AgentRow } from '../agents/agents.ts'
import { addComment } from '../projects/card-talk.ts'
import { cards, subtasksOf, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { now, textOf } from '../server/input.ts'
import { addMission, changeMission, hasEnded, reportProgress, type MissionRow } from '../agents/missions.ts'
import { proposalEvent, recordCockpitEvent } from '../pilotage/pilotage.ts'
import { projects } from '../projects/projects.ts'
import { addProposal } from '../agents/proposals.ts'
import { allowedToolIds } from '../agents/tool-access.ts'

interface Step {
  toolId: string
  reason: Record<'en' | 'fr', string>
}

/** What an agent of the cloud does with an objective: always the same, a little at a time. */
const STEPS: Step[] = [
  { toolId: 'get_card_details', reason: { en: 'See what is asked', fr: 'Voir ce qui est demandé' } },
  {
    toolId: 'search_documents',
    reason: { en: 'Look for what is known already', fr: 'Chercher ce qui est déjà connu' },
  },
  {
    toolId: 'create_mission_document',
    reason: { en: 'Write down the findings', fr: 'Mettre les conclusions par écrit' },
  },
  { toolId: 'add_comment', reason: { en: 'Tell the team', fr: "Prévenir l'équipe" } },
]

const WORDS = {
  en: {
    summary: (objective: string) =>
      `**${objective}**\n\nI read the card and the documents around it, wrote down the findings and told the team.\n\n- Two open points are listed at the end of the document.\n- Nothing else was changed.`,
    waits: 'Waits for somebody to approve the document.',
    refused: 'The document was not approved, so the findings stay with me.',
    budget: 'The step budget was used up before the work was done.',
    title: 'Findings',
    comment: 'The findings are written down. Two points are still open.',
    reply: 'I had a look: nothing speaks against it. Shall I go on with the card?',
  },
  fr: {
    summary: (objective: string) =>
      `**${objective}**\n\nJ'ai lu la carte et les documents qui l'entourent, mis les conclusions par écrit et prévenu l'équipe.\n\n- Deux points ouverts sont listés à la fin du document.\n- Rien d'autre n'a été modifié.`,
    waits: "Attend que quelqu'un approuve le document.",
    refused: "Le document n'a pas été approuvé, les conclusions restent donc chez moi.",
    budget: "Le budget d'étapes a été épuisé avant la fin du travail.",
    title: 'Conclusions',
    comment: 'Les conclusions sont rédigées. Deux points restent ouverts.',
    reply: "J'ai regardé : rien ne s'y oppose. Je continue la carte ?",
  },
}

/** What a mission says of the card, or the project, that it is about. */
export function subjectOf(
  cloud: Cloud,
  card?: CardRow,
  projectId?: string | null,
): Pick<MissionRow, 'project' | 'card'> {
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

/** Queues a run on a card. A local agent's waits for a computer; any other has to be played. */
export function queueCardMission(cloud: Cloud, agent: AgentRow, card: CardRow, launcherUserId: string) {
  const { workspaceId, userId: agentUserId, localRunner: runner = null, executionMode } = agent
  const order = { workspaceId, agentUserId, launcherUserId, objective: card.title, ...subjectOf(cloud, card) }
  if (executionMode !== 'local_desktop') return addMission(cloud, order)
  const isBound = runner?.targetMode === 'specific_host' && runner.hostId
  // An agent names the record; the computer itself asks for work under its own name.
  const targetHostId = isBound ? (runnerHosts(cloud).get(isBound)?.desktopHostId ?? isBound) : null
  const allowed = { allowedToolIds: allowedToolIds(cloud, agent) }
  return addMission(cloud, { ...order, executionMode, runner, targetHostId, ...allowed })
}

/** Lets an agent answer a comment that names it. */
export async function replyToComment(cloud: Cloud, agent: AgentRow, card: CardRow, comment: CardComment) {
  const { workspaceId, userId: agentUserId } = agent
  const words = WORDS[languageOf(cloud, workspaceId)]
  const objective = `[quillon:comment-reply]\n${comment.content}`
  const order = { workspaceId, agentUserId, launcherUserId: comment.authorId, objective, ...subjectOf(cloud, card) }
  const mission = addMission(cloud, { ...order, kind: 'comment_reply', status: 'running' })
  reportProgress(mission, { event: 'planning', data: {} })
  await cloud.pause(1.2)
  reportProgress(mission, { event: 'finalizing', data: {} })
  await cloud.pause(1)
  if (hasEnded(mission)) return
  addComment(cloud, card, agentUserId, { content: words.reply, replyToId: comment.id })
  reportProgress(mission, { event: 'comment_reply', data: {} })
  reportProgress(mission, {
    event: 'complete',
    data: { resolutionStatus: 'done', summary: words.reply, stepsCount: 0 },
  })
  changeMission(cloud, mission.id, { status: 'completed', resolutionStatus: 'done', summaryText: words.reply })
}

/** Plays a run in the cloud until it stops. An agent that asks first stops before it changes something. */
export async function playMission(cloud: Cloud, mission: MissionRow, maxSteps = 20): Promise<void> {
  const language = languageOf(cloud, mission.workspaceId)
  const words = WORDS[language]
  const asksFirst = agentOfUser(cloud, mission.agentUserId)?.autonomyMode === 'approval'
  const say = (event: string, data: Record<string, unknown> = {}) => reportProgress(mission, { event, data })
  const stop = (status: MissionStatus, summaryText: string) => {
    say('complete', { status, summary: summaryText, stepsCount: mission.toolExecutions.length })
    changeMission(cloud, mission.id, { status, summaryText })
  }

  changeMission(cloud, mission.id, { status: 'running' })
  say('planning')
  await cloud.pause(0.6)
  for (const [at, { toolId, reason }] of STEPS.entries()) {
    if (hasEnded(mission)) return
    if (at >= maxSteps) return stop('budget_exhausted', words.budget)
    const stepNumber = at + 1
    say('step_started', { stepNumber, toolId, reasonSummary: reason[language] })
    await cloud.pause(0.8)
    if (hasEnded(mission)) return
    const isProposal = asksFirst && toolId === 'create_mission_document'
    const execution = { id: crypto.randomUUID(), toolId, durationMs: 800, createdAt: now() }
    mission.toolExecutions.push({ ...execution, status: isProposal ? 'proposal_created' : 'executed' })
    say('step_completed', { stepNumber, success: true })
    for (const { guidanceId } of mission.pendingGuidance.splice(0)) say('human_guidance_consumed', { guidanceId })
    const card = toolId === 'add_comment' && cards(cloud).get(mission.card?.id ?? '')
    if (card) addComment(cloud, card, mission.agentUserId, { content: words.comment })
    if (!isProposal) continue
    const input = { title: words.title, content: mission.objective }
    const proposal = addProposal(cloud, mission, toolId, reason[language], input)
    recordCockpitEvent(cloud, proposalEvent(proposal, 'proposal_created', mission.agentUserId))
    changeMission(cloud, mission.id, { status: 'awaiting_approval', summaryText: words.waits })
    return
  }
  await finishMission(cloud, mission)
}

/** The end of the work: also that of a run that waited for a word and got it. */
export async function finishMission(cloud: Cloud, mission: MissionRow, isApproved = true) {
  const language = languageOf(cloud, mission.workspaceId)
  changeMission(cloud, mission.id, { status: 'running' })
  reportProgress(mission, { event: 'reviewing', data: {} })
  await cloud.pause(0.6)
  if (hasEnded(mission)) return
  reportProgress(mission, { event: 'finalizing', data: {} })
  const status = 'completed'
  const resolutionStatus = isApproved ? 'done' : 'partial'
  const summaryText = isApproved ? WORDS[language].summary(mission.objective) : WORDS[language].refused
  const stepsCount = mission.toolExecutions.length
  reportProgress(mission, { event: 'complete', data: { status, resolutionStatus, summary: summaryText, stepsCount } })
  changeMission(cloud, mission.id, { status, resolutionStatus, summaryText })
}

/** The stopped run as whoever waited for it gets it. */
export function toAgentRun(mission: MissionRow): AgentRun {
  const { id, agentUserId, objective, status, summaryText, progress, toolExecutions } = mission
  const started = progress.filter(({ event }) => event === 'step_started').map(({ data }) => data)
  return {
    runId: id,
    agentUserId,
    objective,
    status: status === 'queued' || status === 'cancelled' ? 'failed' : status,
    plan: {
      steps: STEPS.map(({ toolId, reason }) => ({ description: reason.en, toolsNeeded: [toolId] })),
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
