/*
 * Shows one view as a tile with its icon, name, a small picture and a line of counts, coloured by
 * its type. The figures and the picture come from the summary passed in, which the tile does not
 * change. `useViewEntry` supplies the renaming field and the actions, and the tile rearranges
 * itself while that field is there.
 */
import { SquareKanban } from 'lucide-react'
import type { ScopeView, ViewType } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ViewIcon } from '../../../shell/views/icons.tsx'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import type { ScopeSummary } from '../logic/scope-summary.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'
import { useViewEntry } from './useViewEntry.tsx'
import { ViewTilePreview } from './ViewTilePreview.tsx'

/**
 * Types without an entry, such as `board`, fall back to indigo.
 */
const VIEW_TILE_ACCENTS: Partial<Record<ViewType, Hue>> = {
  list: 'sky',
  calendar: 'amber',
  stats: 'emerald',
  pipeline: 'violet',
  mindmap: 'cyan',
}

interface Props {
  view: ScopeView
  summary: ScopeSummary
  onDelete(view: ScopeView): void
}

/** A saved view with a picture of what it shows now. */
export function ViewTile({ view, summary, onDelete }: Props) {
  const t = useText()
  const { isPartial } = useProjectData()
  const { showView } = useProjectPlace()
  const { nameField, actions } = useViewEntry(view, onDelete)
  const { columns, cards } = summary
  // Also names the button that covers the tile, which has no text of its own.
  const name = view.name || t('common.untitled')
  // An empty button is stretched over the tile to make all of it pressable, and the contents let
  // the pointer through. The actions come later and are positioned too, so they lie above it and
  // take their own clicks. During renaming the button goes away and the heading takes the pointer
  // again, or the field could not be clicked.
  return (
    <div
      style={hueStyle(VIEW_TILE_ACCENTS[view.type] ?? 'indigo')}
      className="group relative flex flex-col gap-4 rounded-lg border border-line bg-surface p-4 shadow-card transition hover:border-(--hue)/45"
    >
      {!nameField && (
        <button
          type="button"
          aria-label={name}
          className="absolute inset-0 rounded-lg"
          onClick={() => showView(view.scopeId, view.id)}
        />
      )}
      <div className={`flex h-8 items-center gap-2.5 ${nameField ? '' : 'pointer-events-none'}`}>
        <span className="grid size-8 shrink-0 place-items-center rounded-md bg-(--hue)/14 text-(--hue)">
          <ViewIcon type={view.type} other={SquareKanban} size={16} aria-hidden />
        </span>
        {nameField || <span className="min-w-0 truncate font-semibold">{name}</span>}
        {!nameField && view.isDefault && (
          <span className="shrink-0 text-2xs text-faint">{t('overview.viewDefaultBadge')}</span>
        )}
      </div>
      {actions('absolute top-4.5 right-3 rounded-md bg-surface')}
      <div className="pointer-events-none">
        <ViewTilePreview type={view.type} summary={summary} />
      </div>
      <p className="pointer-events-none text-xs leading-4 text-muted">
        {isPartial
          ? '…'
          : view.type === 'board' && columns.length > 0
            ? t('overview.viewTileSummary', {
                cards: t('overview.viewTileSummaryCards', { count: cards.length }),
                columns: t('toolbar.statuses', { count: columns.length }),
              })
            : t('overview.viewTileSummaryCards', { count: cards.length })}
      </p>
    </div>
  )
}
