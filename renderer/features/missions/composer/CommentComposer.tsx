import { ArrowUp, Image, Smile } from 'lucide-react'
import { useRef, useState, type ClipboardEvent } from 'react'
import { useAiFieldSuggestion } from '../../../contexts/ai-field-suggestion.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { useCardDetail } from '../../cards/public.ts'
import type { ComposerProps } from '../feed/composer-props.ts'
import { COMMENT_REACTION_EMOJI } from '../feed/reactions.ts'
import { AutocompleteSuggestionChip } from './AutocompleteSuggestionChip.tsx'
import { CommentMentionTextarea } from './CommentMentionTextarea.tsx'
import { GuidanceNote, ImageNotes, ReplyNote } from './ComposerNotes.tsx'
import { resolveMentionedUserIds } from './mentions.ts'
import { usePendingImages } from './pending-images.ts'

function EmojiButton({ onPick }: { onPick(emoji: string): void }) {
  const t = useText()
  const anchor = useRef<HTMLSpanElement>(null)
  const [isOpen, setOpen] = useState(false)
  return (
    <span ref={anchor}>
      <IconButton
        icon={<Smile />}
        label={t('comments.addEmoji')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu
          label={t('comments.addEmoji')}
          anchorRef={anchor}
          onClose={() => setOpen(false)}
          className="grid grid-cols-6 gap-0.5"
        >
          {COMMENT_REACTION_EMOJI.map((emoji) => (
            <button
              key={emoji}
              type="button"
              role="menuitem"
              aria-label={t('comments.insertEmoji', { emoji })}
              className="grid size-7 place-items-center rounded-md transition hover:bg-hover active:bg-press"
              onClick={() => {
                setOpen(false)
                onPick(emoji)
              }}
            >
              {emoji}
            </button>
          ))}
        </AnchoredMenu>
      )}
    </span>
  )
}

/** Offers how a comment could go on, while somebody writes it. */
function useSuggestion(draft: string) {
  const { card, project } = useCardDetail()
  const { projectId, scopeId } = project
  const [isWriting, setWriting] = useState(false)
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
  const { project, can } = useCardDetail()
  // Others write a plain comment.
  const run = usePermissions().can('ai.use') ? liveRun : null
  const { draft, setDraft } = talk
  const { images, ...pending } = usePendingImages()
  const picker = useRef<HTMLInputElement>(null)
  const bar = useRef<HTMLDivElement>(null)
  useToastsAbove(bar, true)
  const [mentionIds, setMentionIds] = useState<readonly string[]>([])
  const [isUploading, setUploading] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const isSending = useRef(false)
  const suggestion = useSuggestion(draft)

  const isBusy = talk.isSending || isUploading
  const hasText = draft.trim() !== ''
  const canSend = (hasText || (!run && images.length > 0)) && !isBusy

  const add = (files: Iterable<File>) => {
    const isAdded = can.attach && pending.add(files)
    if (isAdded) setError(null)
    return isAdded
  }
  const send = async () => {
    if (!canSend || isSending.current) return
    isSending.current = true
    setError(null)
    setUploading(images.some(({ attachmentId }) => !attachmentId))
    try {
      const attachmentIds = await pending.upload(talk.attach)
      const isSent = await talk.add(draft, {
        attachmentIds,
        mentionedUserIds: resolveMentionedUserIds(draft, project.members, mentionIds),
        ...(replyTo && { replyToId: replyTo.id }),
        ...(run && { guides: run.id }),
      })
      if (isSent) {
        pending.clear()
        setMentionIds([])
        onReplyEnd()
      }
    } catch (caught) {
      setError(safeErrorMessage(caught, t('api.attachments.uploadError')))
    }
    setUploading(false)
    isSending.current = false
  }
  const onPaste = (event: ClipboardEvent) => {
    if (add(event.clipboardData.files)) event.preventDefault()
  }
  return (
    <div
      ref={bar}
      className="grid shrink-0 gap-2 border-t border-line px-5 py-3"
      // The panel around it moves with presses of its own.
      onPointerDown={(event) => event.stopPropagation()}
    >
      {run && <GuidanceNote run={run} />}
      {replyTo && <ReplyNote comment={replyTo} onEnd={onReplyEnd} />}
      {images.length > 0 && <ImageNotes images={images} isBusy={isBusy} onRemove={pending.remove} />}
      <div
        data-voice-dictation-host="true"
        className="flex items-end gap-1 rounded-lg border border-line-strong bg-floor p-1.5 transition focus-within:border-accent"
      >
        {can.attach && (
          <>
            <input
              ref={picker}
              type="file"
              accept="image/*"
              multiple
              hidden
              onChange={({ currentTarget }) => {
                add(currentTarget.files ?? [])
                // The same file can be chosen again.
                currentTarget.value = ''
              }}
            />
            <IconButton
              icon={<Image />}
              label={t('comments.addImage')}
              disabled={isBusy}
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
            run ? t('card.activityFeed.guidancePlaceholder', { agent: run.agentName }) : t('comments.writePlaceholder')
          }
          isBusy={isBusy}
          selectedMentionIds={mentionIds}
          onSelectedMentionIdsChange={setMentionIds}
          onPaste={onPaste}
          onFocus={suggestion.onFocus}
          onBlur={suggestion.onBlur}
          onKey={(event) => {
            if (!suggestion.suggestion || event.shiftKey) return
            if (event.key === 'Escape') suggestion.dismiss()
            else if (event.key === 'Tab') setDraft(suggestion.accept())
            else return
            event.preventDefault()
          }}
        />
        <span data-voice-dictation-dock="true" className="empty:hidden" />
        <EmojiButton onPick={(emoji) => setDraft(draft + (draft && !/\s$/.test(draft) ? ' ' : '') + emoji)} />
        <button
          type="button"
          aria-label={t('comments.send')}
          disabled={!canSend}
          aria-busy={isBusy}
          onClick={() => void send()}
          className="btn-app grid size-8 shrink-0 place-items-center rounded-md text-white transition disabled:opacity-40"
        >
          {isBusy ? <Spinner /> : <ArrowUp size={16} aria-hidden />}
        </button>
      </div>
      <AutocompleteSuggestionChip suggestion={suggestion.suggestion} onAccept={() => setDraft(suggestion.accept())} />
      {(error ?? talk.failure) && (
        <p role="alert" className="text-xs text-error">
          {error ?? talk.failure}
        </p>
      )}
    </div>
  )
}
