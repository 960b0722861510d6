import type { QueryClient } from '@tanstack/react-query'
import { listAgents } from '../../../../api/agents.ts'
import { sendPellGuideMessage, type ChatMessage } from '../../../../api/chat.ts'
import type { PellGuideIntent } from '../../../../api/pell-guide.ts'
import { chatListKey, type ChatConversationList } from '../../../../contexts/chat-list.ts'
import { safeErrorMessage, UserFacingError } from '../../../../core/errors.ts'
import { text, textFor } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { registerSignOutReset } from '../../../../core/sign-out.ts'
import { createProjectOnce } from '../../../../shell/projects/project-once.ts'
import type { Chat } from '../../contract.ts'
import { findDmForTarget, findPellAgentUserId, PELL } from '../../logic/direct.ts'
import {
  advancePellGuide,
  buildPellGuideMetadata,
  firstPellGuideTurn,
  type PellGuideTurn,
} from '../logic/guide-flows.ts'
import type { PellGuideAnswers, PellGuideChoice, PellGuideMessageMetadata } from '../logic/guide-turn.ts'
import { extractProjectFromBrief } from '../logic/project-brief.ts'
import { withRetryKey } from '../retry-key.ts'
import { changePersona, personaOf } from '../state.ts'

/** One thing at a time, from the press on; a failure is said above the composer. */
async function guide(chat: Chat, conversationId: string, fallback: TextKey, work: () => Promise<unknown>) {
  if (personaOf(chat).get().guidingIn) return
  changePersona(chat, { guidingIn: conversationId })
  chat.tell(null)
  try {
    await work()
  } catch (error) {
    chat.tell(safeErrorMessage(error, text(fallback)))
  } finally {
    changePersona(chat, { guidingIn: null })
  }
}

/** Pell speaks with one person alone: shows their conversation, and gives its id when there is one. */
export async function openPell(chat: Chat, queries: QueryClient): Promise<string | undefined> {
  const { orgSlug, wsSlug } = chat.place
  const { conversations = [] } = queries.getQueryData<ChatConversationList>(chatListKey(orgSlug, wsSlug)) ?? {}
  const known = findDmForTarget(conversations, PELL, [])
  if (known) {
    if (chat.state.get().conversationId !== known.id) chat.open(known.id)
    return known.id
  }
  const agents = await listAgents(orgSlug, wsSlug)
  const userId = findPellAgentUserId(agents)
  if (!userId) throw new UserFacingError(text('pell.guide.unavailable'))
  return (await chat.openDirect(userId))?.id
}

async function postPellGuideTurn(
  chat: Chat,
  conversationId: string,
  {
    flow,
    turn,
    answers,
    after,
  }: { flow: PellGuideIntent; turn: PellGuideTurn; answers: PellGuideAnswers; after: string },
) {
  const { orgSlug, wsSlug } = chat.place
  await withRetryKey(`turn ${conversationId} ${flow} ${turn.step} ${after}`, async (idempotencyKey) => {
    const send = () =>
      sendPellGuideMessage(orgSlug, wsSlug, conversationId, {
        contentText: text(turn.bodyKey, turn.bodyParams),
        metadata: { ...buildPellGuideMetadata(flow, turn, answers) },
        idempotencyKey,
      })
    // Perhaps only the answer got lost: the question would stand there, and an error below it.
    const message = await send().catch(send)
    if (!message.id || message.conversationId !== conversationId)
      throw new UserFacingError(text('api.chat.pellGuideError'))
    chat.keepMessage(message)
  })
}

export const startPellGuide = (chat: Chat, queries: QueryClient, flow: PellGuideIntent) =>
  guide(chat, chat.state.get().conversationId, 'api.chat.pellGuideError', async () => {
    const conversationId = await openPell(chat, queries)
    if (!conversationId) return
    changePersona(chat, { guidingIn: conversationId })
    await postPellGuideTurn(chat, conversationId, { flow, turn: firstPellGuideTurn(flow), answers: {}, after: '' })
  })

/** Says what was chosen as the person's own words, which no agent answers. */
const echo = <Result>(
  chat: Chat,
  { id, conversationId }: ChatMessage,
  choice: string,
  said: string,
  next: () => Promise<Result>,
) =>
  // Kept until the whole step is done: trying it again says nothing twice.
  withRetryKey(`said ${id} ${choice}`, async (idempotencyKey) => {
    await chat.say(conversationId, { text: said, idempotencyKey, suppressAgentReply: true })
    return next()
  })

interface Pick {
  message: ChatMessage
  state: PellGuideMessageMetadata
  choice: PellGuideChoice
}

/** Goes on from the turn that this message asked. */
export const selectPellGuideChoice = (chat: Chat, { message, state, choice }: Pick) =>
  guide(chat, message.conversationId, 'api.chat.sendMessageError', () => {
    const { flow, step } = state
    const { turn, answers } = advancePellGuide(flow, step, { choiceId: choice.id }, state.answers)
    const said = textFor(choice.labelKey, choice.id)
    return echo(chat, message, choice.id, said, () =>
      postPellGuideTurn(chat, message.conversationId, { flow, turn, answers, after: message.id }),
    )
  })

/** The project that came of each guide, by its last message: the button stays, and leads there. */
const created = new Map<string, string>()
registerSignOutReset(() => created.clear())

/** Creates the project that was described on the way here, and gives its id to `onCreated`. */
export const createGuidedProject = (chat: Chat, { message, state, choice }: Pick, onCreated: (id: string) => void) =>
  guide(chat, message.conversationId, 'api.projects.createError', async () => {
    const known = created.get(message.id)
    if (known) return onCreated(known)
    const { brief = '', projectName = '', projectDescription = '' } = state.answers
    const found = extractProjectFromBrief(brief, text('pell.guide.create.untitled'))
    const { orgSlug, wsSlug } = chat.place
    const { id } = await echo(chat, message, choice.id, text('pell.guide.createProject'), () =>
      createProjectOnce(orgSlug, wsSlug, {
        name: projectName.trim() || found.name,
        description: projectDescription.trim() || found.description,
      }),
    )
    created.set(message.id, id)
    onCreated(id)
  })
