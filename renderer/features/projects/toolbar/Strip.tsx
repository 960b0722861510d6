import { FilterX } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { useScrollEdgeFade } from '../../../ui/behaviour/useScrollEdgeFade.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'
import { useProjectData, useProjectPlace, useScopeData } from '../page-context.ts'

const MOST_LABELS = 6

/** A wheel without a sideways movement turns the strip. */
function turn(event: WheelEvent) {
  const strip = event.currentTarget as HTMLElement
  if (strip.scrollWidth <= strip.clientWidth || Math.abs(event.deltaY) <= Math.abs(event.deltaX)) return
  event.preventDefault()
  strip.scrollLeft += event.deltaY
}

function Counters() {
  const t = useText()
  const { cards, isPartial } = useProjectData()
  const { isLoading, error, shownCards, hasActiveFilters, columns, counts } = useScopeData()
  const total = cards.length
  if (isLoading || error) return null
  if (isPartial) return <Skeleton className="h-4 w-36" />
  return (
    <>
      <span className="shrink-0 text-xs text-muted tabular-nums">
        <b className="font-medium text-ink">{hasActiveFilters ? `${shownCards.length}/${total}` : total}</b>{' '}
        {t('toolbar.cards', { count: total })} · {t('toolbar.statuses', { count: columns.length })}
      </span>
      {counts.overdue > 0 && (
        <Badge variant="error" className="shrink-0">
          {counts.overdue} {t('toolbar.overdueShort')}
        </Badge>
      )}
      {counts.dueSoon > 0 && (
        <Badge variant="warning" className="shrink-0">
          {counts.dueSoon} {t('toolbar.dueSoonShort')}
        </Badge>
      )}
    </>
  )
}

/** The labels that filter come first. */
function Labels() {
  const t = useText()
  const { labels } = useProjectData()
  const { openPanel } = useProjectPlace()
  const { labelFilter, toggleLabel } = useScopeData()
  const isOn = (id: string) => labelFilter?.includes(id) ?? false
  const sorted = [...labels.filter(({ id }) => isOn(id)), ...labels.filter(({ id }) => !isOn(id))]
  const more = labels.length - MOST_LABELS
  return (
    <>
      {sorted.slice(0, MOST_LABELS).map(({ id, name, color }) => (
        <FilterChip key={id} hue={color as HueOrColour} isOn={isOn(id)} onChange={() => toggleLabel(id)}>
          {name || t('common.untitled')}
        </FilterChip>
      ))}
      {more > 0 && (
        <button
          type="button"
          aria-label={t('toolbar.moreLabels', { count: more })}
          title={t('toolbar.moreLabels', { count: more })}
          className="h-7 shrink-0 rounded-md px-2 text-xs font-medium text-muted hover:bg-hover hover:text-ink"
          onClick={() => openPanel('labels')}
        >
          +{more}
        </button>
      )}
    </>
  )
}

/** How the cards of the project stand, and what narrows them down. */
export function Strip({ isPhone }: { isPhone: boolean }) {
  const t = useText()
  const { hasActiveFilters, clearFilters } = useScopeData()
  const fade = useScrollEdgeFade()
  const ref = (strip: HTMLElement | null) => {
    if (!strip) return
    const unfade = fade.ref(strip)
    strip.addEventListener('wheel', turn, { passive: false })
    return () => {
      unfade?.()
      strip.removeEventListener('wheel', turn)
    }
  }
  return (
    <div
      ref={ref}
      style={fade.style}
      role="region"
      aria-label={t('toolbar.scrollRegionAria')}
      className="min-w-0 flex-1 overflow-x-auto [scrollbar-width:none]"
    >
      <div className="flex h-12 w-max items-center gap-2">
        {hasActiveFilters && (
          <IconButton
            icon={<FilterX />}
            label={t('project.resetFilters')}
            size="sm"
            variant="primary"
            tooltipPosition="bottom"
            onClick={clearFilters}
          />
        )}
        {!isPhone && (
          <>
            <Counters />
            <Labels />
          </>
        )}
      </div>
    </div>
  )
}
