import { discardMailDraft, getMailDraft, resolveMailDraftConflict, saveMailDraft } from '../../../api/mail-drafts.ts'
import type { MailDraft, MailDraftAttachment, MailDraftSyncStatus } from '../../../api/mail-records.ts'
import { getMailThread } from '../../../api/mail.ts'
import { meaningOf, safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text as say } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { createWorkingCopy, type CopyState } from '../../../core/working-copy.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import type { MailPlace } from '../place.ts'
import { sendDraft } from '../sends/follow.ts'
import type { Send } from '../sends/sends.ts'
import { shownBodyOf } from './body.ts'
import {
  isTyped,
  keepTypedPeople,
  keptDraft,
  NOBODY_TYPED,
  readTypedPeople,
  type DraftContent,
  type TypedPeople,
} from './kept-draft.ts'

const SAVE_DELAY = 700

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
  /** Somebody deleted it meanwhile: nothing holds the text any more but this window. Nobody knows of a new mail whether it was sent. */
  isGone: false | 'deleted' | 'deletedOrSent'
  /** There are words here that the cloud doesn't have. */
  hasOwnWords: boolean
  /** Somebody else has sent it, without the last words that were typed here. */
  isSentWithout: boolean
  /** Two texts, of which the person says which one stays: theirs, and what somebody else has saved meanwhile. */
  contest: { mine: DraftContent; theirs: DraftContent } | null
  /** It is planned to be sent, or on its way, or away: it can't be changed. */
  isLocked: boolean
  isSent: boolean
  isSending: boolean
  /** A body that was put in from outside, for the editor; each has a number of its own. */
  shown: { version: number; json: string }
}

