import { useText } from '../../../core/i18n.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useEdits } from './use-edits.ts'

interface Props {
  /** The record as its form names it. */
  name: string
  current: object
}

/** In a list: somebody has typed something for this record that waits to be saved. */
export function UnsavedMark({ name, current }: Props) {
  const t = useText()
  const { changed } = useEdits(name, current)
  if (changed.length === 0) return null
  const label = t('admin.edits.unsaved')
  return (
    <Tooltip text={label}>
      <span role="img" aria-label={label} className="block size-2 shrink-0 rounded-full bg-warning" />
    </Tooltip>
  )
}
