/*
 * Reads the comments of the open card and lets a person write, delete and react to them. The list
 * lives in the query cache under the card's key, where the window's events and the answers to the
 * person's own requests both change it. New comments go through an outbox, which takes the typed
 * text back when needed; deletions and reactions run through `attempt`, which puts an error into
 * the failure line.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import {
  addCommentReaction,
  deleteCardComment,
  fillComment,
  listCardComments,
  removeCommentReaction,
  type CardComment,
} from '../../../api/card-comments.ts'
import { tellPage } from '../../../api/page-events.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { changeOnce, newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import { isThere } from '../../../ui/forms/made-once.ts'
import { useOutbox } from '../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useCardDetail } from './card-context.ts'
import { upsertComment } from '../logic/comments.ts'
import { cardKeys } from './card-keys.ts'
import sendComment, { isComment, type NewComment } from './send-comment.ts'
import { uploadOnce } from './upload.ts'

/** What the field alone can send again. */
const isPlain = ({ replyToId, attachmentIds }: NewComment) => !replyToId && !attachmentIds?.length

/**
 * One shared array, so that `comments` stays the same value from render to render while nothing is
 * loaded.
 */
const NONE: readonly CardComment[] = []

/** The talk on the open card. Nothing that was typed is lost. */
export function useCardComments() {
  const { user } = useAuth()
  const { card, project } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const at = [orgSlug, wsSlug, projectId, card.id] as const
  const queryKey = cardKeys(project, card.id).comments
  const { data, isLoading, error } = useQuery({
    queryKey,
    queryFn: (): Promise<readonly CardComment[]> => listCardComments(...at),
  })
  const list = useLiveList<readonly CardComment[]>(queryKey)
  const read = newestIn(list, () => listCardComments(...at))
  const [draft, setDraft, draftTaken] = useSessionDraft(`card-comment:${card.id}`)
  const { message: failure, show: tell } = useErrorLine()
  // A comment of one's own can come twice, as the answer to sending it and as a
  // `ws:comment:created` event, hence no plain append.
  const take = (comment: CardComment) => list.change((all) => upsertComment(all, fillComment(comment)).comments)
  // Changes only a comment that is still in the list: one that was deleted in the meantime does
  // not come back.
  const replace = (comment: CardComment) =>
    list.change((all) => all.map((known) => (known.id === comment.id ? fillComment(comment) : known)))
  const drop = (commentId: string) => list.change((all) => all.filter(({ id }) => id !== commentId))
  /** For the number on the card's tile. */
  const tellBoard = (commentId: string, by: 1 | -1) =>
    tellPage('quillon-own-comment', { projectId, taskId: card.id, commentId, by })

  // The listeners are added once, but effect events see the newest render, so `card.id` is that of
  // the card now open. The events arrive for other cards too.
  const hearNew = useEffectEvent(({ detail }: WindowEventMap['ws:comment:created']) => {
    if (detail.taskId === card.id) take(detail.comment)
  })
  const hearDeleted = useEffectEvent(({ detail }: WindowEventMap['ws:comment:deleted']) => {
    if (detail.taskId === card.id) drop(detail.commentId)
  })
  // The event says which reactions its sender has given, not which this person has.
  const hearReaction = useEffectEvent(({ detail }: WindowEventMap['ws:comment:reaction.updated']) => {
    if (detail.taskId === card.id) list.refresh()
  })
  useEffect(() => {
    // `addEventListener` reads the `signal` of the controller passed as its options, so one abort
    // removes all the listeners.
    const listening = new AbortController()
    addEventListener('ws:comment:created', (event) => hearNew(event), listening)
    addEventListener('ws:comment:deleted', (event) => hearDeleted(event), listening)
    addEventListener('ws:comment:reaction.updated', (event) => hearReaction(event), listening)
    return () => listening.abort()
  }, [])

  // Clears the last failure first, then resolves to whether the work succeeded. It does not
  // reject, so callers have to look at the result.
  const attempt = async (work: () => Promise<void>, fallback: TextKey) => {
    tell(null)
    try {
      await work()
      return true
    } catch (caught) {
      tell(safeErrorMessage(caught, text(fallback)))
      return false
    }
  }
  const unsent = useOutbox<NewComment, typeof at>(
    `card-comment:${card.id}`,
    at,
    async (entry) => {
      const comment = await sendComment(entry, data)
      take(comment)
      // Only a comment sent from here is reported to the tile. `hearNew` changes the list alone,
      // or the person's own comment would be reported twice.
      tellBoard(comment.id, 1)
    },
    'api.comments.createError',
    { isEmpty: draft === '', canHold: isPlain, write: ({ content }) => setDraft(content) },
  )
  // Entries of the outbox that are already found among the loaded comments are left out of
  // `unsent`, so that a comment does not stand in both lists.
  return {
    comments: data ?? NONE,
    isLoading,
    /** Why the talk can't be read. */
    error: error && safeErrorMessage(error, text('api.comments.fetchError')),
    /** Why the last thing that a person did here failed. */
    failure,
    retry: list.reload,
    /** What is typed and not sent yet: it outlives a reload. */
    draft,
    setDraft(typed: string) {
      unsent.noteTyped(typed)
      setDraft(typed)
    },
    /** Empties whichever field still shows just what was sent. */
    draftTaken,
    unsent: {
      ...unsent,
      entries: unsent.entries.filter((entry) => !isThere(entry, data ?? NONE, isComment(entry.input))),
    },
    /** Empties the field at once, and sends one after the other. */
    add(said: Omit<NewComment, 'authorId'>) {
      tell(null)
      // `authorId` is undefined when no user is known.
      unsent.add({ ...said, authorId: user?.id })
    },
    remove: (commentId: string) =>
      attempt(async () => {
        // The list and the tile's number change only after this has resolved. If it throws, the
        // comment stays where it is and the failure is shown.
        await removeOnce(commentId, () => deleteCardComment(...at, commentId), read)
        drop(commentId)
        tellBoard(commentId, -1)
      }, 'api.comments.deleteError'),
    /** Gives a reaction, or takes one's own back. */
    react: (comment: CardComment, emoji: string) =>
      attempt(async () => {
        const isGiven = ({ reactions }: Pick<CardComment, 'reactions'>) =>
          reactions.some((reaction) => reaction.emoji === emoji && reaction.reactedByMe)
        // Fixed before anything is sent, since it decides both what to send and what counts as
        // done.
        const isMine = isGiven(comment)
        const send = isMine ? removeCommentReaction : addCommentReaction
        await changeOnce(async () => replace(await send(...at, comment.id, emoji)), {
          read,
          // Done means the opposite of before: if the person had not given the emoji, `isMine` is
          // false, and the newest list must now show it as given. A comment that is gone from the
          // list does not count as done.
          isDone: (all) => all.some((one) => one.id === comment.id && isGiven(one) !== isMine),
        })
      }, 'api.comments.reactionError'),
    /** For a comment that is being written. Rejects. */
    attach: (file: File) => uploadOnce(at, file),
  }
}
