import { FileQuestionMark } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'

/** Somebody deleted it, or the link is old. */
export function RecordGone() {
  const t = useText()
  return (
    <PaneEmpty
      icon={<FileQuestionMark aria-hidden />}
      title={t('cockpit.panels.gone')}
      description={t('cockpit.panels.goneHint')}
    />
  )
}
