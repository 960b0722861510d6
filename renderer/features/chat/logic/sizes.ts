/** How wide the columns of the chat are. */
export interface ChatPanelSizes {
  channelsWidthPx: number
  membersWidthPx: number
  spaceNavMode: 'expanded' | 'rail' | 'hidden'
}

export const LEAST = 132
export const MOST = 280
export const RAIL = 54
export const KEY_STEP = 16
const RAIL_LEFT_AT = 64
const MOVES_TO_COLLAPSE = 2

export const DEFAULT_SIZES: ChatPanelSizes = { channelsWidthPx: 172, membersWidthPx: 176, spaceNavMode: 'expanded' }
const STORED_AS = 'quillon_app_chat_panel_sizes'

export const clampColumn = (width: number) => Math.min(MOST, Math.max(LEAST, Math.round(width)))

function widthFrom(value: unknown, fallback: number) {
  const width = typeof value === 'string' ? Number.parseInt(value, 10) : value
  return typeof width === 'number' && Number.isFinite(width) ? clampColumn(width) : fallback
}

export function readChatPanelSizes(): ChatPanelSizes {
  try {
    const stored = JSON.parse(localStorage.getItem(STORED_AS) ?? '{}') as Record<string, unknown>
    const mode = stored['spaceNavMode']
    return {
      channelsWidthPx: widthFrom(stored['channelsWidthPx'], DEFAULT_SIZES.channelsWidthPx),
      membersWidthPx: widthFrom(stored['membersWidthPx'], DEFAULT_SIZES.membersWidthPx),
      spaceNavMode: mode === 'rail' || mode === 'hidden' ? mode : 'expanded',
    }
  } catch {
    return DEFAULT_SIZES
  }
}

export function storeSizes(sizes: ChatPanelSizes) {
  try {
    localStorage.setItem(STORED_AS, JSON.stringify(sizes))
  } catch {
    // Full or switched off: they hold until the page is gone.
  }
}

const { channelsWidthPx: WIDTH } = DEFAULT_SIZES
const RAIL_SIZES = { channelsWidthPx: WIDTH, spaceNavMode: 'rail' } as const

/** A list narrower than it can be becomes the rail. */
export const withChannelsWidth = (width: number): Pick<ChatPanelSizes, 'channelsWidthPx' | 'spaceNavMode'> =>
  width <= LEAST ? RAIL_SIZES : { channelsWidthPx: clampColumn(width), spaceNavMode: 'expanded' }

export interface ChannelsDrag {
  isRail: boolean
  /** Between the pointer and the edge that it drags. */
  offset: number
  /** How often it was below the least width in a row. */
  low: number
}

/** One move of the pointer, `x` from the left edge of the chat. Nothing changes while the rail stays one. */
export function dragChannels(
  drag: ChannelsDrag,
  x: number,
): { drag: ChannelsDrag; sizes?: Pick<ChatPanelSizes, 'channelsWidthPx' | 'spaceNavMode'> } {
  const width = Math.round(x + drag.offset)
  if (drag.isRail) {
    if (width <= RAIL_LEFT_AT) return { drag }
    return {
      drag: { isRail: false, offset: WIDTH - x, low: 0 },
      sizes: { channelsWidthPx: WIDTH, spaceNavMode: 'expanded' },
    }
  }
  if (width > LEAST)
    return { drag: { ...drag, low: 0 }, sizes: { channelsWidthPx: clampColumn(width), spaceNavMode: 'expanded' } }
  if (drag.low + 1 >= MOVES_TO_COLLAPSE) return { drag: { isRail: true, offset: RAIL - x, low: 0 }, sizes: RAIL_SIZES }
  return { drag: { ...drag, low: drag.low + 1 }, sizes: { channelsWidthPx: LEAST, spaceNavMode: 'expanded' } }
}

/** Where the window leaves the chat below the page little room, it takes at most half. */
export const chatBottomMaxHeight = (isForced: boolean, windowHeight: number) =>
  isForced ? Math.min(520, Math.max(220, Math.floor(windowHeight * 0.48))) : 520
