import { useText } from '../../../core/i18n.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'

const TILES = ['agents', 'members', 'missions', 'success']
const CARDS = ['1', '2', '3', '4', '5', '6', '7', '8']

/** Stands where the team will be. */
export function RosterSkeleton() {
  const t = useText()
  return (
    <div role="status" className="@container grid gap-4">
      <span className="sr-only">{t('common.loading')}</span>
      <div className="grid grid-cols-2 gap-3 @3xl:grid-cols-4">
        {TILES.map((tile) => (
          <Skeleton key={tile} className="h-18 rounded-lg!" />
        ))}
      </div>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-3 xl:grid-cols-4">
        {CARDS.map((card) => (
          <Skeleton key={card} className="h-38 rounded-lg!" />
        ))}
      </div>
    </div>
  )
}
