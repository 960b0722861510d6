/*
 * Draws the shell around one widget: a header, an optional bar of step buttons, and a padded body
 * in which the children render behind an error boundary. The same header content goes into a drag
 * handle while editing and into a plain bar otherwise. The callbacks passed in decide which
 * controls appear, so a caller withdraws a feature by leaving its callback out. Context tells the
 * body whether the header already shows the title, and the density provider inside the boundary
 * measures the room that header and steps leave over.
 */
import {
  ArrowDown,
  ArrowUp,
  Copy,
  EyeOff,
  FoldVertical,
  GripVertical,
  Lock,
  Settings2,
  Trash2,
  UnfoldVertical,
} from 'lucide-react'
import { useId, type KeyboardEvent, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { ErrorBoundary } from '../../../shell/ErrorBoundary.tsx'
import { oneStopBox } from '../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { IsWidgetNamedContext, WidgetDensityProvider, WidgetNameContext } from '../kit/density.tsx'
import { KEYBOARD_MOVE_VECTORS } from '../logic/steps.ts'

/**
 * Undefined means there is nothing to do: a header button is then left out, while a step button
 * keeps its place and is disabled.
 */
type Act = (() => void) | undefined

export interface WidgetFrameProps {
  title: string
  /** Shown although nothing can be arranged. */
  showHeader?: boolean
  /** While arranging: the header is the handle. */
  editing?: boolean
  onDuplicate?: Act
  onConfigure?: Act
  onRemove?: Act
  /**
   * Makes the header a tab stop and brings its hidden hint. Without it the key handler returns at
   * once and the handle can't be focused with Tab.
   */
  onKeyboardMove?: ((dx: number, dy: number) => void) | undefined
  /** The buttons of a single column; one without a use is absent. */
  column?: { onMoveUp: Act; onMoveDown: Act; onShrink: Act; onGrow: Act } | undefined
  /**
   * Adds a note to the header and nothing else: the widget is still drawn, and without a header
   * the note isn't seen.
   */
  isHiddenOnMobile?: boolean
  lockedBy?: string | undefined
  /** A new value gives a widget that has failed another chance. */
  resetKey?: unknown
  children: ReactNode
}

/** Around every widget: its name and handle, and a wall that keeps its failures to itself. */
export function CockpitWidgetFrame(props: WidgetFrameProps) {
  const { title, editing = false, showHeader = false, column, lockedBy, isHiddenOnMobile, resetKey, children } = props
  const { onDuplicate, onConfigure, onRemove, onKeyboardMove } = props
  const t = useText()
  // Ties the handle to its hidden hint through aria-describedby, which may point at hidden text.
  // The id has to be unique because many frames share a page.
  const hint = useId()
  const onKeyDown = (event: KeyboardEvent) => {
    // Undefined for a key that moves nothing. Apart from Space and Enter such a key keeps its
    // default, so Tab still leaves the handle.
    const vector = KEYBOARD_MOVE_VECTORS[event.key]
    // The keys of its buttons stay theirs.
    if (!onKeyboardMove || event.target !== event.currentTarget) return
    // Space lifts things elsewhere. Here it would scroll the widget out of sight.
    if (vector || event.key === ' ' || event.key === 'Enter') event.preventDefault()
    if (vector) onKeyboardMove(...vector)
    // Goes to the first button present, which is duplicate if it is offered; with no buttons
    // nothing happens. The default was prevented above, so the same Enter doesn't also press the
    // button it lands on.
    if (event.key === 'Enter') event.currentTarget.querySelector('button')?.focus()
  }
  const actions = [
    { label: t('cockpit.widgets.duplicate'), icon: <Copy />, act: onDuplicate },
    { label: t('cockpit.widgets.configure'), icon: <Settings2 />, act: onConfigure },
    { label: t('cockpit.widgets.remove'), icon: <Trash2 />, act: onRemove },
  ].filter(({ act }) => act)
  // Doesn't depend on editing: passing column is enough to show the bar. All four stay in it, so
  // the buttons don't shift under the finger when one reaches its limit.
  const steps = column && [
    { label: t('cockpit.widgets.moveUp'), icon: <ArrowUp />, act: column.onMoveUp },
    { label: t('cockpit.widgets.moveDown'), icon: <ArrowDown />, act: column.onMoveDown },
    { label: t('cockpit.widgets.shorter'), icon: <FoldVertical />, act: column.onShrink },
    { label: t('cockpit.widgets.taller'), icon: <UnfoldVertical />, act: column.onGrow },
  ]
  const content = (
    <>
      {editing && <GripVertical size={14} className="shrink-0 text-faint" aria-hidden />}
      {onKeyboardMove && (
        <span id={hint} hidden>
          {t('cockpit.widgets.keyboardMoveHint')}
        </span>
      )}
      <span className="min-w-0 flex-1 truncate font-semibold">{title}</span>
      {isHiddenOnMobile && (
        <span className="flex items-center gap-1 text-xs text-muted">
          <EyeOff size={12} aria-hidden />
          {t('cockpit.widgets.cfg.common.hiddenOnMobile')}
        </span>
      )}
      {lockedBy && (
        <span
          role="img"
          aria-label={t('cockpit.presence.editingBy', { name: lockedBy })}
          className="flex max-w-32 items-center gap-1 truncate rounded-full border border-line px-2 text-xs text-muted"
        >
          <Lock size={10} className="shrink-0" aria-hidden />
          {lockedBy}
        </span>
      )}
      {actions.length > 0 && (
        <span role="toolbar" aria-label={title} className="cockpit-no-drag flex shrink-0">
          {actions.map(({ label, icon, act }) => (
            <IconButton key={label} size="sm" icon={icon} label={label} onClick={act} />
          ))}
        </span>
      )}
    </>
  )
  // A lock brings out the header even if nobody asked for one, because the holder's name is drawn
  // there. The body relies on this flag too: with a header the name it receives is empty, without
  // one it is the title, so the name isn't said twice.
  const hasHeader = editing || showHeader || lockedBy !== undefined
  const bar = 'flex h-10 shrink-0 items-center gap-2 px-3'
  return (
    // Thirty buttons of a feed would stand between two widgets.
    <div
      {...oneStopBox}
      role="group"
      aria-label={title}
      className={`cockpit-widget-shell ${editing ? 'cockpit-widget-shell-editing' : ''}`}
    >
      {editing ? (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- arrow keys do what a drag does
        <div
          role="group"
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- see above
          tabIndex={onKeyboardMove ? 0 : undefined}
          data-handle={onKeyboardMove && ''}
          aria-label={t('cockpit.widgets.dragHandle', { title })}
          aria-describedby={onKeyboardMove ? hint : undefined}
          onKeyDown={onKeyDown}
          className={`cockpit-widget-drag ${bar} cursor-grab border-b border-line bg-elevated pr-1.5`}
        >
          {content}
        </div>
      ) : (
        hasHeader && <div className={`cockpit-widget-static-header ${bar}`}>{content}</div>
      )}
      {steps && (
        <div
          role="toolbar"
          aria-label={t('cockpit.widgets.dragHandle', { title })}
          className="cockpit-no-drag flex shrink-0 justify-center gap-1 border-b border-line py-1"
        >
          {steps.map(({ label, icon, act }) => (
            <IconButton key={label} icon={icon} label={label} disabled={!act} onClick={act} />
          ))}
        </div>
      )}
      <div className="flex min-h-0 flex-1 flex-col p-4">
        <ErrorBoundary
          resetKey={resetKey}
          fallback={
            <PaneEmpty title={t('cockpit.widgets.unavailable')} description={t('cockpit.widgets.unavailableDesc')} />
          }
        >
          <IsWidgetNamedContext value={hasHeader}>
            <WidgetNameContext value={hasHeader ? '' : title}>
              <WidgetDensityProvider>{children}</WidgetDensityProvider>
            </WidgetNameContext>
          </IsWidgetNamedContext>
        </ErrorBoundary>
      </div>
    </div>
  )
}
