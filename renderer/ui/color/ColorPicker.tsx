/*
 * Offers preset colours, a popover for a colour of one's own, and a button that clears. A preset
 * or a clear goes to the owner at once through `report`. The sliders change only `working`, which
 * reaches the owner when it is applied. `working` starts again from `value` whenever the owner
 * passes another one.
 */
import { Pipette, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../IconButton.tsx'
import { Tooltip } from '../Tooltip.tsx'
import { useScrollEdgeFade } from '../behaviour/useScrollEdgeFade.ts'
import { ColorPopover } from './ColorPopover.tsx'
import { COLOR_PRESETS, hexToHsv, hsvToHex, isHexColor, normalizeHexColor, type Hsv } from './hex.ts'

interface Props {
  value: string | null
  onChange(color: string | null): void
  presets?: string[]
  clearable?: boolean
  disabled?: boolean
  /**
   * The edge of the button with which the popover lines up.
   */
  align?: 'left' | 'right'
  size?: 'md' | 'sm'
  labels?: { current?: string; apply?: string; custom?: string; clear?: string }
  /** What a preset is called; without it, its code. */
  nameOf?(preset: string): string
  className?: string
}

/**
 * A null or malformed value starts from the first preset, so the sliders have a colour to stand
 * on.
 */
const startFrom = (value: string | null) => {
  const hex = normalizeHexColor(value)
  return { hex, hsv: hexToHsv(hex) }
}

export function ColorPicker({
  value,
  onChange,
  presets = COLOR_PRESETS,
  labels = {},
  nameOf = String,
  ...look
}: Props) {
  const { clearable = true, disabled = false, align = 'left', size = 'md', className = '' } = look
  const t = useText()
  const root = useRef<HTMLDivElement>(null)
  const fade = useScrollEdgeFade()
  const button = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  const [known, setKnown] = useState(value)
  // Keeps the slider values beside the code, which cannot give them back: at value 0 each hue is
  // #000000, and a hue read from that would jump to 0.
  const [working, setWorking] = useState(() => startFrom(value))
  // Compared during the render, not in an effect, so React renders again before the old colour can
  // show. Noting the new value first is what ends the repetition.
  if (value !== known) {
    setKnown(value)
    setWorking(startFrom(value))
  }

  // Upper case on both sides lets a preset match however it is written. A malformed value counts
  // as no colour: no preset is pressed and clearing is disabled.
  const current = isHexColor(value) ? value.toUpperCase() : null
  const custom = labels.custom ?? t('colorPicker.custom')
  const side = size === 'md' ? 'h-7' : 'h-6'
  const report = (color: string | null) => {
    if (disabled) return
    // Needed when the pressed preset is already the value: `value` then stays the same, and
    // nothing else would drop a colour left unfinished in the popover.
    if (color) setWorking(startFrom(color))
    onChange(color)
  }
  return (
    <div ref={root} className={className}>
      <div
        ref={fade.ref}
        style={fade.style}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- nothing in it takes the focus and could scroll it
        tabIndex={disabled ? 0 : undefined}
        className="-m-1 flex items-center gap-1.5 overflow-x-auto p-1 [scrollbar-width:none]"
      >
        {presets.map((preset) => (
          <Tooltip key={preset} text={nameOf(preset)}>
            <button
              type="button"
              aria-label={nameOf(preset)}
              aria-pressed={preset.toUpperCase() === current}
              disabled={disabled}
              className={`quillon-swatch ${size === 'md' ? 'size-7' : 'size-6'}`}
              style={{ background: preset }}
              onClick={() => report(preset)}
            />
          </Tooltip>
        ))}
        <Tooltip text={custom}>
          <button
            ref={button}
            type="button"
            aria-label={custom}
            aria-haspopup="dialog"
            aria-expanded={open}
            disabled={disabled}
            className={`flex shrink-0 items-center gap-1.5 rounded-md border border-line px-1.5 text-muted transition hover:border-line-strong hover:text-ink disabled:opacity-40 ${side}`}
            onClick={() => setOpen(!open)}
          >
            <span className="h-3 w-4 rounded-xs" style={{ background: working.hex }} />
            <Pipette size={12} aria-hidden />
          </button>
        </Tooltip>
        {clearable && (
          <IconButton
            size="sm"
            icon={<X />}
            label={labels.clear ?? t('common.clear')}
            disabled={disabled || !current}
            onClick={() => report(null)}
          />
        )}
      </div>
      {open && (
        <ColorPopover
          picker={root}
          button={button}
          align={align}
          disabled={disabled}
          labels={{
            custom,
            current: labels.current ?? t('colorPicker.current'),
            apply: labels.apply ?? t('common.apply'),
          }}
          {...working}
          onWork={(hsv: Hsv) => setWorking({ hex: hsvToHex(hsv), hsv })}
          onApply={() => {
            // The first time that the owner hears of the sliders' colour.
            if (!disabled) onChange(working.hex)
            setOpen(false)
            // The apply button disappears with the popover, and the focus would be lost with it.
            button.current?.focus()
          }}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  )
}
