/*
 * Lists the publications it is given, each with its kind, status, time, text and any error, and
 * offers a retry on the failed ones. It keeps no state of its own: the parent says which id is
 * being retried and receives the publication when the button is pressed.
 */
import { RotateCw } from 'lucide-react'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import {
  formatXPublicationTime,
  xPublicationModeLabel,
  xPublicationText,
  type XPublication,
} from '../logic/connections.ts'

/**
 * A status without an entry here gets the 'default' badge. Its raw name is also the fallback for
 * the translated label.
 */
const LOOKS: Record<string, BadgeVariant> = { failed: 'error', published: 'success', scheduled: 'accent' }

interface Props {
  publications: readonly XPublication[]
  /**
   * Compared with the publication ids. An id that belongs to something else matches no row and so
   * has no effect here.
   */
  retryingId: string | null
  onRetry(publication: XPublication): void
}

/** What the workspace published lately, and what went wrong. */
export function XPublications({ publications, retryingId, onRetry }: Props) {
  const t = useText()
  // With no publications the notice appears and the list has no children, in which case
  // `empty:hidden` takes it out of the layout.
  return (
    <section className="grid gap-2">
      <SectionHeading title={t('x.workspacePanel.historyTitle')} level={3}>
        <span className="text-xs text-faint">{t('x.workspacePanel.historyCount', { count: publications.length })}</span>
      </SectionHeading>
      {!publications.length && (
        <p className="rounded-lg border border-line p-4 text-center text-muted">
          {t('x.workspacePanel.noPublications')}
        </p>
      )}
      <ul className="grid gap-2 empty:hidden">
        {publications.map((publication) => {
          // The time shown is the first one present, in the order published, scheduled, created. A
          // post scheduled for noon shows noon until it has a publishing time, and one with
          // neither shows when it was created.
          const { id, status, error, publishedAt, scheduledAt, createdAt } = publication
          // Only the row being retried gets the spinner and a disabled button; other failed rows
          // stay clickable.
          const isRetrying = retryingId === id
          // The retry button depends on the status, but the error text depends only on `error`, so
          // a message can appear on a row that has no button.
          return (
            <li key={id} className="rounded-lg border border-line p-3">
              <div className="flex min-h-7 items-center gap-2">
                <span className="font-medium">{xPublicationModeLabel(publication)}</span>
                <Badge variant={LOOKS[status] ?? 'default'}>
                  {textFor(`x.workspacePanel.publicationStatus.${status}`, status)}
                </Badge>
                <span className="ml-auto text-xs text-faint">
                  {formatXPublicationTime(publishedAt || scheduledAt || createdAt)}
                </span>
                {status === 'failed' && (
                  <IconButton
                    icon={isRetrying ? <Spinner /> : <RotateCw />}
                    label={t('x.workspacePanel.retryPublication')}
                    size="sm"
                    disabled={isRetrying}
                    onClick={() => onRetry(publication)}
                  />
                )}
              </div>
              <p className="mt-1 line-clamp-2 text-muted">{xPublicationText(publication)}</p>
              {error && (
                <FailureText
                  error={error}
                  fallback={t('x.workspacePanel.publicationFailed')}
                  className="mt-1 text-xs leading-4"
                />
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
