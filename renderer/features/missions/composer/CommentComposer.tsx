/*
 * Collects one comment, with its text, pictures and mentions, and hands it to `talk.add`. The
 * draft lives in `talk` and comes from outside, while the pictures and the chosen mention ids are
 * state of this component. Keys and text come in through `CommentMentionTextarea`, and keys it has
 * no use for go on to the suggestion. Sending without pictures is done at once; with pictures the
 * upload comes first, and the comment is handed over only when every picture has an id. Both ways
 * end in `hand`, which resets the field, the mentions and the reply.
 */
import { ArrowUp, Image, Smile } from 'lucide-react'
import { useEffect, useRef, useState, type ClipboardEvent } from 'react'
import { useAiFieldSuggestion } from '../../../contexts/ai-field-suggestion.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { FileInput } from '../../../ui/FileInput.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { EmojiMenu } from '../../../ui/menu/EmojiMenu.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { UnsentEntries } from '../../../ui/forms/UnsentEntries.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { useCardDetail } from '../../cards/public.ts'
import type { ComposerProps } from '../feed/composer-props.ts'
import { COMMENT_REACTION_EMOJI } from '../logic/reactions.ts'
import { AutocompleteSuggestionChip } from './AutocompleteSuggestionChip.tsx'
import { CommentMentionTextarea } from './CommentMentionTextarea.tsx'
import { GuidanceNote, ImageNotes, ReplyNote } from './ComposerNotes.tsx'
import { resolveMentionedUserIds } from './mentions.ts'
import { usePendingImages } from './pending-images.ts'

/** Offers how a comment could go on, while somebody writes it. */
function useSuggestion(draft: string) {
  const { card, project } = useCardDetail()
  const { projectId, scopeId } = project
  const [isWriting, setWriting] = useState(false)
  // The hook's own `onBlur` is taken out here so that the one below can call it and also end the
  // writing state. Suggestions are therefore enabled only from focus to blur. An empty title or
  // scope is left out entirely.
  const { onBlur, ...suggestion } = useAiFieldSuggestion(draft, {
    projectId,
    fieldName: 'comment',
    cardId: card.id,
    enabled: isWriting,
    ...(card.title && { siblingFields: { cardTitle: card.title } }),
    ...(scopeId && { scopeId }),
  })
  return {
    ...suggestion,
    onFocus: () => setWriting(true),
    onBlur() {
      onBlur()
      setWriting(false)
    },
  }
}