const SAVE_STATES: Record<CopyState, DraftState['saveState']> = {
  same: 'saved',
  typed: 'unsaved',
  sending: 'saving',
  failed: 'error',
  contested: 'unsaved',
  locked: 'unsaved',
  gone: 'error',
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
const print = ({ to, cc, bcc, subject, bodyJson, bodyText, includeSignature }: DraftContent) =>
  JSON.stringify([to, cc, bcc, subject, shownBodyOf({ bodyJson, bodyText }), bodyText, includeSignature])
const hasSameFiles = (some: MailDraftAttachment[], others: MailDraftAttachment[]) =>
  some.length === others.length && some.every(({ id }) => others.some((other) => other.id === id))
/** Refused, since somebody else has sent or deleted the draft. */
const isOthers = (failure: unknown) => ['overtaken', 'gone'].includes(meaningOf(failure))
/** Two readings of one draft that say the same. */
export const isSameDraft = (one: MailDraft, other: MailDraft) =>
  print(contentOf(one)) === print(contentOf(other)) && hasSameFiles(one.attachments, other.attachments)
const bodyOf = ({ bodyJson, bodyText }: DraftContent): Body => ({ json: bodyJson, text: bodyText })

type Place = Pick<MailPlace, 'orgSlug' | 'wsSlug' | 'projectId'>
interface Told {
  saved(draft: MailDraft): void
  gone(draftId: string): void
  /** Its writer has gone elsewhere, and the cloud lacks these words. */
  left({ subject, bodyText }: DraftContent, state: DraftState): void
}

/**
 * The mail that somebody writes: its words are a working copy of the draft in the cloud. It lives outside the screen: who
 * leaves while a save is on its way loses nothing, and finds the same text on coming back.
 */
export function createDraftSession({ orgSlug, wsSlug, projectId }: Place, draft: MailDraft, tell: Told) {
  const { id } = draft
  const at = [orgSlug, wsSlug, id] as const
  const wasBlank = isBlank(contentOf(draft), draft)
  /** The draft as the cloud told of it last. */
  let newest = draft
  /** Somebody has sent it, here or elsewhere: there is nothing to save in any more. */
  let isOnItsWay = false
  let gone: Exclude<DraftState['isGone'], false> = 'deletedOrSent'
  let isOver = false

  const storedOf = (answer: MailDraft) => {
    newest = answer
    return { text: contentOf(answer), revision: answer.revision }
  }
  /** An answer that is gone has gone out if its mailbox has written there since. */
  async function findOut(failure: unknown): Promise<never> {
    const { threadId, actionMode, updatedAt } = newest
    if (meaningOf(failure) === 'gone' && threadId && actionMode !== 'forward') {
      const thread = await getMailThread(orgSlug, wsSlug, threadId).catch(warnOnFailure('looking for a sent answer'))
      const isSent = thread?.messages.some(
        ({ sender, sentAt }) =>
          sender.email?.toLowerCase() === thread.account.email.toLowerCase() &&
          Date.parse(sentAt ?? '') >= Date.parse(updatedAt),
      )
      isOnItsWay ||= isSent === true
      if (isSent === false) gone = 'deleted'
    }
    throw failure
  }
  const copy = createWorkingCopy(storedOf(draft), {
    print,
    meaningOf,
    pause: SAVE_DELAY,
    keep: keptDraft(id),
    read: async () => storedOf(await getMailDraft(...at).catch(findOut)),
    async write(content, { revision }) {
      const answer = await saveMailDraft(...at, { revision, ...content }).catch(findOut)
      newest = answer
      tell.saved({ ...answer, ...content })
      return answer
    },
    tellLeft(_, content) {
      if (copy.hasOwn()) tell.left(content, state.get())
    },
  })

  const first = copy.standing.get().shown
  let body = () => bodyOf(first.text)
  const state = createStore<DraftState>({
    fields: first.text,
    typed: readTypedPeople(id),
    attachments: draft.attachments,
    attaching: 0,
    isSending: false,
    shown: { version: first.version, json: shownBodyOf(first.text) },
    ...standingNow(),
  })
  const show = (changes: Partial<DraftState>) => state.set((now) => ({ ...now, ...changes }))

  function standingNow() {
    const { state: how, mine, theirs, failure } = copy.standing.get()
    if (how !== 'sending' && how !== 'gone') isOnItsWay = how === 'locked'
    return {
      saveState: SAVE_STATES[how],
      syncStatus: newest.syncStatus ?? 'local',
      error: how === 'failed' ? safeErrorMessage(failure, say('mail.draftSaveError')) : '',
      isGone: how === 'gone' && !isOnItsWay && gone,
      hasOwnWords: copy.hasOwn(),
      isLocked: isOnItsWay,
      isSent: isOnItsWay && how === 'gone',
      isSentWithout: isOnItsWay && copy.hasOwn(),
      contest: mine && theirs && { mine, theirs: theirs.text },
    }
  }
  copy.standing.subscribe(() => {
    const { text, version } = copy.standing.get().shown
    const isOther = version !== state.get().shown.version
    if (isOther) body = () => bodyOf(text)
    show({ ...standingNow(), ...(isOther && { fields: text, shown: { version, json: shownBodyOf(text) } }) })
  })

  const snapshot = (): DraftContent => {
    const { to, cc, bcc, subject } = state.get().fields
    const { json, text } = body()
    return { to, cc, bcc, subject, bodyJson: json, bodyText: text, includeSignature: draft.includeSignature }
  }
  const touched = () => copy.edit(snapshot)
  const end = () => {
    isOver = true
    copy.end()
    keepTypedPeople(id, NOBODY_TYPED)
  }

  /** Files are put on one after the other. */
  let lastFile: Promise<unknown> = Promise.resolve()

  /** For whoever acts on the whole draft. False when somebody has to decide about its words first. */
  async function isAsShown() {
    const isConfirmed = await sendAgainIfLost(async () => {
      if (await copy.confirm()) return true
      const { state: how, failure } = copy.standing.get()
      // The cloud has the words, and has only not answered. Without a failure the draft is over meanwhile.
      if (how === 'same' && failure) throw failure
      return false
    })
    if (!isConfirmed) return false
    const { attachments } = newest
    if (hasSameFiles(attachments, state.get().attachments)) return true
    show({ attachments })
    throw new UserFacingError(say('mail.filesChanged'))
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
      copy.replace({ ...now, bodyJson: shownBodyOf(next), bodyText: next.bodyText, subject: subject || now.subject })
    },
    setAttachments(change: (files: MailDraftAttachment[]) => MailDraftAttachment[], syncStatus?: MailDraftSyncStatus) {
      const files = { attachments: change(state.get().attachments), ...(syncStatus && { syncStatus }) }
      show(files)
      newest = { ...newest, ...files }
      // Whoever deletes it from the list is asked about what others have changed alone.
      if (!isOver) tell.saved(newest)
    },
    /** Until its files are there, a draft is neither empty nor done with, whoever has left it. */
    async attach(work: () => Promise<void>) {
      show({ attaching: state.get().attaching + 1 })
      const done = lastFile.then(work)
      lastFile = done.catch(() => {})
      try {
        await done
      } catch (failure) {
        session.heedRefusal(failure)
        throw failure
      } finally {
        show({ attaching: state.get().attaching - 1 })
      }
    },
    /** Where a draft can be written on no more, it says so. */
    heedRefusal(failure: unknown) {
      if (isOthers(failure)) void copy.confirm()
    },
    /** For whoever only looks at it: somebody else may have sent or deleted it. */
    look: () => getMailDraft(...at).catch(session.heedRefusal),

    /** The mailbox has another version, which this one replaces. */
    async keepOverMailbox() {
      if (!(await copy.save())) return
      const answer = await resolveMailDraftConflict(...at, 'keepLocal')
      // Whoever writes on meanwhile goes on.
      copy.hear(storedOf(answer))
      show({ ...standingNow(), attachments: answer.attachments })
    },
    /**
     * Fetches the mailbox's version, which the cloud only tells by taking it over. The text from here waits beside it:
     * whoever opens the draft anew is asked which one stays.
     */
    async fetchFromMailbox() {
      if (!(await copy.save())) return
      const text = snapshot()
      const { typed } = state.get()
      end()
      keptDraft(id).write({ text, base: { text, revision: newest.revision }, sent: [] })
      keepTypedPeople(id, typed)
      await resolveMailDraftConflict(...at, 'useRemote')
    },
    /** Somebody else saved another text: one of the two stays. */
    async settleWithOthers(keepsMine: boolean) {
      // Files are on the draft itself, whichever text stays.
      show({ attachments: newest.attachments })
      await copy.settle(keepsMine)
    },

    /** Sends what shows, once. Rejects when it is refused; false when somebody has to decide about its words first. */
    async send(scheduledFor: string | null, answers: Send['answers']): Promise<boolean> {
      if (state.get().isSending) return false
      show({ isSending: true, error: '' })
      try {
        // Without a document the mail counts as empty, whatever its words are.
        const { json, text: words } = body()
        const document = shownBodyOf({ bodyJson: json, bodyText: words })
        if (document !== json) session.setBody(() => ({ json: document, text: words }))
        // Somebody else may have changed the draft since it was last saved from here.
        if (!(await isAsShown())) return false
        const { revision } = newest
        const { subject } = state.get().fields
        try {
          await sendDraft({ orgSlug, wsSlug, projectId, draftId: id, revision, subject, answers, scheduledFor })
        } catch (failure) {
          // Somebody else was quicker.
          if (isOthers(failure) && !(await copy.confirm())) return false
          throw failure
        }
        end()
        return true
      } finally {
        show({ isSending: false })
      }
    },

    /** False when somebody else has changed what is about to be thrown away: both texts show. */
    mayBeDiscarded: async () => (await isAsShown()) || state.get().contest === null,

    /** Saves before it is left; one that nobody wrote in goes. False when it has to stay. */
    async close(): Promise<boolean> {
      const now = state.get()
      if (isOver) return true
      if (now.isSending) return false
      // Whoever was asked about these words already may leave: they are kept, and `left` speaks of them.
      if (now.contest || now.isGone || now.isLocked) return true
      const hasFiles = now.attachments.length + now.attaching > 0
      if (wasBlank && !hasFiles && !isTyped(now.typed) && isBlank(snapshot(), draft)) {
        end()
        await copy.save()
        const there = await getMailDraft(...at).catch(() => null)
        // Somebody else has written in it since.
        if (there && !isBlank(contentOf(there), there)) tell.saved(there)
        else {
          if (there) await discardMailDraft(...at).catch(warnOnFailure('removing an empty draft'))
          tell.gone(id)
        }
        return true
      }
      return copy.save()
    },
    /** It is deleted: nothing of it is saved any more. */
    end,
    /** Hands the text over to another draft, which goes on with it once it is opened. */
    moveTo(other: MailDraft) {
      // Its writer has signed out meanwhile.
      if (isOver) return
      const text = snapshot()
      end()
      // What somebody else has begun there is no beginning of this text: one of the two stays.
      const base = contentOf(isBlank(contentOf(other), other) ? other : newest)
      keptDraft(other.id).write({ text, base: { text: base, revision: other.revision }, sent: [] })
      keepTypedPeople(other.id, state.get().typed)
    },
    /** For as long as its screen is there. */
    open: () => copy.open(),
    hasUnsaved: () => !isOver && (state.get().attaching > 0 || copy.isUnsaved()),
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
