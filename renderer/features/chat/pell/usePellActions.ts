/*
 * Turns an offer of Pell into an action in the given chat: sending an answer, opening a panel or a
 * page, filling the draft or starting a guide. The act function picks the action by its id and
 * checks first what that action needs. Work that calls the cloud mostly runs through attempt,
 * which turns a failure into a message in the chat. Navigation and late error messages first
 * compare the shown ref with the chat, so results for a chat that was left are dropped.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { fetchActivation } from '../../../api/activation.ts'
import type { PellGuideIntent } from '../../../api/pell-guide.ts'
import { listWorkspaceProjects } from '../../../api/projects.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useAppPanel } from '../../../shell/frame/app-panel.ts'
import type { Chat } from '../contract.ts'
import { changeDraft, draftScope, readDraft } from '../data/drafts.ts'
import { openPell, startPellGuide } from './guide/guide.ts'
import { withRetryKey } from './retry-key.ts'
import { changePersona, personaOf } from './state.ts'

/** Carries out whatever Pell offers, wherever it was pressed. */
export function usePellActions(chat: Chat) {
  const t = useText()
  const navigate = useNavigate()
  const queries = useQueryClient()
  const { pathname, search } = useLocation()
  const { openPanel } = useAppPanel()
  const { orgSlug, wsSlug } = chat.place
  const home = workspacePath(chat.place)
  /** What comes late for somebody who has gone to another workspace changes nothing. */
  const shown = useRef<Chat>(null)
  // The ref is emptied on unmount and before another chat takes over, so a request begun for the
  // old chat no longer finds it there.
  useEffect(() => {
    shown.current = chat
    return () => {
      shown.current = null
    }
  }, [chat])

  // Clears the last message, then runs the work. It catches what the work throws, which is why
  // callers can start it with void and still leave no rejection unhandled.
  async function attempt(fallback: TextKey, work: () => Promise<unknown>) {
    chat.tell(null)
    try {
      await work()
    } catch (error) {
      if (shown.current === chat) chat.tell(safeErrorMessage(error, t(fallback)))
    }
  }
  const go = (path: string) => {
    if (shown.current === chat) void navigate(path)
  }

  /** Sends an offered answer as the person's own words. */
  async function reply(said: string, to: { conversationId?: string; replyToId?: string } = {}) {
    const conversationId = to.conversationId ?? chat.state.get().conversationId
    const { replyToId = '' } = to
    const text = said.trim()
    // The flag lives in the store of the chat, not in this hook, so a second press is stopped even
    // if it comes from another component.
    if (!text || personaOf(chat).get().isReplying) return
    if (!chat.rights.write || !conversationId) return chat.tell(t('appChat.backendUnavailable'))
    changePersona(chat, { isReplying: true })
    // The name is built from conversation, answered message and text, as in "reply c1 m2 Yes". The
    // same answer to the same message gives the same name again, while another text gives a new
    // one.
    await attempt('api.chat.sendMessageError', () =>
      withRetryKey(`reply ${conversationId} ${replyToId} ${text}`, (idempotencyKey) =>
        chat.say(conversationId, {
          text,
          idempotencyKey,
          contentJson: { appContext: chat.appContext() },
          ...(replyToId && { replyToId }),
        }),
      ),
    )
    // Reached after a failure too, since attempt does not throw; otherwise no further answer could
    // be sent in this chat.
    changePersona(chat, { isReplying: false })
  }

  const resumeBrief = async () => {
    const { pendingBrief } = await fetchActivation(orgSlug, wsSlug)
    // Thrown rather than told, so that attempt reports it like a failed request.
    if (!pendingBrief) throw new UserFacingError(t('activation.noBrief'))
    go(`${home}/new-project/${pendingBrief.draftId}`)
  }
  const openProject = async (projectId: string | undefined) => {
    const projects = await listWorkspaceProjects(orgSlug, wsSlug)
    // An unknown or missing id falls back to the first project of the list.
    const project = projects.find(({ id }) => id === projectId) ?? projects[0]
    if (!project) throw new UserFacingError(t('pell.noProject'))
    go(`${home}/projects/${project.id}?view=tasks`)
  }
  const discover = async () => {
    const conversationId = await openPell(chat, queries)
    // The id is passed along instead of being read from the chat's state. Without one, nothing is
    // sent.
    if (conversationId) await reply(t('pell.discoverPrompt'), { conversationId })
  }
  function startWork() {
    const scope = draftScope(chat.place, chat.state.get().conversationId)
    // Only a blank draft is filled; words already written stay.
    if (!readDraft(scope).text.trim()) changeDraft(scope, { text: t('pell.workDraft') })
    chat.focusComposer()
  }
  function connectApps() {
    // The workspace's own pages alone show the set-up.
    const query = new URLSearchParams(pathname.startsWith(home) ? search : '')
    // On a page of the workspace the query is kept and extended, so "?view=tasks" becomes
    // "?view=tasks&setup=local". From elsewhere it leads to the home page with the setup alone.
    query.set('setup', 'local')
    if (chat.rights.useAi) go(`${pathname.startsWith(home) ? pathname : home}?${query}`)
    else chat.tell(t('api.error.forbidden'))
  }

  return {
    reply,
    go,
    createProject: () => openPanel('createProject'),
    act(id: PellGuideIntent, { projectId }: { projectId?: string | undefined } = {}) {
      if (id === 'connect_local_apps') return connectApps()
      if (id === 'resume_brief') return void attempt('activation.errors.request', resumeBrief)
      if (id === 'create_first_project') return openPanel('createProject')
      // The order of checks matters: the three actions above work without an open conversation,
      // open_project needs one, and those after the next check need the right to write as well.
      if (!chat.state.get().conversationId) return chat.tell(t('pell.guide.unavailable'))
      if (id === 'open_project') return void attempt('api.projects.fetchError', () => openProject(projectId))
      if (!chat.rights.write) return chat.tell(t('appChat.backendUnavailable'))
      if (id === 'start_work') return startWork()
      if (id === 'discover_quillon') return void attempt('api.chat.sendMessageError', discover)
      return void startPellGuide(chat, queries, id)
    },
  }
}
