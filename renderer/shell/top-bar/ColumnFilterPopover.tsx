/*
 * Shows a popover with a checkbox for each column, as a small menu beside its button or, on a
 * phone, as a sheet at the bottom of the window. The filter state is handed in by the caller, so a
 * tick takes effect at once and outlasts the popover. Placement is measured from the button and
 * the panel on wide screens and left to class names on a phone.
 */
import { useRef, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import type { ScopeFilterState } from '../../contexts/scope-filter.tsx'
import { useText } from '../../core/i18n.ts'
import { useAnchored } from '../../ui/behaviour/anchored.ts'
import { Button } from '../../ui/Button.tsx'
import { Checkbox } from '../../ui/Checkbox.tsx'
import { useDialogFocus } from '../../ui/behaviour/dialog-focus.ts'
import { useEscapeToClose } from '../../ui/behaviour/escape.ts'
import { PORTAL } from '../../ui/behaviour/layers.ts'
import { PHONE_WIDTH, useMediaQuery } from '../../ui/behaviour/useMediaQuery.ts'
import { isColumnShown, toggleColumn } from './column-choice.ts'

/**
 * Pixels kept free between the panel and its button, and between the panel and the window's edges.
 */
const MARGIN = 8

/** Below the button with its right edge, or above where the window ends. */
export function placeFilter(anchor: Pick<DOMRect, 'right' | 'top' | 'bottom'>, width: number, height: number) {
  // In a window 600 high, a button from 10 to 40 gives a top of 48; a panel of height 200 ends at
  // 248, below the limit of 592, and stays there. For a button from 470 to 500 it would end at
  // 708, so it moves above, to 470 - 200 - 8 = 262.
  const below = anchor.bottom + MARGIN
  const isCutOff = below + height > window.innerHeight - MARGIN
  // Aligns the right edges, then keeps the panel inside the window: a button ending at 150 and a
  // width of 208 give -58, raised to 8. The inner maximum matters in a window narrower than the
  // panel, where the left margin wins.
  return {
    left: Math.min(Math.max(MARGIN, anchor.right - width), Math.max(MARGIN, window.innerWidth - width - MARGIN)),
    top: isCutOff ? Math.max(MARGIN, anchor.top - height - MARGIN) : below,
  }
}

interface Props {
  filter: ScopeFilterState
  anchorRef: RefObject<HTMLElement | null>
  onClose(): void
}

/**
 * An empty list of columns is taken to mean that they are still loading. The reset button appears
 * only while a filter is active.
 */
function Columns({ filter, onClose }: Omit<Props, 'anchorRef'>) {
  const t = useText()
  const { filterColumns, selectedColumnIds, setSelectedColumnIds, hasActiveFilters, clearFilters } = filter
  return (
    <>
      <h2 className="px-3 pt-3 pb-1 text-xs font-semibold text-muted">{t('sidebar.visibleStatuses')}</h2>
      {filterColumns.length === 0 && <p className="px-3 py-2 text-muted">{t('common.loading')}</p>}
      <div className="max-h-64 overflow-y-auto px-3 py-1 sm:max-h-48">
        {filterColumns.map(({ id, name }) => (
          <label key={id} className="flex items-center gap-2.5 py-1.5">
            <Checkbox
              ariaLabel={name}
              checked={isColumnShown(selectedColumnIds, id)}
              onChange={() => setSelectedColumnIds(toggleColumn(filterColumns, selectedColumnIds, id))}
            />
            <span className="min-w-0 truncate">{name}</span>
          </label>
        ))}
      </div>
      {hasActiveFilters && (
        <div className="border-t border-line p-2">
          <Button
            variant="ghost"
            size="sm"
            className="w-full"
            onClick={() => {
              // Resetting also closes the popover, whereas ticking a box leaves it open for
              // further choices.
              clearFilters()
              onClose()
            }}
          >
            {t('common.reset')}
          </Button>
        </div>
      )}
    </>
  )
}

/** Chooses the columns that the board shows. */
export function ColumnFilterPopover({ filter, anchorRef, onClose }: Props) {
  const t = useText()
  const panel = useRef<HTMLDivElement>(null)
  const isPhone = useMediaQuery(PHONE_WIDTH)
  // On a phone left and top are undefined, so that no measured position competes with the classes
  // that hold the sheet at the bottom.
  useAnchored(panel, anchorRef, (anchor, { offsetWidth, offsetHeight }) =>
    isPhone ? { left: undefined, top: undefined } : placeFilter(anchor, offsetWidth, offsetHeight),
  )
  useDialogFocus(panel, 'open')
  useEscapeToClose(true, onClose)
  // The sheet is absolute within the layer that covers the window. The menu is fixed, which suits
  // the window coordinates from placeFilter.
  const place = isPhone
    ? 'absolute inset-x-0 bottom-0 animate-sheet-in rounded-b-none pb-3'
    : 'fixed w-52 animate-menu-in'
  // Rendered into the body, outside the bar's own layout. The transparent layer behind the panel
  // catches clicks elsewhere and closes it, so no listener for outside presses is needed.
  return createPortal(
    <div {...PORTAL} data-filter-popover className="fixed inset-0 z-9999">
      <div aria-hidden className="absolute inset-0" onClick={onClose} />
      <div
        ref={panel}
        role="dialog"
        aria-label={t('sidebar.filters')}
        tabIndex={-1}
        className={`quillon-dropdown outline-none ${place}`}
      >
        {isPhone && <span className="mx-auto mt-2 block h-1 w-8 rounded-full bg-line-strong" />}
        <Columns filter={filter} onClose={onClose} />
      </div>
    </div>,
    document.body,
  )
}
