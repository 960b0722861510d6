/*
 * Gives the chat its place to the right of the screens, below them or over them, and hands the
 * panel what it needs to change that place. The stored size passes through `useLiveSize`, and the
 * result feeds the style, the resize handle and the room that `useDocked` is told of. In
 * fullscreen on a phone the chat becomes a sheet that follows a downward swipe and closes with it.
 */
import { useState, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { useAppChat } from '../../../contexts/app-chat.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import type { Slots } from '../../../core/features.ts'
import { ErrorBoundary } from '../../../shell/ErrorBoundary.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { BESIDE_PANELS, useDocked } from '../../../ui/behaviour/docked.ts'
import { useSwipeDismiss } from '../../../ui/behaviour/useSwipeDismiss.ts'
import { chatBottomMaxHeight } from '../logic/sizes.ts'
import { AppShellChatPanel } from './AppShellChatPanel.tsx'
import { ChatPanelResizeHandle } from './handles.tsx'
import { useLiveSize } from './useLiveSize.ts'

const SWIPED = 0.32
/** Of a panel above the chat, with the top bar. */
const LEAST_PANEL = 340

/**
 * Stands outside the component to keep one identity: with a new function per render
 * `useSyncExternalStore` would unsubscribe and subscribe again each time.
 */
function subscribe(changed: () => void) {
  window.addEventListener('resize', changed)
  return () => window.removeEventListener('resize', changed)
}

/** The chat beside the screens, below them, or over them. */
export default function DockedChat({ effectivePosition, forcedBottom, fullscreen, ...setting }: Slots['chat']) {
  const t = useText()
  const { rightWidthPx, bottomHeightPx, focusRequestId, visibleContext, ...chat } = useAppChat()
  const { closeChat, setPreferredPosition, toggleFullscreen, resize, resetSize } = chat
  const { pathname } = useLocation()
  // Part of the `resetKey` below, so a retry gives the error boundary a new key, just as a change
  // of path does.
  const [tries, setTries] = useState(0)
  const isPhone = Boolean(usePlatform()?.isMobile)
  const windowHeight = useSyncExternalStore(subscribe, () => window.innerHeight)
  // Fullscreen alone makes no sheet: off the phone the chat then fills the layout with `flex-1`,
  // and swiping is disabled.
  const isSheet = isPhone && fullscreen
  const swipe = useSwipeDismiss({
    axis: 'y',
    distance: windowHeight,
    threshold: SWIPED,
    onDismiss: closeChat,
    enabled: isSheet,
  })
  const isRight = effectivePosition === 'right'
  const bottomMax = chatBottomMaxHeight(forcedBottom, windowHeight)
  const limits = isRight ? { min: 320, max: 640 } : { min: 220, max: bottomMax }
  // The stored height may come from a taller window, so it is capped before it is used: 600 stored
  // with a maximum of 450 gives 450. The stored width is passed on as it is.
  const [size, setSize] = useLiveSize(isRight ? rightWidthPx : Math.min(bottomHeightPx, bottomMax), (next) =>
    resize(effectivePosition, next, { bottomMaxPx: bottomMax }),
  )
  // A panel keeps so much of its height that it can be read, and the chat its last lines.
  const bottomRoom = Math.min(size, Math.max(0, windowHeight - LEAST_PANEL))
  // Fullscreen claims no room. A height of 500 in a window of 800 is told as 460, since 340 stay
  // for the panel above; in a window of 300 it is told as 0 and not as a negative number.
  useDocked(isRight ? 'right' : 'bottom', fullscreen ? 0 : isRight ? size : bottomRoom)
  // The sheet is moved and never sized. Its transition is off while a finger drags, or it would
  // lag behind, and on again to let it glide once released. Docked, only one dimension is set; the
  // layout gives the other.
  const style = isSheet
    ? {
        transform: `translateY(${swipe.offset}px)`,
        transition: swipe.dragging ? 'none' : 'transform 0.42s cubic-bezier(0.32, 0.72, 0, 1)',
        ...(swipe.offset > 0 && { borderRadius: '18px 18px 0 0' }),
      }
    : fullscreen
      ? undefined
      : isRight
        ? { width: size }
        : { height: size }
  return (
    <div
      {...BESIDE_PANELS}
      // Over the screens it is all that there is.
      role={fullscreen ? 'main' : 'complementary'}
      aria-label={t('appChat.panelAria')}
      style={style}
      className={`flex min-h-0 min-w-0 ${isRight && !fullscreen ? '' : 'flex-col'} ${isSheet ? 'fixed inset-0 z-40 overflow-clip bg-surface pt-[env(safe-area-inset-top)] pb-[env(safe-area-inset-bottom)]' : fullscreen ? 'flex-1' : 'shrink-0'}`}
    >
      {!fullscreen && (
        <ChatPanelResizeHandle
          position={effectivePosition}
          size={{ now: size, ...limits }}
          onSize={setSize}
          onReset={() => {
            // Null takes back the live size, so that the reset one can show in its place.
            setSize(null)
            resetSize(effectivePosition, { bottomMaxPx: bottomMax })
          }}
        />
      )}
      {/* A chat that crashes leaves the screen beside it as it is. */}
      <ErrorBoundary
        resetKey={`${pathname} ${tries}`}
        fallback={
          <div onTouchStart={swipe.onTouchStart} className="flex min-h-0 flex-1 flex-col">
            <PaneFailed
              title={t('errorBoundary.unexpectedError')}
              description={t('errorBoundary.recoveryHint')}
              onRetry={() => setTries(tries + 1)}
            />
          </div>
        }
      >
        <AppShellChatPanel
          {...setting}
          visible={visibleContext}
          focusRequest={focusRequestId}
          dock={{
            position: effectivePosition,
            isForced: forcedBottom,
            isFull: fullscreen,
            isPhone,
            onPosition: setPreferredPosition,
            onFull: toggleFullscreen,
            onClose: closeChat,
            onGrab: isSheet ? swipe.onTouchStart : undefined,
          }}
        />
      </ErrorBoundary>
    </div>
  )
}
