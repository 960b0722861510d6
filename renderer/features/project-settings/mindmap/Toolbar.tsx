/*
 * Shows the state of the map in one row and offers the actions on the whole of it. It keeps no
 * state: counts, title, progress and failures come in as props, and each button calls back to the
 * owner. Progress and failures sit in live regions that are always rendered, so screen readers can
 * announce text that appears in them later.
 */
import { Maximize, Minimize2, RotateCcw, Waypoints } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface Props {
  rootCount: number
  subcardCount: number
  /** Of the focused tree's first card; null while all trees are shown. */
  title: string | null
  /**
   * Null takes the button away altogether, while a count of 0 leaves it visible but disabled.
   */
  relations: { count: number; isShown: boolean; toggle(): void } | null
  /** What goes on or went wrong, in a few words each. */
  busy: string | null
  /**
   * The text also serves as the React key, so the texts in one list have to differ.
   */
  failures: readonly { text: string; detail?: string | undefined }[]
  onClearFocus(): void
  onFit(): void
  /**
   * Undefined hides the reset button, as for a view that can't be rearranged.
   */
  onReset: (() => void) | undefined
}

/**
 * The tooltip appears only when the detail adds something. A detail equal to the text, as when an
 * error falls back to the same general message, gives the plain words alone.
 */
const Warning = ({ text, detail }: { text: string; detail?: string | undefined }) => {
  const words = <span className="max-w-80 truncate text-xs text-error">{text}</span>
  return detail && detail !== text ? <Tooltip text={detail}>{words}</Tooltip> : words
}

/**
 * The three callbacks are gathered in act, which keeps them apart from the values that are shown.
 */
export function Toolbar({ rootCount, subcardCount, title, relations, busy, failures, ...act }: Props): ReactNode {
  const t = useText()
  const relationsLabel = () => {
    // Covers both null and a count of 0, so below this line there is at least one relation to show
    // or hide.
    if (!relations?.count) return t('mindmap.noRelations')
    return t(relations.isShown ? 'mindmap.hideRelations' : 'mindmap.showRelations', { count: relations.count })
  }
  return (
    <div
      role="toolbar"
      aria-label={t('mindmap.contextMenuTitle')}
      className="flex h-12 shrink-0 items-center gap-3 border-b border-line px-4"
    >
      <span className="truncate font-semibold">{title ?? t('mindmap.trees')}</span>
      <span className="shrink-0 text-muted tabular-nums max-sm:hidden">
        {t('mindmap.rootCountShort', { count: rootCount })}, {t('mindmap.subcardCount', { count: subcardCount })}
      </span>
      <span role="status" className="flex min-w-0 items-center gap-2 text-xs text-muted">
        {busy && (
          <>
            <Spinner size={12} />
            {busy}
          </>
        )}
      </span>
      <span role="alert" className="flex min-w-0 items-center gap-3">
        {failures.map((failure) => (
          <Warning key={failure.text} {...failure} />
        ))}
      </span>
      <span className="ml-auto flex shrink-0 items-center gap-1">
        {relations && (
          <Tooltip text={relationsLabel()}>
            <Button
              variant="secondary"
              size="sm"
              aria-pressed={relations.isShown}
              disabled={!relations.count}
              className="mr-2 aria-pressed:text-accent-text"
              onClick={relations.toggle}
            >
              <Waypoints size={14} aria-hidden />
              {t('mindmap.relations')}
              <span className="tabular-nums">{relations.count}</span>
            </Button>
          </Tooltip>
        )}
        {title !== null && (
          <IconButton icon={<Minimize2 />} label={t('mindmap.clearFocus')} onClick={act.onClearFocus} />
        )}
        <IconButton icon={<Maximize />} label={t('mindmap.fitView')} onClick={act.onFit} />
        {act.onReset && <IconButton icon={<RotateCcw />} label={t('mindmap.resetLayout')} onClick={act.onReset} />}
      </span>
    </div>
  )
}
