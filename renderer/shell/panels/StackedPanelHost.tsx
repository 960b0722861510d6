import { Suspense, useEffect, useRef, type ReactNode, type RefObject } from 'react'
import { usePanelStack } from '../../contexts/panel-stack.tsx'
import { usePlatform } from '../../contexts/platform.tsx'
import type { PanelStackEntry } from '../../core/panel-stack.ts'
import { useDockedRoom } from '../../ui/behaviour/docked.ts'
import { LAYERS, PORTAL } from '../../ui/behaviour/layers.ts'
import { useSwipeDismiss } from '../../ui/behaviour/useSwipeDismiss.ts'
import { usePanelEscape } from './escape.ts'
import { usePanelFocus } from './focus.ts'
import { panelMotion } from './motion.ts'
import { PanelLoading } from './PanelLoading.tsx'
import { keyOf, leaveMs, useShownStack } from './shown-stack.ts'
import { StackedPanel } from './StackedPanel.tsx'

/** One value for all panels, or one for each. */
type Each<Value> = Value | ((entry: PanelStackEntry) => Value)
const valueFor = <Value extends string | number | boolean>(value: Each<Value>, entry: PanelStackEntry) =>
  typeof value === 'function' ? value(entry) : value

interface Props {
  renderContent(entry: PanelStackEntry, goBack: () => void): ReactNode
  resolveTitle?(entry: PanelStackEntry): string
  width?: Each<number>
  /** Over the page below the top bar, over the nearest positioned ancestor, or beside each other in the page. */
  positioning?: 'fixed' | 'absolute' | 'flow'
  backdrop?: boolean
  /** Pixels between the top bar and the panels. */
  topOffset?: number
  /** Gets the function that closes all panels. */
  closeAllRef?: RefObject<(() => void) | null>
  /** Makes the titles fields. */
  onTitleChange?(entryId: string, title: string): void
  bodyClassName?: Each<string>
  bodyScrollable?: Each<boolean>
  renderHeaderMeta?(entry: PanelStackEntry): ReactNode
  renderHeaderActions?(entry: PanelStackEntry): ReactNode
}

const titleOf = ({ title }: PanelStackEntry) => title ?? ''
const paddingOf = ({ noPadding }: PanelStackEntry) => (noPadding ? '' : 'p-5')
const isPadded = ({ noPadding }: PanelStackEntry) => !noPadding

const TOP_BAR = 52
const SWIPE = 360

/** Draws the panels of the surrounding `PanelStackProvider`, the newest on top at the right edge. */
export function StackedPanelHost({ positioning = 'fixed', width = 540, topOffset = 0, ...props }: Props) {
  const { renderContent, resolveTitle = titleOf, bodyClassName = paddingOf, bodyScrollable = isPadded } = props
  const { closeAllRef, onTitleChange } = props
  const backdrop = props.backdrop ?? positioning === 'fixed'
  const { stack, popPanel, popToPanel, closeAll } = usePanelStack()
  const isMobile = usePlatform()?.isMobile ?? false
  const host = useRef<HTMLDivElement>(null)
  const room = useDockedRoom()
  const isInFlow = positioning === 'flow'
  const moving = useShownStack(stack)
  // Beside the page nothing slides: what is closed is gone.
  const state = isInFlow ? { live: stack, shown: stack, leaving: 'none' as const, entering: null } : moving
  const { shown, leaving, entering } = state
  const isBusy = leaving !== 'none' || stack.length === 0

  const goBack = () => {
    if (!isBusy) popPanel()
  }
  const closeEverything = () => {
    if (!isBusy) closeAll()
  }
  useEffect(() => {
    if (closeAllRef) closeAllRef.current = closeEverything
  })

  const top = stack.at(-1)
  const { isInOwnPortal } = usePanelFocus(host, isInFlow || !top ? null : keyOf(top), stack.map(keyOf))
  usePanelEscape(host, stack.length > 0, () => {
    if (!isInOwnPortal(document.activeElement)) goBack()
  })
  const swipe = useSwipeDismiss({
    axis: 'x',
    distance: Math.min(window.innerWidth, SWIPE),
    onDismiss: goBack,
    enabled: isMobile && !isInFlow && !isBusy && entering === null,
  })

  if (shown.length === 0) return null
  const isGoing = leaving === 'all'
  const below = isMobile ? 'calc(env(safe-area-inset-top) + 4.25rem)' : `${TOP_BAR + topOffset}px`
  const places = {
    fixed: `fixed left-0 overflow-clip ${LAYERS.sidePanel}`,
    absolute: 'absolute inset-0 overflow-clip',
    flow: 'flex h-full',
  }
  return (
    <div
      ref={host}
      {...PORTAL}
      data-testid="stacked-panel-container"
      className={`${places[positioning]} ${isInFlow ? '' : 'pointer-events-none'}`}
      style={positioning === 'fixed' ? { top: below, ...room } : undefined}
    >
      {backdrop && (
        <div
          aria-hidden
          data-testid="stacked-panel-backdrop"
          className={`pointer-events-auto absolute inset-0 animate-fade-in bg-black/40 transition-opacity ${isGoing ? 'opacity-0' : ''}`}
          style={{ transitionDuration: `${isGoing ? leaveMs(state) : 200}ms` }}
          onClick={closeEverything}
        />
      )}
      {shown.map((old, index) => {
        const entry = stack.find((live) => keyOf(live) === keyOf(old)) ?? old
        const isTop = index === shown.length - 1
        const motion = panelMotion(state, index)
        const dragged = isTop && (swipe.dragging || swipe.offset > 0)
        return (
          <StackedPanel
            key={keyOf(entry)}
            title={resolveTitle(entry)}
            accent={entry.accent}
            width={valueFor(width, entry)}
            isInFlow={isInFlow}
            isTop={isTop}
            isActive={entry === top}
            canGoBack={shown.length > 1}
            isMobile={isMobile}
            className={isInFlow ? '' : motion.className}
            style={{
              ...(!isInFlow && { zIndex: 10 + index, ...motion.style }),
              ...(dragged && { transform: `translateX(${swipe.offset}px)`, transition: 'none' }),
            }}
            bodyClassName={valueFor(bodyClassName, entry)}
            isScrollable={valueFor(bodyScrollable, entry)}
            headerMeta={props.renderHeaderMeta?.(entry)}
            headerActions={props.renderHeaderActions?.(entry)}
            onTitleChange={onTitleChange && ((title) => onTitleChange(entry.id, title))}
            onBack={goBack}
            onClose={closeEverything}
            onReturn={isTop || isBusy ? undefined : () => popToPanel(index)}
            onTouchStart={isTop ? swipe.onTouchStart : undefined}
          >
            {/* A part whose code still loads would take all panels away, and the focus with them. */}
            <Suspense fallback={<PanelLoading isBare={valueFor(bodyClassName, entry) === ''} />}>
              {renderContent(entry, goBack)}
            </Suspense>
          </StackedPanel>
        )
      })}
    </div>
  )
}
