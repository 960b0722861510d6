/*
 * Puts drag handles on the edge of the panel and on its two side columns. Each notes at the start
 * where the pointer and the size were, works out sizes from there, and reports them through a
 * callback without storing them. Keys are looked up in a table of target sizes, and `onKey`
 * returns whether the key was one of them.
 */
import { useRef } from 'react'
import { useText } from '../../../core/i18n.ts'
import {
  clampColumn,
  DEFAULT_SIZES,
  dragChannels,
  KEY_STEP,
  LEAST,
  MOST,
  RAIL,
  withChannelsWidth,
  type ChannelsDrag,
  type ChatPanelSizes,
} from '../logic/sizes.ts'
import { ResizeHandle } from '../../../ui/ResizeHandle.tsx'

interface PanelProps {
  position: 'right' | 'bottom'
  size: { now: number; min: number; max: number }
  onSize(size: number): void
  onReset(): void
}

/** On the edge of the whole panel, towards the page. */
export function ChatPanelResizeHandle({ position, size, onSize, onReset }: PanelProps) {
  const t = useText()
  // Measuring from the start keeps rounding and clamping from adding up over a drag. Begun at 900
  // with a size of 400, a pointer at 850 gives 400 + 900 - 850 = 450.
  const start = useRef({ at: 0, size: 0 })
  const isRight = position === 'right'
  const { now, min, max } = size
  // Drag and keys both pass through here, so a step beyond the limits ends on them: with a maximum
  // of 640, 655 becomes 640.
  const resize = (next: number) => onSize(Math.min(max, Math.max(min, Math.round(next))))
  // The panel lies right or below and its handle on the opposite edge, so moving left or up makes
  // it larger.
  const keys: Record<string, number> = {
    [isRight ? 'ArrowLeft' : 'ArrowUp']: now + KEY_STEP,
    [isRight ? 'ArrowRight' : 'ArrowDown']: now - KEY_STEP,
    Home: min,
    End: max,
  }
  return (
    <ResizeHandle
      label={t(isRight ? 'appChat.resizeWidthAria' : 'appChat.resizeHeightAria')}
      axis={isRight ? 'x' : 'y'}
      value={size}
      onStart={(at) => (start.current = { at, size: now })}
      onDrag={(at) => resize(start.current.size + start.current.at - at)}
      onKey={(key) => {
        const next = keys[key]
        if (next !== undefined) resize(next)
        return next !== undefined
      }}
      onReset={onReset}
    />
  )
}

interface ColumnProps {
  sizes: ChatPanelSizes
  onSizes(changes: Partial<ChatPanelSizes>): void
}

/** Between the conversations and the messages: dragged far to the left it leaves the rail. */
export function ChannelsHandle({ sizes, onSizes }: ColumnProps) {
  const t = useText()
  // Replaced with each move by what `dragChannels` returns, because a single drag can turn the
  // column into the rail.
  const drag = useRef<ChannelsDrag>(null)
  const isRail = sizes.spaceNavMode === 'rail'
  const { channelsWidthPx: width } = sizes
  // A rail has no width to step through, so its keys only open the column.
  const keys: Record<string, number> = isRail
    ? { ArrowRight: DEFAULT_SIZES.channelsWidthPx, End: MOST }
    : { ArrowLeft: width - KEY_STEP, ArrowRight: width + KEY_STEP, Home: LEAST, End: MOST }
  return (
    <ResizeHandle
      label={t(isRail ? 'appChat.resizeNavigationToExpandAria' : 'appChat.resizeChannelsAria')}
      axis="x"
      {...(!isRail && { value: { now: width, min: LEAST, max: MOST } })}
      onStart={(at) => (drag.current = { isRail, offset: (isRail ? RAIL : width) - at, low: 0 })}
      onDrag={(at) => {
        // No drag is under way before `onStart` or after `onEnd`.
        if (!drag.current) return
        const next = dragChannels(drag.current, at)
        drag.current = next.drag
        // Not every move yields new sizes.
        if (next.sizes) onSizes(next.sizes)
      }}
      onEnd={(at) => {
        const last = drag.current
        drag.current = null
        // Let go at or below `LEAST` while still a column, it settles on exactly `LEAST`; a rail
        // stays a rail.
        if (last && !last.isRail && at + last.offset <= LEAST) onSizes(withChannelsWidth(LEAST))
      }}
      onKey={(key) => {
        const next = keys[key]
        if (next !== undefined) onSizes(withChannelsWidth(next))
        return next !== undefined
      }}
      onReset={() => onSizes({ channelsWidthPx: DEFAULT_SIZES.channelsWidthPx, spaceNavMode: 'expanded' })}
    />
  )
}

/**
 * The members stand to the right of this handle, so left widens and right narrows, the reverse of
 * `ChannelsHandle`.
 */
export function MembersHandle({ sizes, onSizes }: ColumnProps) {
  const t = useText()
  const start = useRef({ at: 0, size: 0 })
  const { membersWidthPx: width } = sizes
  const resize = (size: number) => onSizes({ membersWidthPx: clampColumn(size) })
  const keys: Record<string, number> = {
    ArrowLeft: width + KEY_STEP,
    ArrowRight: width - KEY_STEP,
    Home: LEAST,
    End: MOST,
  }
  return (
    <ResizeHandle
      label={t('appChat.resizeMembersAria')}
      axis="x"
      value={{ now: width, min: LEAST, max: MOST }}
      onStart={(at) => (start.current = { at, size: width })}
      onDrag={(at) => resize(start.current.size + start.current.at - at)}
      onKey={(key) => {
        if (keys[key] !== undefined) resize(keys[key])
        return keys[key] !== undefined
      }}
      onReset={() => resize(DEFAULT_SIZES.membersWidthPx)}
    />
  )
}
