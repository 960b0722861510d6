import { useText } from '../../core/i18n.ts'
import { Skeleton } from '../../ui/Skeleton.tsx'

/** A panel whose code or record is on its way. A bare one has no edges of its own. */
export function PanelLoading({ isBare = false }: { isBare?: boolean | undefined }) {
  const t = useText()
  return (
    <div role="status" aria-label={t('common.loading')} className={`grid gap-4 ${isBare ? 'p-5' : ''}`}>
      {['w-2/5', 'w-full', 'w-4/5', 'w-3/5'].map((width) => (
        <Skeleton key={width} className={`h-4 rounded-sm ${width}`} />
      ))}
    </div>
  )
}
