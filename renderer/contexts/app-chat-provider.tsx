/*
 * Holds the chat's layout together with what the screens show beside it, and hands both down
 * through one context. The layout starts from localStorage and is written back whenever it
 * changes, while the visible context lives in memory only and is emptied by the sign-out reset.
 * Actions that ask for the chat go through `ask`, which also raises `focusRequestId`; the others
 * merge their changes through `change`.
 */
import { useEffect, useState, type ReactNode } from 'react'
import { onLayoutReset } from '../core/layout-preferences.ts'
import { registerSignOutReset } from '../core/sign-out.ts'
import {
  clampChatBottomHeight,
  clampChatRightWidth,
  DEFAULT_CHAT,
  readChatLayout,
  storeChatLayout,
  type AppChatState,
} from './app-chat-layout.ts'
import { AppChatContext, type AppChatContextValue, type AppChatVisibleContext } from './app-chat.ts'

const NOTHING: AppChatVisibleContext = { document: null, cockpit: null }

/**
 * A cockpit is told from a document by its `viewId`, and null stays null. Widgets count by id,
 * type and order. A field that is not listed here does not by itself replace the object shown
 * before.
 */
const fieldsOf = (shown: AppChatVisibleContext['document'] | AppChatVisibleContext['cockpit']) =>
  JSON.stringify(
    shown && 'viewId' in shown
      ? [shown.viewId, shown.viewName, shown.visibility, shown.widgets.map(({ id, type }) => [id, type])]
      : shown && [shown.id, shown.title, shown.updatedAt],
  )

/** Keeps the place of the workspace's chat for the whole page, and over a reload. */
export function AppChatProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState(readChatLayout)
  const [visibleContext, setVisibleContext] = useState(NOTHING)
  useEffect(() => storeChatLayout(state), [state])
  // The layout is read from localStorage again, so the stored entry must be gone before this
  // listener runs.
  useEffect(() => onLayoutReset(() => setState(readChatLayout())), [])
  useEffect(() => registerSignOutReset(() => setVisibleContext(NOTHING)), [])

  const change = (changes: Partial<AppChatState>) => setState((now) => ({ ...now, ...changes }))
  // The changes are worked out from the newest state, so two toggles in a row see each other. The
  // counter comes last and rises even when the chat is open already.
  const ask = (changes: (now: AppChatState) => Partial<AppChatState>) =>
    setState((now) => ({ ...now, open: true, ...changes(now), focusRequestId: now.focusRequestId + 1 }))
  const closed = { open: false, fullscreen: false }
  /** What shows the same keeps its object, and nobody is drawn again. */
  const show = <Name extends keyof AppChatVisibleContext>(name: Name, shown: AppChatVisibleContext[Name]) =>
    setVisibleContext((now) => (fieldsOf(now[name]) === fieldsOf(shown) ? now : { ...now, [name]: shown }))

  const value: AppChatContextValue = {
    ...state,
    visibleContext,
    openChat: () => ask(() => ({})),
    closeChat: () => change(closed),
    toggleChat: () => (state.open ? change(closed) : ask(() => ({}))),
    enterFullscreen: () => ask(() => ({ fullscreen: true })),
    exitFullscreen: () => change({ fullscreen: false }),
    toggleFullscreen: () => ask(({ fullscreen }) => ({ fullscreen: !fullscreen })),
    // Choosing a side also opens the chat there and ends full screen, but leaves `focusRequestId`
    // as it is.
    setPreferredPosition: (preferredPosition) => change({ preferredPosition, open: true, fullscreen: false }),
    resize: (position, size, { bottomMaxPx } = {}) =>
      change(
        position === 'right'
          ? { rightWidthPx: clampChatRightWidth(size) }
          : { bottomHeightPx: clampChatBottomHeight(size, bottomMaxPx) },
      ),
    // The usual height is clamped as well: with `bottomMaxPx` 250 the usual 320 becomes 250.
    resetSize: (position, { bottomMaxPx } = {}) =>
      change(
        position === 'right'
          ? { rightWidthPx: DEFAULT_CHAT.rightWidthPx }
          : { bottomHeightPx: clampChatBottomHeight(DEFAULT_CHAT.bottomHeightPx, bottomMaxPx) },
      ),
    setVisibleDocument: (document) => show('document', document),
    setVisibleCockpit: (cockpit) => show('cockpit', cockpit),
  }
  return <AppChatContext value={value}>{children}</AppChatContext>
}