/** Where people write on a card. While its agent works, what they write guides it. */
export function CommentComposer({ talk, liveRun, replyTo, onReplyEnd }: ComposerProps) {
  const t = useText()
  const { user } = useAuth()
  const { project, can } = useCardDetail()
  // Others write a plain comment.
  const run = usePermissions().can('ai.use') ? liveRun : null
  const { draft, setDraft } = talk
  const { images, ...pending } = usePendingImages()
  const picker = useRef<HTMLInputElement>(null)
  const bar = useRef<HTMLDivElement>(null)
  useToastsAbove(bar, true)
  // Whoever answers or has picked an emoji types on: a space would press that button again.
  const enterField = () => bar.current?.querySelector('textarea')?.focus()
  // The effect depends on the id, not on the comment object, so a new object for the same comment
  // doesn't pull the focus back into the field.
  const answered = replyTo?.id
  useEffect(() => {
    if (answered) enterField()
  }, [answered])
  // Ids picked from the list. They put those people first when the text is resolved; a name that
  // was merely typed counts too.
  const [mentionIds, setMentionIds] = useState<readonly string[]>([])
  const [isUploading, setUploading] = useState(false)
  const failure = useErrorLine(t('comments.send'))
  const suggestion = useSuggestion(draft)
  // `send` keeps the `draft` of the render it was started from. After its await, only this ref
  // tells what the field holds by then.
  const newest = useRef(draft)
  useEffect(() => void (newest.current = draft), [draft])

  const hasText = draft.trim() !== ''
  // Pictures alone make a comment, but not guidance: with a live run there must be text. A running
  // upload blocks both.
  const canSend = (hasText || (!run && images.length > 0)) && !isUploading

  // False when attaching isn't allowed or no file was a picture. `onPaste` relies on this to tell
  // a pasted picture from pasted text.
  const add = (files: Iterable<File>) => {
    const isAdded = can.attach && pending.add(files)
    if (isAdded) failure.show(null)
    return isAdded
  }
  const send = async () => {
    // Enter gets here without the button, so its `disabled` state alone would not stop an empty
    // comment or a second upload.
    if (!canSend) return
    // Fixed before the upload starts: text typed or a reply chosen during it doesn't change what
    // is sent. `replyToId` and `guides` are absent, not undefined, where there is nothing to refer
    // to.
    const said = {
      content: draft.trim(),
      mentionedUserIds: resolveMentionedUserIds(draft, project.members, mentionIds),
      ...(replyTo && { replyToId: replyTo.id }),
      ...(run && { guides: run.id }),
    }
    // `next` is what the field shows afterwards, which is nothing unless somebody typed on during
    // an upload.
    const hand = (comment: Parameters<typeof talk.add>[0], next = '') => {
      talk.add(comment)
      // Whoever left meanwhile may have come back, and type on in another field.
      if (failure.isHere()) setDraft(next)
      else talk.draftTaken(draft)
      // Names in text that stays are not lost by this, as they are resolved from the draft again
      // when it is sent.
      setMentionIds([])
      onReplyEnd()
    }
    failure.show(null)
    if (!images.length) return hand(said)
    // Until then the words stand in the field: an upload may take long, and a reload would end it.
    setUploading(true)
    // If one upload fails, `hand` is never reached, so text, reply and pictures stay for another
    // try. Pictures that did arrive keep their `attachmentId` and are not sent twice.
    try {
      const attachmentIds = await pending.upload(talk.attach)
      // What was typed since is the next one.
      const now = newest.current
      // With "Look" sent and "Look at this" in the field by now, "at this" remains. If the
      // beginning was changed meanwhile, the two can't be told apart and the whole text stays.
      hand({ ...said, attachmentIds }, now.startsWith(draft) ? now.slice(draft.length).trimStart() : now)
      // Needs the `attachmentId` that `upload` has set: a picture added during the upload has none
      // and remains.
      pending.dropSent()
    } catch (caught) {
      failure.show(safeErrorMessage(caught, t('api.attachments.uploadError')))
    }
    setUploading(false)
  }
  const problem = failure.message ?? talk.failure ?? talk.unsent.error
  const onPaste = (event: ClipboardEvent) => {
    // Only a taken picture stops the browser's own paste; text goes into the field as usual.
    if (add(event.clipboardData.files)) event.preventDefault()
  }
  return (
    <div
      ref={bar}
      className="grid shrink-0 gap-2 border-t border-line px-5 py-3"
      // The panel around it moves with presses of its own.
      onPointerDown={(event) => event.stopPropagation()}
    >
      <UnsentEntries
        entries={talk.unsent.entries}
        nameOf={({ content }) => content || t('comments.imageAttachment')}
        onRetry={talk.unsent.retry}
        onDrop={talk.unsent.drop}
      />
      {run && <GuidanceNote run={run} />}
      {replyTo && <ReplyNote comment={replyTo} onEnd={onReplyEnd} />}
      {images.length > 0 && <ImageNotes images={images} isBusy={isUploading} onRemove={pending.remove} />}
      <div className="flex items-end gap-2.5">
        <div
          data-voice-dictation-host="true"
          className="flex min-w-0 flex-1 items-end gap-1 rounded-lg border border-line-strong bg-floor p-1.5 transition focus-within:border-accent"
        >
          {can.attach && (
            <>
              <FileInput ref={picker} multiple accept="image/*" onFiles={add} />
              <IconButton
                icon={<Image />}
                label={t('comments.addImage')}
                disabled={isUploading}
                onClick={() => picker.current?.click()}
              />
            </>
          )}
          <CommentMentionTextarea
            value={draft}
            onChange={setDraft}
            onSubmit={() => void send()}
            members={project.members}
            placeholder={
              run
                ? t('card.activityFeed.guidancePlaceholder', { agent: run.agentName })
                : t('comments.writePlaceholder')
            }
            selectedMentionIds={mentionIds}
            onSelectedMentionIdsChange={setMentionIds}
            onPaste={onPaste}
            onFocus={suggestion.onFocus}
            onBlur={suggestion.onBlur}
            onKey={(event) => {
              // Shift+Tab keeps moving the focus back, and without a suggestion Tab and Escape
              // keep their usual effect.
              if (!suggestion.suggestion || event.shiftKey) return
              if (event.key === 'Escape') suggestion.dismiss()
              else if (event.key === 'Tab') setDraft(suggestion.accept())
              else return
              // Otherwise Tab would take the suggestion and also leave the field.
              event.preventDefault()
            }}
          />
          <span data-voice-dictation-dock="true" className="empty:hidden" />
          <EmojiMenu
            icon={<Smile />}
            label={t('comments.addEmoji')}
            emojis={COMMENT_REACTION_EMOJI}
            nameOf={(emoji) => t('comments.insertEmoji', { emoji })}
            onPick={(emoji) => {
              // "Nice" gets a space before the emoji, while "Nice " and an empty draft don't.
              setDraft(draft + (draft && !/\s$/.test(draft) ? ' ' : '') + emoji)
              enterField()
            }}
          />
          <Tooltip text={t('comments.send')}>
            <button
              type="button"
              aria-label={t('comments.send')}
              disabled={!canSend}
              aria-busy={isUploading}
              onClick={() => void send()}
              className="btn-app grid size-8 shrink-0 place-items-center rounded-md text-white transition disabled:opacity-40"
            >
              {isUploading ? <Spinner /> : <ArrowUp size={16} aria-hidden />}
            </button>
          </Tooltip>
        </div>
        {/* Below those of this person's comments. */}
        {user?.name && <UserAvatar name={user.name} seed={user.id} size="lg" className="mb-2 max-sm:hidden" />}
      </div>
      <AutocompleteSuggestionChip suggestion={suggestion.suggestion} onAccept={() => setDraft(suggestion.accept())} />
      {problem && (
        <p role="alert" className="text-xs text-error">
          {problem}
        </p>
      )}
    </div>
  )
}
