/** Where the workspace's chat stands, and how large; `focusRequestId` grows each time somebody asks for it. */
export interface AppChatState {
  open: boolean
  preferredPosition: 'right' | 'bottom'
  fullscreen: boolean
  rightWidthPx: number
  bottomHeightPx: number
  focusRequestId: number
}

const STORED_AS = 'quillon_app_chat'
const [NARROWEST, WIDEST, LOWEST, HIGHEST] = [320, 640, 220, 520]

export const clampChatRightWidth = (width: number) => Math.min(WIDEST, Math.max(NARROWEST, Math.round(width)))

/** `maximum` is what the window leaves. */
export const clampChatBottomHeight = (height: number, maximum = HIGHEST) =>
  Math.min(Math.max(LOWEST, Math.round(maximum)), Math.max(LOWEST, Math.round(height)))

export const DEFAULT_CHAT: AppChatState = {
  open: false,
  preferredPosition: 'right',
  fullscreen: false,
  rightWidthPx: 440,
  bottomHeightPx: 320,
  focusRequestId: 0,
}

function sizeFrom(value: unknown, fallback: number, clamp: (size: number) => number) {
  const size = typeof value === 'string' ? Number.parseInt(value, 10) : value
  return typeof size === 'number' && Number.isFinite(size) ? clamp(size) : fallback
}

export function readChatLayout(): AppChatState {
  try {
    const stored = JSON.parse(localStorage.getItem(STORED_AS) ?? '{}') as Record<string, unknown>
    const flag = (name: 'open' | 'fullscreen') =>
      typeof stored[name] === 'boolean' ? stored[name] : DEFAULT_CHAT[name]
    return {
      ...DEFAULT_CHAT,
      open: flag('open'),
      fullscreen: flag('fullscreen'),
      preferredPosition: stored['preferredPosition'] === 'bottom' ? 'bottom' : 'right',
      rightWidthPx: sizeFrom(stored['rightWidthPx'], DEFAULT_CHAT.rightWidthPx, clampChatRightWidth),
      bottomHeightPx: sizeFrom(stored['bottomHeightPx'], DEFAULT_CHAT.bottomHeightPx, (px) =>
        clampChatBottomHeight(px),
      ),
    }
  } catch {
    return DEFAULT_CHAT
  }
}

/** Nothing is kept of the usual place: it would count as somebody's own. */
export function storeChatLayout({ focusRequestId: _, ...layout }: AppChatState) {
  const isUsual = Object.entries(layout).every(([name, value]) => DEFAULT_CHAT[name as keyof AppChatState] === value)
  try {
    if (isUsual) localStorage.removeItem(STORED_AS)
    else localStorage.setItem(STORED_AS, JSON.stringify(layout))
  } catch {
    // Full or switched off: the chat stands where it is until the page is gone.
  }
}
