import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '../../../ui/Button.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { CardGrid } from './CardGrid.tsx'

interface Props<Item> {
  title: string
  icon: ReactNode
  /** The tab says it already. */
  hidesTitle: boolean
  items: readonly Item[]
  idOf(item: Item): string
  rowHeight: number
  isSearching: boolean
  isBelow?: boolean
  emptyTitle: string
  addLabel: string
  /** Only for those who may. */
  onAdd?: (() => void) | undefined
  children(item: Item, index: number): ReactNode
}

/** So many are in sight with whatever stands behind them. */
const FEW = 12

/** The agents, or the people, with the way to add one. */
export function RosterSection<Item>({ title, icon, hidesTitle, items, isSearching, ...rest }: Props<Item>) {
  const { idOf, rowHeight, isBelow, emptyTitle, addLabel, onAdd, children } = rest
  if (items.length === 0 && isSearching) return null
  const canAdd = onAdd && !isSearching
  const isLong = items.length > FEW
  const addAbove = canAdd && isLong && (
    <Button variant="ghost" size="sm" onClick={onAdd}>
      <Plus size={14} aria-hidden />
      {addLabel}
    </Button>
  )
  return (
    <section aria-label={title}>
      {hidesTitle ? (
        addAbove && <div className="mb-2 flex justify-end">{addAbove}</div>
      ) : (
        <SectionHeading title={title} icon={icon} count={items.length}>
          {addAbove}
        </SectionHeading>
      )}
      {items.length === 0 ? (
        <EmptyState
          icon={icon}
          title={emptyTitle}
          action={
            onAdd && (
              <Button onClick={onAdd}>
                <Plus size={14} aria-hidden />
                {addLabel}
              </Button>
            )
          }
        />
      ) : (
        <CardGrid
          label={title}
          items={items}
          idOf={idOf}
          rowHeight={rowHeight}
          isBelow={isBelow ?? false}
          end={
            canAdd &&
            !isLong && (
              <button
                type="button"
                onClick={onAdd}
                className="grid place-content-center justify-items-center gap-2 rounded-lg border border-dashed border-line-strong p-3 font-medium text-muted transition hover:bg-hover hover:text-ink"
              >
                <Plus size={18} aria-hidden />
                {addLabel}
              </button>
            )
          }
        >
          {children}
        </CardGrid>
      )}
    </section>
  )
}
