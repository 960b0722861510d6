import { Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { typeOver } from '../../../ui/behaviour/text-entry.ts'
import { ColorPicker } from '../../../ui/color/ColorPicker.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useColorNames } from '../color-names.ts'

interface Props {
  status: ProgressStatus
  grip: ReactNode
  /** Added a moment ago, under a name that is to be typed over. */
  isNew: boolean
  onChange(changes: Partial<ProgressStatus>): void
  /** Absent for the last one left. */
  onDelete: (() => void) | undefined
}

export function StatusRow({ status, grip, isNew, onChange, onDelete }: Props) {
  const t = useText()
  const change = (progress: number | null) =>
    onChange({ progress: Math.min(100, Math.max(0, Math.round(progress ?? 0))) })
  return (
    <div
      role="group"
      aria-label={status.name || t('progressStatuses.name')}
      className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-2 gap-y-2 px-2 py-2.5"
    >
      {grip}
      <div className="flex items-start gap-2">
        <i aria-hidden className="mt-3 size-2 shrink-0 rounded-full" style={{ background: status.color }} />
        <div className="min-w-0 flex-1">
          <TextField
            ref={isNew ? typeOver : undefined}
            aria-label={t('progressStatuses.name')}
            placeholder={t('progressStatuses.statusNamePlaceholder')}
            className="quillon-input-compact"
            value={status.name}
            onChange={(name) => onChange({ name })}
          />
        </div>
        <div className="w-16">
          <NumberField
            mayBeEmpty
            aria-label={t('progressStatuses.progress')}
            className="quillon-input-compact text-right"
            value={status.progress}
            // As typed, like the name beside it: "Saved" below would not be so.
            onType={(progress) => typeof progress === 'number' && progress !== status.progress && change(progress)}
            onChange={change}
          />
        </div>
        <span className="mt-2 leading-4 text-muted">%</span>
      </div>
      <IconButton
        icon={<Trash2 />}
        size="sm"
        label={t('common.delete')}
        about={status.name}
        disabled={!onDelete}
        onClick={() => onDelete?.()}
      />
      <div className="col-start-2 flex flex-wrap items-center justify-between gap-2 pl-4">
        <ColorPicker
          size="sm"
          clearable={false}
          value={status.color}
          nameOf={useColorNames()}
          onChange={(color) => color && onChange({ color })}
        />
        <Checkbox variant="success" checked={status.isFinal} onChange={(isFinal) => onChange({ isFinal })}>
          {t('progressStatuses.final')}
        </Checkbox>
      </div>
    </div>
  )
}
