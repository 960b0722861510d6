import { useText } from '../../../core/i18n.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'

/** In a list: somebody has typed something for this record that waits to be saved. */
export function UnsavedMark() {
  const t = useText()
  const label = t('admin.edits.unsaved')
  return (
    <Tooltip text={label}>
      <span role="img" aria-label={label} className="inline-block size-2 shrink-0 rounded-full bg-warning" />
    </Tooltip>
  )
}
