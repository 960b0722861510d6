import { Link } from 'react-router'
import type { DocumentProperties } from '../../api/documents.ts'
import { useText } from '../../core/i18n.ts'
import { formatTimeAgo } from '../format/date-format.ts'
import { Skeleton } from '../Skeleton.tsx'
import { Tooltip } from '../Tooltip.tsx'
import { useNow } from '../behaviour/useNow.ts'

type LinkedCard = DocumentProperties['linkedCards'][number]

interface Props {
  linkedCards: readonly LinkedCard[]
  orgSlug: string
  wsSlug: string
}

const addressOf = ({ cardId, projectId }: LinkedCard, ...place: string[]) => {
  const [orgSlug, wsSlug, project, card] = [...place, projectId, cardId].map(encodeURIComponent)
  return `/o/${orgSlug}/w/${wsSlug}/projects/${project}?card=${card}`
}

/** The cards to which a document is linked, a line each. */
export function LinkedCardsList({ linkedCards, orgSlug, wsSlug }: Props) {
  const t = useText()
  const now = useNow('minute')
  return (
    <ul className="divide-y divide-line rounded-lg border border-line">
      {linkedCards.map((card) => (
        <li key={card.cardId}>
          <Link
            to={addressOf(card, orgSlug, wsSlug)}
            title={t('docProperties.linkedCardOpenBoard', { title: card.title })}
            className="block px-3 py-2 -outline-offset-2 transition hover:bg-hover"
          >
            <span className="block truncate">{card.title}</span>
            <span className="block text-xs leading-4 text-muted">
              {t('docProperties.linkedCardMeta', { time: formatTimeAgo(card.linkedAt, now) })}
            </span>
          </Link>
        </li>
      ))}
    </ul>
  )
}

interface SectionProps extends Props {
  loading: boolean
  /** Shows them all, with more about each. */
  onOpenPanel?: () => void
}

/** The same in small. */
export function LinkedCardsSection({ linkedCards, orgSlug, wsSlug, loading, onOpenPanel }: SectionProps) {
  const t = useText()
  if (loading)
    return (
      <div aria-busy className="flex gap-2">
        <Skeleton className="h-7 w-32" />
        <Skeleton className="h-7 w-24" />
      </div>
    )
  if (!linkedCards.length) return <p className="text-muted">{t('docProperties.cardLinksInlineEmpty')}</p>
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      {linkedCards.map((card) => (
        <Tooltip key={card.cardId} text={card.title} onlyWhenTruncated className="flex min-w-0">
          <Link
            to={addressOf(card, orgSlug, wsSlug)}
            aria-label={t('docProperties.linkedCardOpenBoard', { title: card.title })}
            className="flex h-7 max-w-48 items-center rounded-md border border-line px-2.5 text-xs font-medium transition hover:bg-hover"
          >
            <span className="truncate">{card.title}</span>
          </Link>
        </Tooltip>
      ))}
      {onOpenPanel && (
        <button
          type="button"
          aria-label={t('docProperties.linkedCardsOpenPanel')}
          className="rounded-xs px-1.5 text-xs font-medium text-accent-text hover:underline"
          onClick={onOpenPanel}
        >
          {t('docProperties.linkedCardsView')}
        </button>
      )}
    </div>
  )
}
