import type { ReactNode } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { getShareRoleLabel } from '../../../ui/document-parts/DocumentSharesEditor.tsx'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { Property } from '../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { usePeople } from './shares.ts'

interface SectionProps {
  title: string
  hint?: string
  children: ReactNode
}

export const PropertySection = ({ title, hint, children }: SectionProps) => (
  <section className="grid gap-2.5">
    <div>
      <SectionHeading level={3} title={title} />
      {hint && <p className="-mt-1 text-xs leading-4 text-muted">{hint}</p>}
    </div>
    {children}
  </section>
)

export const FieldErrorText = ({ children }: { children: string | undefined }) =>
  children && (
    <p role="alert" className="text-xs leading-4 text-error">
      {children}
    </p>
  )

interface AccessProps {
  item: Pick<Document, 'accessMode' | 'effectiveRole'>
  canChange: boolean
  onChange(mode: 'inherited' | 'restricted'): void
}

/** Who sees it: whoever sees its place, or those only with whom it is shared. And what this person may do there. */
export function AccessProperties({ item, canChange, onChange }: AccessProps) {
  const t = useText()
  const { accessMode = 'inherited', effectiveRole = 'viewer' } = item
  return (
    <>
      <Property label={t('docProperties.access')}>
        {canChange ? (
          <SelectField
            className="w-full"
            triggerClassName="quillon-input quillon-input-compact"
            ariaLabel={t('docProperties.access')}
            value={accessMode}
            options={(['inherited', 'restricted'] as const).map((mode) => ({
              value: mode,
              label: t(`docProperties.${mode}`),
            }))}
            onChange={onChange}
          />
        ) : (
          t(`docProperties.${accessMode}`)
        )}
      </Property>
      <Property label={t('docProperties.effectiveRole')}>{getShareRoleLabel(effectiveRole)}</Property>
    </>
  )
}

interface DatesProps {
  item: Pick<Document, 'ownerId' | 'createdAt' | 'updatedAt'>
  people: ReturnType<typeof usePeople>
}

export function OwnerAndDates({ item: { ownerId, createdAt, updatedAt }, people }: DatesProps) {
  const t = useText()
  const owner = !ownerId
    ? '—'
    : people.find(ownerId)
      ? people.labelOf(ownerId)
      : t('docProperties.userIdFragment', { fragment: ownerId.slice(0, 8) })
  return (
    <>
      <Property label={t('docProperties.owner')}>{owner}</Property>
      <Property label={t('docProperties.created')}>{formatDateTime(createdAt)}</Property>
      <Property label={t('docProperties.updated')}>{formatDateTime(updatedAt)}</Property>
    </>
  )
}

const STATUSES: Record<NonNullable<Document['indexStatus']>, BadgeVariant> = {
  pending: 'warning',
  indexing: 'warning',
  indexed: 'accent',
  failed: 'error',
}

/** Whether agents can find what a document says. */
export function DocumentIndexStatus({ document: { indexStatus, lastIndexedAt, indexError } }: { document: Document }) {
  const t = useText()
  const status = indexStatus && indexStatus in STATUSES ? indexStatus : 'indexed'
  return (
    <div className="grid gap-1 text-xs leading-4 text-muted">
      <Badge variant={STATUSES[status]} className="w-fit">
        {t(`docProperties.indexStatus.${status}`)}
      </Badge>
      {lastIndexedAt && <span>{t('docProperties.indexLastIndexedAt', { time: formatDateTime(lastIndexedAt) })}</span>}
      {status === 'failed' && indexError && (
        <span className="text-error">{t('docProperties.indexError', { message: indexError })}</span>
      )}
    </div>
  )
}
