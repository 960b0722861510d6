import { useText } from '../../../core/i18n.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'

/**
 * Serve only as React keys; their number decides how many tiles are drawn.
 */
const TILES = ['a', 'b', 'c', 'd']

/** Stands where four figures and two charts will be. */
export function FiguresLoading() {
  const t = useText()
  return (
    <div role="status" aria-label={t('common.loading')} className="grid gap-3">
      <div className="grid gap-3 @sm:grid-cols-2 @2xl:grid-cols-4">
        {TILES.map((tile) => (
          <Skeleton key={tile} className="h-24 rounded-lg" />
        ))}
      </div>
      <div className="grid gap-3 @2xl:grid-cols-2">
        <Skeleton className="h-72 rounded-lg" />
        <Skeleton className="h-72 rounded-lg" />
      </div>
    </div>
  )
}
