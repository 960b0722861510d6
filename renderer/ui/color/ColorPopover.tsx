/*
 * Shows the working colour with two sliders, a square for saturation and value and a strip for
 * hue. It keeps no colour of its own: each move goes out through `onWork` as a whole HSV, and
 * comes back as new `hex` and `hsv` props. Applying and closing are left to the picker too.
 */
import { Check } from 'lucide-react'
import { useRef, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../core/i18n.ts'
import { useAnchored, useOutsidePress } from '../behaviour/anchored.ts'
import { useEscapeToClose } from '../behaviour/escape.ts'
import { IconButton } from '../IconButton.tsx'
import { keepPressesInside, PORTAL } from '../behaviour/layers.ts'
import { useTabOut } from '../behaviour/tab-out.ts'
import { ColorSlider } from './ColorSlider.tsx'
import { hsvToHex, type Hsv } from './hex.ts'
import { placeColorPopover, POPOVER_WIDTH } from './placement.ts'

interface Props {
  picker: RefObject<HTMLElement | null>
  button: RefObject<HTMLElement | null>
  align: 'left' | 'right'
  disabled: boolean
  labels: { current: string; custom: string; apply: string }
  /** The working colour: its text, and the point of the sliders that it stands for. */
  hex: string
  hsv: Hsv
  onWork(hsv: Hsv): void
  onApply(): void
  onClose(): void
}

/**
 * Stops at the ends instead of wrapping, so a step to the right at hue 360 stays there.
 */
const limit = (value: number, most = 1) => Math.min(most, Math.max(0, value))

export function ColorPopover({ picker, button, align, disabled, labels, hex, hsv, ...actions }: Props) {
  const { onWork, onApply, onClose } = actions
  const t = useText()
  const popover = useRef<HTMLDivElement>(null)
  useAnchored(popover, button, (box) => placeColorPopover(box, align))
  // The picker counts as inside too: a press on its button would otherwise close the popover, and
  // the click after it would open it again.
  useOutsidePress([picker, popover], onClose)
  useTabOut(popover, button, onClose)
  useEscapeToClose(true, () => {
    onClose()
    // Escape puts the focus back on the button; closing by a press outside leaves it alone.
    button.current?.focus()
  })
  // Value runs upwards but y downwards, hence the flips: a value of 0.25 puts the thumb at y 0.75.
  // For hue, right and up both add, 3.6 degrees a step or 36 with Shift.
  const { h, s, v } = hsv
  // Goes into the body, where no ancestor of the picker can clip it.
  return createPortal(
    <div
      ref={popover}
      {...PORTAL}
      role="dialog"
      aria-label={labels.custom}
      className="quillon-dropdown fixed flex animate-menu-in flex-col gap-3 p-3"
      style={{ width: POPOVER_WIDTH, zIndex: 100_000 }}
      {...keepPressesInside}
    >
      <div className="flex items-center gap-2.5">
        <span className="size-8 shrink-0 rounded-md border border-line-strong" style={{ background: hex }} />
        <span className="min-w-0 flex-1 truncate text-xs text-muted">{labels.current}</span>
        <IconButton variant="primary" icon={<Check />} label={labels.apply} disabled={disabled} onClick={onApply} />
      </div>
      <ColorSlider
        label={labels.custom}
        now={s * 100}
        max={100}
        x={s}
        y={1 - v}
        color={hex}
        className="quillon-color-square"
        style={{ backgroundColor: `hsl(${h} 100% 50%)` }}
        onPoint={(x, y) => onWork({ h, s: x, v: 1 - y })}
        onStep={(x, y) => onWork({ h, s: limit(s + x), v: limit(v - y) })}
      />
      <ColorSlider
        label={t('colorPicker.hue')}
        now={h}
        max={360}
        x={h / 360}
        color={hsvToHex({ h, s: 1, v: 1 })}
        className="quillon-color-strip"
        onPoint={(x) => onWork({ h: x * 360, s, v })}
        onStep={(x, y) => onWork({ h: limit(h + (x - y) * 360, 360), s, v })}
      />
    </div>,
    document.body,
  )
}
