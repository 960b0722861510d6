/*
 * Shows how the project of the chosen row stands: four counts and, if it has cards, a bar for the
 * share that is on track. It loads nothing itself but draws the project handed in, or a skeleton
 * while there is none.
 */
import type { PortfolioEntry } from '../../api/projects.ts'
import { useText } from '../../core/i18n.ts'
import { Skeleton } from '../../ui/Skeleton.tsx'

/**
 * The colour is kept for counts above zero, so that no overdue cards show as a plain 0 and not as
 * a red one.
 */
const Tile = ({ label, count, hue = '' }: { label: string; count: number; hue?: string }) => (
  <div className="rounded-lg border border-line bg-surface p-3">
    <p className={`font-figure text-xl leading-7 font-semibold ${count > 0 ? hue : ''}`}>{count}</p>
    <p className="truncate text-xs text-muted">{label}</p>
  </div>
)

/** How a project stands, beside its row. */
export function PaletteProjectPreview({ project }: { project: PortfolioEntry | undefined }) {
  const t = useText()
  // `PaletteDialog` looks the project up in the portfolio, which gives undefined until the
  // portfolio holds it.
  if (!project)
    return (
      <div role="status" aria-label={t('common.loading')} className="grid gap-3">
        <Skeleton className="h-4 w-2/3 rounded-sm" />
        <Skeleton className="h-32 rounded-lg" />
      </div>
    )
  const { name, totalCards, overdueCount, dueSoonCount, highPriorityCount } = project
  // Of 10 cards with 2 overdue and 3 due soon, 5 are on track and the bar is 50% wide. If the two
  // counts exceed the total, 0 keeps the width from going negative. High priority plays no part.
  // Without cards the bar is left out, which also avoids a division by zero.
  const onTrack = Math.max(0, totalCards - overdueCount - dueSoonCount)
  return (
    <div className="grid animate-fade-in gap-3">
      <h2 className="truncate text-base font-semibold">{name}</h2>
      <div className="grid grid-cols-2 gap-2">
        <Tile label={t('cmdPalette.previewCards')} count={totalCards} />
        <Tile label={t('cmdPalette.previewOverdue')} count={overdueCount} hue="text-error" />
        <Tile label={t('cmdPalette.previewDueSoon')} count={dueSoonCount} hue="text-warning" />
        <Tile label={t('cmdPalette.previewHighPriority')} count={highPriorityCount} hue="text-violet" />
      </div>
      {totalCards > 0 && (
        <div className="grid gap-1.5 text-xs text-muted">
          <div className="flex justify-between">
            <span>{t('cmdPalette.previewOnTrack')}</span>
            <span className="tabular-nums">
              {onTrack} / {totalCards}
            </span>
          </div>
          <div className="h-1 overflow-hidden rounded-full bg-press">
            <div
              className="h-full rounded-full bg-success"
              style={{ width: `${Math.round((onTrack / totalCards) * 100)}%` }}
            />
          </div>
        </div>
      )}
    </div>
  )
}
