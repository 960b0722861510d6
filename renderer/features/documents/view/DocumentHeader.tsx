import { Check, PanelRight, Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { SaveBadge } from '../../../ui/editor/SaveBadge.tsx'
import type { SaveStatus } from '../../../ui/editor/useSaveStatus.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Location } from './Location.tsx'
import type { DocumentContextInfo } from './props.ts'
import { SummaryButton } from './SummaryButton.tsx'
import { TypeButton } from './TypeButton.tsx'

interface Props {
  document: Document
  canEdit: boolean
  info: DocumentContextInfo | undefined
  /** Of a text that is still on its way after the writing. */
  status: SaveStatus
  showsReview: boolean
  /** Null for what can't be written in. */
  mode: 'preview' | 'preparing' | 'edit' | null
  onEdit(): void
  onPreview(): void
  onType(docType: string): void
  /** What can be done with a recorded meeting. */
  meeting: ReactNode
  onGenerateSummary: (() => Promise<{ summary: string }>) | undefined
  onOpenProperties: (() => void) | undefined
}

export function DocumentHeader({ document, canEdit, mode, onEdit, onPreview, ...props }: Props) {
  const { info, status, showsReview, onType, onGenerateSummary, onOpenProperties } = props
  const t = useText()
  const now = useNow('minute')
  const { docType, reviewStatus, reviewedAt, updatedAt } = document
  const isEditing = mode === 'edit'
  return (
    <header className="@container shrink-0 border-b border-line">
      {/* Beside a docked chat the tools take lines of their own: what edits has to be in sight. */}
      <div className="flex min-h-14 items-center gap-x-3 gap-y-1 px-4 @max-lg:flex-wrap @max-lg:py-2">
        <TypeButton docType={docType} canEdit={canEdit} onChange={onType} />
        <Location document={document} info={info} />
        {showsReview && reviewStatus === 'approved' && (
          <Badge variant="success" className="@max-lg:hidden">
            <Check aria-hidden />
            {t('docView.approved') + (reviewedAt ? ` • ${formatTimeAgo(reviewedAt, now)}` : '')}
          </Badge>
        )}
        <div className="ml-auto flex shrink-0 items-center justify-end gap-1 @max-lg:shrink @max-lg:flex-wrap">
          {status === 'idle' ? (
            <Tooltip text={formatDateTime(updatedAt)} position="bottom" className="@max-2xl:hidden">
              <span className="mr-2 text-xs text-faint">
                {t('docView.lastUpdated', { time: formatTimeAgo(updatedAt, now) })}
              </span>
            </Tooltip>
          ) : (
            <SaveBadge status={status} />
          )}
          {props.meeting}
          {onGenerateSummary && <SummaryButton onGenerate={onGenerateSummary} />}
          {onOpenProperties && (
            <IconButton
              icon={<PanelRight />}
              label={t('docProperties.title')}
              tooltipPosition="bottom"
              onClick={onOpenProperties}
            />
          )}
          {canEdit && mode !== null && (
            <Button
              variant="secondary"
              className="ml-1"
              disabled={mode === 'preparing'}
              onClick={isEditing ? onPreview : onEdit}
            >
              {mode === 'preparing' ? (
                <Spinner />
              ) : isEditing ? (
                <Check size={14} aria-hidden />
              ) : (
                <Pencil size={14} aria-hidden />
              )}
              {t(isEditing ? 'docView.preview' : 'docView.edit')}
            </Button>
          )}
        </div>
      </div>
    </header>
  )
}
