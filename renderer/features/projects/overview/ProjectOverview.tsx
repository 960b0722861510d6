import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'

export default function ProjectOverview() {
  const t = useText()
  return <PaneEmpty title={t('notBuilt.title')} description={t('notBuilt.body')} />
}
