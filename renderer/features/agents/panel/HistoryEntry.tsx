import { Image } from 'lucide-react'
import type { AgentHistoryEntry } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { useAttachmentImage } from '../../cards/public.ts'
import { formatDuration, lookOfEntry } from '../activity/history.ts'

export function EntryStatus({ status }: Pick<AgentHistoryEntry, 'status'>) {
  const t = useText()
  const [label, variant] = lookOfEntry(status) ?? []
  return <Badge {...(variant && { variant })}>{label ? t(label) : status}</Badge>
}

export interface Picture {
  name: string
  url: string
}

interface ThumbnailProps {
  place: { orgSlug: string; wsSlug: string; projectId: string }
  cardId: string
  screenshot: AgentHistoryEntry['screenshots'][number]
  onOpen(picture: Picture): void
}

function Thumbnail({ place, cardId, screenshot: { id, name }, onOpen }: ThumbnailProps) {
  const t = useText()
  const { url, error } = useAttachmentImage(place, cardId, id, true)
  return (
    <button
      type="button"
      aria-label={t('team.history.openPicture', { name })}
      disabled={!url}
      onClick={() => url && onOpen({ name, url })}
      className="grid h-14 w-20 place-items-center overflow-hidden rounded-md border border-line bg-press text-faint transition hover:border-line-strong"
    >
      {url ? (
        <img src={url} alt={name} className="size-full object-cover" />
      ) : (
        <Image size={14} aria-hidden className={error ? '' : 'motion-safe:animate-pulse'} />
      )}
    </button>
  )
}

interface Props {
  entry: AgentHistoryEntry
  orgSlug: string
  wsSlug: string
  onOpenPicture(picture: Picture): void
}

/** One mission of the past, with the pictures on its card. */
export function HistoryEntry({ entry, orgSlug, wsSlug, onOpenPicture }: Props) {
  const { id, status, summary, screenshots, durationMs, startedAt, cardId, projectId } = entry
  return (
    <li className="grid gap-2 border-t border-line py-2.5 first:border-t-0">
      <div className="flex min-w-0 items-center gap-3">
        <EntryStatus status={status} />
        <span className="min-w-0 flex-1 truncate">{summary}</span>
        {screenshots.length > 0 && (
          <span className="inline-flex items-center gap-1 text-xs text-muted tabular-nums">
            <Image size={12} aria-hidden />
            {screenshots.length}
          </span>
        )}
        <span className="text-xs text-muted tabular-nums">{formatDuration(durationMs)}</span>
        <time className="text-xs text-muted tabular-nums">{formatDate(startedAt)}</time>
      </div>
      {screenshots.length > 0 && cardId && projectId && (
        <div className="flex flex-wrap gap-2">
          {screenshots.map((screenshot) => (
            <Thumbnail
              key={`${id} ${screenshot.id}`}
              place={{ orgSlug, wsSlug, projectId }}
              cardId={cardId}
              screenshot={screenshot}
              onOpen={onOpenPicture}
            />
          ))}
        </div>
      )}
    </li>
  )
}
