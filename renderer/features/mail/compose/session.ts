import { MailRefusedError } from '../../../api/errors.ts'
import {
  cancelMailOutboxItem,
  discardMailDraft,
  getMailDraft,
  resolveMailDraftConflict,
  saveMailDraft,
  sendMailDraft,
} from '../../../api/mail-drafts.ts'
import type { MailDraft, MailDraftAttachment, MailDraftSyncStatus, MailOutboxItem } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text as say } from '../../../core/i18n.ts'
import { pause } from '../../../core/pause.ts'
import { createStore } from '../../../core/store.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { shownBodyOf } from './body.ts'
import {
  isTyped,
  keepDraft,
  keepTypedPeople,
  NOBODY_TYPED,
  readKeptDraft,
  readTypedPeople,
  type DraftContent,
  type KeptDraft,
  type TypedPeople,
} from './kept-draft.ts'

const SAVE_DELAY = 700
const RETRY_DELAY = 5000
/** How often a send is asked for again whose answer was lost. */
const SEND_TRIES = 3

export interface Body {
  json: string
  text: string
}
export type DraftFields = Pick<DraftContent, 'to' | 'cc' | 'bcc' | 'subject'>

export interface DraftState {
  fields: DraftFields
  /** What stands in the fields of people and is no address yet. */
  typed: TypedPeople
  saveState: 'saving' | 'saved' | 'unsaved' | 'error'
  syncStatus: MailDraftSyncStatus
  /** Why the last save failed. */
  error: string
  attachments: MailDraftAttachment[]
  /** How many are being put on it. */
  attaching: number
  /** Somebody deleted it meanwhile: nothing holds the text any more but this window. */
  isGone: boolean
  /** What somebody else saved meanwhile, until the person says which text stays. */
  theirs: MailDraft | null
  /** It is on its way, and can't be changed. */
  isLocked: boolean
  isSending: boolean
  /** A body that was put in from outside, for the editor; each has a number of its own. */
  shown: { version: number; json: string }
}

const contentOf = ({ to, cc, bcc, subject, bodyJson, bodyText, includeSignature }: MailDraft): DraftContent => ({
  to,
  cc,
  bcc,
  subject,
  bodyJson: bodyJson ?? '',
  bodyText,
  includeSignature,
})
/** Two contents that say the same read the same. */
const print = ({ to, cc, bcc, subject, bodyJson, bodyText, includeSignature }: DraftContent) =>
  JSON.stringify([to, cc, bcc, subject, bodyJson, bodyText, includeSignature])

interface Place {
  orgSlug: string
  wsSlug: string
}
interface Told {
  saved(draft: MailDraft): void
  gone(draftId: string): void
}

/**
 * The text that somebody writes, and what the cloud has of it. It lives outside the screen: who leaves while a save is on
 * its way loses nothing, and finds the same text on coming back.
 */
