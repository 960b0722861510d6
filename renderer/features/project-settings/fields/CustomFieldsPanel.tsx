/*
 * Lists the project's custom fields and lets those who may edit the project add, toggle and delete
 * them. The data and the changes come from useCustomFields; this component holds just which form
 * or dialog is open. A deletion takes two steps: the row's button puts the field into leaving,
 * which opens the dialog, and confirming it does the removal.
 */
import { Plus, TextCursorInput } from 'lucide-react'
import { useState } from 'react'
import type { CustomField } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { useProjectData } from '../../projects/public.ts'
import { FieldRow } from './FieldRow.tsx'
import { useCustomFields } from './fields.ts'
import { NewField } from './NewField.tsx'

/**
 * Zero and false count as filled, since they are values someone entered. Only undefined, null and
 * the empty string mean that a card has nothing here.
 */
const isFilled = (value: unknown) => value !== undefined && value !== null && value !== ''

/** What only this project keeps on its cards. */
export function CustomFieldsPanel() {
  const t = useText()
  const { projectId, cards, isPartial } = useProjectData()
  // create, toggleRequired and remove are undefined for someone who may not edit the project. The
  // buttons that depend on them are then left out rather than disabled.
  const { fields, error, loadError, isBusy, load, create, toggleRequired, remove } = useCustomFields()
  const [isAdding, setAdding] = useState(false)
  // The field whose deletion awaits an answer. Null keeps the dialog closed.
  const [leaving, setLeaving] = useState<CustomField | null>(null)
  // How many loaded cards hold a value that would be lost. With values 0, '' and 'x' on three
  // cards, the dialog warns of two.
  const count = leaving ? cards.filter((card) => isFilled(card.customFields[leaving.id])).length : 0
  const required = fields.filter((field) => field.required).length
  return (
    <div className="grid gap-4">
      <div className="flex min-h-8 items-center justify-between gap-3">
        <p className="text-muted">
          {[
            t('customFields.count', { count: fields.length }),
            ...(required ? [t('customFields.requiredCount', { count: required })] : []),
          ].join(', ')}
        </p>
        {create && !isAdding && (
          <Button variant="secondary" onClick={() => setAdding(true)}>
            <Plus size={14} aria-hidden />
            {t('customFields.add')}
          </Button>
        )}
      </div>
      {loadError && <RetryCallout onRetry={load}>{loadError}</RetryCallout>}
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      {create && isAdding && <NewField projectId={projectId} create={create} onClose={() => setAdding(false)} />}
      {fields.length > 0 ? (
        <ul className="divide-y divide-line rounded-lg border border-line bg-floor">
          {fields.map((field) => (
            <FieldRow
              key={field.id}
              field={field}
              isBusy={isBusy(field.id)}
              onToggle={toggleRequired && (() => void toggleRequired(field))}
              onDelete={remove && (() => setLeaving(field))}
            />
          ))}
        </ul>
      ) : (
        !isAdding && (
          <PaneEmpty
            icon={<TextCursorInput aria-hidden />}
            title={t('customFields.empty')}
            description={t('customFields.emptyHint')}
          />
        )
      )}
      <ConfirmDialog
        isOpen={leaving !== null}
        danger
        title={t('customFields.deleteTitle', { name: leaving?.name ?? '' })}
        message={count ? t('customFields.cardsLoseIt', { count }) : t('customFields.noCardHasIt')}
        confirmLabel={t('common.delete')}
        // Before all cards are here, it would say that few have it, or none.
        confirmDisabled={isPartial}
        onConfirm={async () => {
          // remove catches its own failure and puts it in the error line, so the dialog closes
          // either way and the message shows above the list.
          if (leaving) await remove?.(leaving)
          setLeaving(null)
        }}
        onCancel={() => setLeaving(null)}
      />
    </div>
  )
}
