import { accounts } from '../server/accounts.ts'
import { languageOf } from '../server/directory.ts'
import { agentOfUser, type AgentRow } from '../agents/agents.ts'
import { conversations, messages, post, tellMessage, tellParticipants } from '../chat/chat.ts'
import type { ConversationRow, MessageRow } from '../chat/chat.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import type { GeneratedPicture } from '../documents/media.ts'
import { proposals, type ProposalRow } from '../agents/proposals.ts'
import { toolDecision } from '../agents/tool-access.ts'
import { attentions } from '../projects/card-talk.ts'
import { cards, tellAttention } from '../projects/cards.ts'
import { projectsFor } from '../projects/projects.ts'
import { carryOut } from './tool-deeds.ts'

const ATTENTION_MS = 10 * 60_000
const WRITES = 'create_mission_document'

const WORDS = {
  en: {
    waiting: 'I had a look. These cards wait for an answer:',
    nothing: 'I had a look: no card waits for an answer.',
    written: (title: string) => `Done. I wrote it down in the document “${title}”, so that nobody has to ask again.`,
    title: 'Asked in the chat:',
    offer: 'I can do that. Shall I start with the open cards or with the overdue ones?',
  },
  fr: {
    waiting: 'J’ai regardé. Ces cartes attendent une réponse :',
    nothing: 'J’ai regardé : aucune carte n’attend de réponse.',
    written: (title: string) =>
      `C’est fait. Je l’ai noté dans le document « ${title} », pour que personne n’ait à redemander.`,
    title: 'Demandé dans le chat :',
    offer: 'Je peux le faire. Je commence par les cartes ouvertes ou par celles en retard ?',
  },
}

/**
 * What an agent uses for its answer, if anything. Words become a document for everybody only where everybody has read them,
 * and if the agent may write one unasked.
 */
function toolFor(cloud: Cloud, agent: AgentRow, { workspaceDefault }: ConversationRow, { contentText }: MessageRow) {
  const kind = contentText.length % 3
  if (kind === 0) return 'list_cards'
  return kind === 1 && workspaceDefault && toolDecision(cloud, agent, WRITES) === 'allow' ? WRITES : undefined
}

/** What an agent says to a question: one of three, and each is so. */
function answerTo(cloud: Cloud, agent: AgentRow, question: MessageRow, toolId: ReturnType<typeof toolFor>): string {
  const { workspaceId, userId: agentUserId } = agent
  const words = WORDS[languageOf(cloud, workspaceId)]
  if (!toolId) return words.offer
  if (toolId === WRITES) {
    const title = `${words.title} ${question.contentText.slice(0, 60)}`
    const actor = { workspaceId, agentUserId, projectId: null, cardId: null }
    carryOut(cloud, actor, WRITES, { title, content: question.contentText })
    return words.written(title)
  }
  const seen = new Set(projectsFor(cloud, workspaceId, question.senderUserId ?? '').map(({ id }) => id))
  const waiting = attentions(cloud).filter(({ status, code }) => status === 'open' && !code)
  const lines = waiting.flatMap(({ cardId, title }) => {
    const card = cards(cloud).get(cardId)
    return card && seen.has(card.projectId) ? [`- **${card.title}**: ${title}`] : []
  })
  return lines.length ? `${words.waiting}\n\n${lines.slice(0, 5).join('\n')}` : words.nothing
}

/** Who answers: the agent that is spoken to, the one that already listens, or the other one of two. */
function answeringAgent(cloud: Cloud, conversation: ConversationRow, message: MessageRow): AgentRow | undefined {
  const named = message.references.map(({ id }) => id)
  const present = conversation.participantIds.flatMap((userId) => agentOfUser(cloud, userId) ?? [])
  const { agentAttention } = conversation
  const isListening = (agentAttention?.expiresAt ?? '') > now()
  return (
    present.find(({ userId }) => named.includes(userId)) ??
    present.find(({ userId }) => isListening && userId === agentAttention?.agentUserId) ??
    (conversation.type === 'dm' ? present[0] : undefined)
  )
}

export function setAttention(cloud: Cloud, conversation: ConversationRow, agentUserId: string, active: boolean) {
  const expiresAt = active ? new Date(Date.now() + ATTENTION_MS).toISOString() : null
  const attention = { conversationId: conversation.id, agentUserId, active, expiresAt }
  conversation.agentAttention = active ? attention : null
  tellParticipants(cloud, conversation, 'chat:agent.attention.updated', () => attention)
}

/** Tells everybody who has the project open that something else waits on the card of a proposal. */
export function tellCardOf(cloud: Cloud, { cardId }: Pick<ProposalRow, 'cardId'>) {
  const card = cards(cloud).get(cardId ?? '')
  if (card) tellAttention(cloud, card)
}

/** Changes the status of a proposal, also in the messages that show it, and adds the picture that came of it. */
export function changeProposal(cloud: Cloud, id: string, status: ProposalRow['status'], picture?: GeneratedPicture) {
  const showsIt = ({ metadata }: MessageRow) => metadata?.['proposalId'] === id
  for (const message of messages(cloud).filter(showsIt)) {
    const proposal = { ...(message.contentJson?.['proposal'] as object), status }
    message.contentJson = { ...message.contentJson, proposal, ...(picture && { generatedMediaAssets: [picture] }) }
    message.metadata = { ...message.metadata, proposalStatus: status }
    tellMessage(cloud, conversations(cloud).get(message.conversationId)!, message, 'chat:message.updated')
  }
  const proposal = proposals(cloud).change(id, { status })
  // While it is done, whoever has approved it still sees it.
  if (status !== 'executing') tellCardOf(cloud, proposal)
  return proposal
}

/** Plays an agent's answer: it thinks, uses a tool, writes. */
async function answer(cloud: Cloud, conversation: ConversationRow, agent: AgentRow, question: MessageRow) {
  const { id } = conversation
  const { userId: agentUserId, name: agentName } = agent
  const status = (phase: string, more: object = {}) => {
    const payload = { conversationId: id, agentUserId, agentName, phase, active: phase !== 'done', updatedAt: now() }
    tellParticipants(cloud, conversations(cloud).get(id)!, 'chat:agent.status', () => ({ ...payload, ...more }))
  }
  status('planning')
  await cloud.pause(0.8)
  const toolId = toolFor(cloud, agent, conversation, question)
  if (toolId) status('tool', { toolId })
  await cloud.pause(1)
  status('replying')
  await cloud.pause(0.8)
  const at = now()
  const agentRun: Record<string, unknown> = {
    runId: crypto.randomUUID(),
    status: 'completed',
    resolutionStatus: 'done',
    maxSteps: 8,
    steps: toolId ? [{ number: 0, toolId, success: true, reason: question.contentText.slice(0, 80), at }] : [],
  }
  post(cloud, {
    conversationId: id,
    senderUserId: agentUserId,
    senderType: 'agent',
    contentText: answerTo(cloud, agent, question, toolId),
    metadata: { agentRun },
  })
  status('done')
}

/** Lets an agent answer a message of a person, if one is meant. */
export function letAgentAnswer(cloud: Cloud, conversation: ConversationRow, message: MessageRow) {
  if (accounts(cloud).get(message.senderUserId ?? '')?.isAgent) return
  const agent = answeringAgent(cloud, conversation, message)
  if (!agent || agent.status !== 'active') return
  if (conversation.type !== 'dm') setAttention(cloud, conversation, agent.userId, true)
  cloud.play(() => answer(cloud, conversation, agent, message))
}