export function createDraftSession({ orgSlug, wsSlug }: Place, draft: MailDraft, tell: Told) {
  const { id } = draft
  const at = [orgSlug, wsSlug, id] as const
  let { revision } = draft
  let content = contentOf(draft)
  /** A long body is not written out anew for every key. */
  let body = (): Body => ({ json: content.bodyJson, text: content.bodyText })
  /** What the cloud holds. */
  let saved = print(content)
  /** What it was handed without an answer: it may hold that, too. */
  let unanswered: string[] = []
  /** A send whose answer was lost, with what it was to say. */
  let lostSend: { key: string; text: string } | null = null
  let running: Promise<boolean> | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOver = false
  const wasBlank = isBlank(content, draft)

  const state = createStore<DraftState>({
    fields: content,
    typed: readTypedPeople(id),
    saveState: 'saved',
    syncStatus: draft.syncStatus ?? 'local',
    error: '',
    attachments: draft.attachments,
    attaching: 0,
    isGone: false,
    theirs: null,
    isLocked: false,
    isSending: false,
    shown: { version: 0, json: shownBodyOf(draft) },
  })
  const show = (changes: Partial<DraftState>) => state.set((now) => ({ ...now, ...changes }))

  const snapshot = (): DraftContent => {
    const { to, cc, bcc, subject } = state.get().fields
    const { json, text } = body()
    return { to, cc, bcc, subject, bodyJson: json, bodyText: text, includeSignature: content.includeSignature }
  }
  const keep = () => {
    const now = snapshot()
    keepDraft(id, isOver || print(now) === saved ? null : { content: now, revision, unanswered })
  }
  const put = (next: DraftContent) => {
    content = next
    body = () => ({ json: next.bodyJson, text: next.bodyText })
    const { version } = state.get().shown
    show({ fields: next, shown: { version: version + 1, json: shownBodyOf(next) } })
  }
  const adopt = (answer: MailDraft) => {
    revision = answer.revision
    unanswered = []
    show({ syncStatus: answer.syncStatus ?? 'local', theirs: null, isLocked: false, error: '' })
  }

  /** Finds out why a save was refused. True when it can be tried again. */
  async function settle(failure: unknown): Promise<boolean> {
    if (!(failure instanceof MailRefusedError) || failure.status !== 409) throw failure
    const theirs = await getMailDraft(...at)
    if (theirs.revision === revision) {
      show({ isLocked: true })
      throw failure
    }
    const text = print(contentOf(theirs))
    if (text !== saved && !unanswered.includes(text)) {
      show({ theirs, saveState: 'unsaved' })
      return false
    }
    adopt(theirs)
    saved = text
    return true
  }

  async function saveAll(): Promise<boolean> {
    for (;;) {
      const next = snapshot()
      const text = print(next)
      if (text === saved) {
        keepDraft(id, null)
        show({ saveState: 'saved' })
        return true
      }
      if (isOver || state.get().theirs || state.get().isGone) return false
      show({ saveState: 'saving' })
      keep()
      try {
        try {
          // oxlint-disable-next-line no-await-in-loop -- each save names the revision that the one before it made
          const answer = await saveMailDraft(...at, { revision, ...next })
          adopt(answer)
          saved = text
          tell.saved({ ...answer, ...next })
        } catch (failure) {
          if (!(failure instanceof MailRefusedError)) unanswered = [...unanswered, text]
          // oxlint-disable-next-line no-await-in-loop -- as above
          if (!(await settle(failure))) return false
        }
      } catch (failure) {
        keep()
        const isGone = failure instanceof MailRefusedError && failure.status === 404
        const error = isGone ? '' : safeErrorMessage(failure, say('mail.draftSaveError'))
        show({ saveState: 'error', isGone, error })
        if (!(failure instanceof MailRefusedError)) schedule(RETRY_DELAY)
        return false
      }
    }
  }
  /** True once the cloud holds exactly what shows. */
  function flush(): Promise<boolean> {
    clearTimeout(timer)
    running ??= saveAll().finally(() => {
      running = null
    })
    return running
  }
  function schedule(delay: number) {
    clearTimeout(timer)
    if (isOver) return
    timer = setTimeout(() => void flush(), delay)
  }
  const touched = () => {
    if (isOver) return
    // Said once: who types on has the screen for the letters.
    if (state.get().saveState === 'saved' || state.get().saveState === 'error') show({ saveState: 'unsaved' })
    schedule(SAVE_DELAY)
  }

  const end = () => {
    isOver = true
    clearTimeout(timer)
    keepDraft(id, null)
    keepTypedPeople(id, NOBODY_TYPED)
  }

  async function ask(key: string, scheduledFor: string | null): Promise<MailOutboxItem> {
    for (let left = SEND_TRIES - 1; ; left--) {
      try {
        // oxlint-disable-next-line no-await-in-loop -- the same send, until somebody answers
        return await sendMailDraft(...at, key, scheduledFor)
      } catch (failure) {
        if (failure instanceof MailRefusedError) lostSend = null
        if (failure instanceof MailRefusedError || left === 0) throw failure
        // oxlint-disable-next-line no-await-in-loop -- as above
        await pause(500)
      }
    }
  }
  /** An earlier send may have arrived, though nobody heard of it. Gives it back unless it could be called off. */
  async function callOffLostSend(): Promise<MailOutboxItem | null> {
    if (!lostSend) return null
    const item = await ask(lostSend.key, null)
    lostSend = null
    if (item.status !== 'queued' && item.status !== 'undoable') return item
    await cancelMailOutboxItem(orgSlug, wsSlug, item.id)
    show({ isLocked: false })
    return null
  }

  const session = {
    id,
    /** The mailbox that it goes out from. */
    accountId: draft.accountId,
    state,
    /** The words of the body, without its formats. */
    bodyText: () => body().text,
    setFields(changes: Partial<DraftFields>) {
      show({ fields: { ...state.get().fields, ...changes } })
      touched()
    },
    setTyped(name: keyof TypedPeople, text: string) {
      const typed = { ...state.get().typed, [name]: text }
      show({ typed })
      keepTypedPeople(id, typed)
    },
    setBody(next: () => Body) {
      body = next
      touched()
    },
    /** Puts another body in place of the one that shows. One that has only words becomes a document. */
    replaceBody(next: Pick<DraftContent, 'bodyJson' | 'bodyText'>, subject?: string) {
      const now = snapshot()
      put({ ...now, bodyJson: shownBodyOf(next), bodyText: next.bodyText, subject: subject || now.subject })
      touched()
    },
    setAttachments(change: (files: MailDraftAttachment[]) => MailDraftAttachment[], syncStatus?: MailDraftSyncStatus) {
      show({ attachments: change(state.get().attachments), ...(syncStatus && { syncStatus }) })
    },
    /** Until its files are there, a draft is neither empty nor done with, whoever has left it. */
    async attach(work: () => Promise<void>) {
      show({ attaching: state.get().attaching + 1 })
      try {
        await work()
      } finally {
        show({ attaching: state.get().attaching - 1 })
      }
    },
    flush,

    /** The mailbox has another version: one of the two stays. */
    async settleWithMailbox(decision: 'keepLocal' | 'useRemote') {
      if (decision === 'keepLocal' && !(await flush())) return
      const answer = await resolveMailDraftConflict(...at, decision)
      adopt(answer)
      saved = print(contentOf(answer))
      if (decision === 'useRemote') {
        put(contentOf(answer))
        show({ attachments: answer.attachments, saveState: 'saved' })
      }
      await flush()
    },
    /** Somebody else saved another text: one of the two stays. */
    async settleWithOthers(keepsMine: boolean) {
      const { theirs } = state.get()
      if (!theirs) return
      adopt(theirs)
      saved = print(contentOf(theirs))
      // Files are on the draft itself, whichever text stays.
      show({ attachments: theirs.attachments })
      if (!keepsMine) put(contentOf(theirs))
      await flush()
    },

    /** Sends what shows, once. Rejects when nobody knows of it; null when it couldn't be saved. */
    async send(scheduledFor: string | null): Promise<MailOutboxItem | null> {
      if (state.get().isSending) return null
      show({ isSending: true, error: '' })
      try {
        // Without a document the mail counts as empty, whatever its words are.
        const { json, text: words } = body()
        const document = shownBodyOf({ bodyJson: json, bodyText: words })
        if (document !== json) body = () => ({ json: document, text: words })
        const text = print(snapshot())
        if (lostSend?.text !== text && !(await flush())) {
          const earlier = await callOffLostSend()
          if (earlier) {
            end()
            return earlier
          }
          if (!(await flush())) return null
        }
        lostSend = { key: lostSend?.key ?? crypto.randomUUID(), text }
        const item = await ask(lostSend.key, scheduledFor)
        lostSend = null
        end()
        return item
      } finally {
        show({ isSending: false })
      }
    },

    /** Saves before it is left; one that nobody wrote in goes. False when it has to stay. */
    async close(): Promise<boolean> {
      const now = state.get()
      if (isOver) return true
      if (now.isSending) return false
      if (now.isLocked) {
        keep()
        return true
      }
      const hasFiles = now.attachments.length + now.attaching > 0
      if (wasBlank && !hasFiles && !isTyped(now.typed) && isBlank(snapshot(), draft)) {
        await running
        end()
        await discardMailDraft(...at).catch(warnOnFailure('removing an empty draft'))
        tell.gone(id)
        return true
      }
      return flush()
    },
    /** It is deleted: nothing of it is saved any more. */
    end,
    /** Hands the text over to another draft, which goes on with it once it is opened. */
    moveTo(other: MailDraft) {
      keepDraft(other.id, { content: snapshot(), revision: other.revision, unanswered: [] })
      keepTypedPeople(other.id, state.get().typed)
      end()
    },
    /** Its screen goes, and nobody asked it: it saves behind that. */
    abandon() {
      if (isOver) return
      keep()
      void flush()
    },
    hasUnsaved: () => !isOver && (running !== null || state.get().attaching > 0 || print(snapshot()) !== saved),
    /** Its screen is back, and shows what was written last. */
    reopen: () => put(snapshot()),
    keep,
  }

  const kept = readKeptDraft(id)
  if (kept) goOn(kept)
  /** What was typed and not saved, before a reload or without a network. */
  function goOn(last: KeptDraft) {
    if (print(last.content) === saved) return keepDraft(id, null)
    const isOurs = last.revision === revision || last.unanswered.includes(saved)
    put(last.content)
    if (isOurs) touched()
    else show({ theirs: draft, saveState: 'unsaved' })
  }
  return session
}

export type DraftSession = ReturnType<typeof createDraftSession>

/** Whether there is nothing that anybody would miss. An answer has its people and its subject by itself. */
function isBlank({ to, cc, bcc, subject, bodyText }: DraftContent, { actionMode, attachments }: MailDraft) {
  if (bodyText.trim() || attachments.length) return false
  if (actionMode === 'reply' || actionMode === 'replyAll') return true
  return !to.length && !cc.length && !bcc.length && (Boolean(actionMode) || !subject.trim())
}
