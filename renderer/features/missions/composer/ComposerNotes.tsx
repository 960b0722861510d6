/*
 * Shows above the text field what a comment will carry or refer to: the comment it answers, the
 * agent it guides and the pictures waiting to go. The three parts hold no state; ending a reply or
 * removing a picture is left to the callbacks they are given.
 */
import { Bot, X } from 'lucide-react'
import type { CardComment } from '../../../api/card-comments.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { shortQuote } from '../logic/activity-text.ts'
import type { ComposerProps } from '../feed/composer-props.ts'
import type { PendingImage } from './pending-images.ts'

/**
 * A comment may consist of pictures alone. Its quote is then empty, and a label for the image
 * stands in its place.
 */
export function ReplyNote({ comment, onEnd }: { comment: CardComment; onEnd(): void }) {
  const t = useText()
  return (
    <div className="flex items-center gap-2 rounded-md border-l-2 border-accent bg-hover py-1 pr-1 pl-2.5 text-xs leading-4">
      <div className="min-w-0 flex-1">
        <p className="truncate font-semibold">{t('comments.replyingTo', { name: comment.authorName })}</p>
        <p className="truncate text-muted">{shortQuote(comment.content) || t('comments.imageAttachment')}</p>
      </div>
      <IconButton size="sm" icon={<X />} label={t('comments.cancelReply')} onClick={onEnd} />
    </div>
  )
}

/** Says that an agent reads what is written, and when. */
export function GuidanceNote({ run }: { run: NonNullable<ComposerProps['liveRun']> }) {
  const t = useText()
  // Chooses between two texts: one for a run that reads at its stops, one for a run that reads
  // live.
  const { agentName: agent, readsAtStops } = run
  return (
    <p className="flex items-start gap-2 text-xs leading-4 text-ai-text">
      <Bot size={14} aria-hidden className="shrink-0" />
      {t(readsAtStops ? 'card.activityFeed.guidanceComposerCheckpoint' : 'card.activityFeed.guidanceComposerLive', {
        agent,
      })}
    </p>
  )
}

/**
 * `isBusy` locks the remove buttons. The composer sets it during an upload, because the ids are
 * gathered from the pictures still in the list at the end: one removed halfway would be uploaded
 * but missing from the comment.
 */
interface ImagesProps {
  images: readonly PendingImage[]
  isBusy: boolean
  onRemove(id: string): void
}

export function ImageNotes({ images, isBusy, onRemove }: ImagesProps) {
  const t = useText()
  return (
    <ul className="flex flex-wrap gap-2">
      {images.map(({ id, url, file }) => (
        <li key={id} className="relative">
          <img src={url} alt={file.name} className="size-14 rounded-md border border-line object-cover" />
          <button
            type="button"
            disabled={isBusy}
            aria-label={t('comments.removeAttachment', { name: file.name })}
            onClick={() => onRemove(id)}
            className="absolute -top-1.5 -right-1.5 grid size-5 place-items-center rounded-full border border-line-strong bg-overlay text-muted transition hover:text-ink disabled:opacity-40"
          >
            <X size={12} aria-hidden />
          </button>
        </li>
      ))}
    </ul>
  )
}
