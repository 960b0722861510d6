import { useId, type KeyboardEvent, type MouseEventHandler, type ReactNode } from 'react'
import { isContextMenuKey, keyboardMenuAnchor } from './menu/keyboard.ts'

type Strengths = [rest: number, hover: number, border: number, glow: number]

/** The four washes of a tint's colour, and the hairline along the card's top edge. */
const tintOf = (name: string, colour: string, [rest, hover, border, glow]: Strengths, line = 20) => ({
  '--team-card-tint': `rgb(${colour} / ${rest})`,
  '--team-card-tint-hover': `rgb(${colour} / ${hover})`,
  '--team-card-border-hover': `rgb(${colour} / ${border})`,
  '--team-card-glow': `rgb(${colour} / ${glow})`,
  '--team-card-line': `color-mix(in srgb, var(--quillon-${name}) ${line}%, transparent)`,
})

const TINTS = {
  sky: tintOf('sky', '56 189 248', [0.01, 0.03, 0.15, 0.06]),
  indigo: tintOf('indigo', '99 102 241', [0.015, 0.04, 0.18, 0.08]),
  violet: tintOf('violet', '139 92 246', [0.012, 0.035, 0.16, 0.07]),
  amber: {
    '--team-card-tint': 'rgb(180 140 60 / 0.045)',
    '--team-card-tint-hover': 'rgb(190 150 70 / 0.09)',
    '--team-card-border-hover': 'rgb(200 160 70 / 0.35)',
    '--team-card-glow': 'rgb(190 150 70 / 0.16)',
    '--team-card-line': 'color-mix(in srgb, var(--quillon-amber) 25%, transparent)',
  },
  emerald: tintOf('emerald', '52 211 153', [0.01, 0.03, 0.15, 0.06]),
  rose: tintOf('rose', '244 63 94', [0.01, 0.03, 0.15, 0.06]),
  slate: tintOf('slate', '148 163 184', [0.008, 0.025, 0.12, 0.05], 12),
  cyan: tintOf('cyan', '6 182 212', [0.01, 0.03, 0.15, 0.06]),
}

interface Props {
  children: ReactNode
  onClick?(): void
  onContextMenu?: MouseEventHandler<HTMLDivElement>
  /** Its place in a list: each card enters a moment after the one before. */
  index?: number
  tint?: keyof typeof TINTS
  tintVars?: Record<`--team-card-${string}`, string>
  className?: string
  disabled?: boolean
  ring?: boolean
  padding?: string
}

/** The cards of a long list come with the tenth: nobody waits for them. */
const LAST_TO_WAIT = 10

function onFaceKey(event: KeyboardEvent<HTMLElement>, onClick: () => void, hasMenu: boolean) {
  const face = event.currentTarget
  if (hasMenu && isContextMenuKey(event)) {
    event.preventDefault()
    const { x, y } = keyboardMenuAnchor(face)
    face.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX: x, clientY: y }))
  } else if (event.key === 'Enter' || event.key === ' ') {
    event.preventDefault()
    onClick()
  }
}

/** A card that can be pressed as a whole and still holds controls of its own. */
export function PremiumCard({ children, onClick, onContextMenu, index = 0, tint = 'indigo', ...look }: Props) {
  const { tintVars, className = '', disabled = false, ring = false, padding = 'p-4' } = look
  const contentId = useId()
  const state = disabled ? 'pointer-events-none opacity-60' : onClick ? 'cursor-pointer' : ''
  return (
    <div
      role="presentation"
      onClick={disabled || !onClick ? undefined : () => onClick()}
      onContextMenu={disabled ? undefined : onContextMenu}
      className={`team-card animate-card-enter ${ring ? 'team-card-ring' : ''} ${state} ${className}`}
      style={{ ...TINTS[tint], ...tintVars, animationDelay: `${Math.min(index, LAST_TO_WAIT) * 50}ms` }}
    >
      <span aria-hidden className="team-card-shine" />
      <span aria-hidden className="team-card-shine-secondary" />
      <span aria-hidden className="team-card-edge" />
      {onClick && (
        // The button lies behind the content: one around it would hide the card's controls from screen readers.
        <div
          role="button"
          tabIndex={disabled ? -1 : 0}
          aria-disabled={disabled || undefined}
          aria-labelledby={contentId}
          data-nonnative-button-reason="card-with-nested-actions"
          className="team-card-face"
          onKeyDown={disabled ? undefined : (event) => onFaceKey(event, onClick, Boolean(onContextMenu))}
        />
      )}
      <div id={contentId} className={`relative flex h-full flex-col ${padding}`}>
        {children}
      </div>
    </div>
  )
}
