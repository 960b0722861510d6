/*
 * Renders a message as one button with a drawn bubble behind its text. The text comes first: an
 * observer measures the button, the size becomes an outline, and the three panel layers are drawn
 * on it once the bubble is open. Pointer and focus switch the look and are reported to the parent,
 * which decides about opening, leaving and what a press does.
 */
import { useEffect, useRef, useState, type CSSProperties } from 'react'
import { useText } from '../../../core/i18n.ts'
import { bubblePath, splitMessage } from './bubble-shape.ts'
import { FairyPanelAura, FairyPanelFrame, FairyPanelThread } from './FairyPanel.tsx'
import { FAIRY_BUBBLE_LOOK, type FairyPanelState } from './looks.ts'
import { useFairyPanelAnimation } from './useFairyPanelAnimation.ts'

const OPENING = { duration: 620, easing: 'cubic-bezier(0.2, 0.82, 0.3, 1)' }
/** From a small seed near its upper right corner to its whole shape. */
const SHAPES = [
  { offset: 0, opacity: 0, transform: 'translate(32%, -34%) scale(0.08, 0.1)' },
  { offset: 0.32, opacity: 1, transform: 'translate(14%, -16%) scale(0.5, 0.34)' },
  { offset: 0.6558, opacity: 1, transform: 'translate(-1%, 1%) scale(1.03, 0.94)' },
  { offset: 1, opacity: 1, transform: 'none' },
]

export interface Saying {
  message: string
  action: string
}

interface Props extends Saying {
  /**
   * Only the width is given; the height follows from the text and is measured.
   */
  width: number
  /** Until then it holds its place, for her to bring it there. */
  isOpen: boolean
  /**
   * Stops the panel's animation and marks the button with data-part; removing it is left to the
   * parent.
   */
  isLeaving: boolean
  onPress(): void
  onHold(isHeld: boolean): void
}

/** Each word appears a moment after the one before, and her name is marked. What a hard space holds together stays so. */
const Words = ({ text, name }: { text: string; name: string }) =>
  text.split(' ').map((word, at) => (
    <span
      // oxlint-disable-next-line react/no-array-index-key -- a word is its place
      key={at}
      className={word.replace(/\P{L}+$/u, '') === name ? 'pell-bulle-mot pell-bulle-moi' : 'pell-bulle-mot'}
      style={{ '--pell-rang': at } as CSSProperties}
    >
      {at > 0 && ' '}
      {word}
    </span>
  ))

/** What she says, as a button whose press answers her. */
export function FairySpeechBubble({ message, action, width, isOpen, isLeaving, onPress, onHold }: Props) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  // Undefined until the observer first reports, and until then no panel is drawn.
  const [box, setBox] = useState<readonly [number, number]>()
  const [state, setState] = useState<FairyPanelState>('normal')
  useFairyPanelAnimation(button, FAIRY_BUBBLE_LOOK, isOpen && box !== undefined && !isLeaving)
  useEffect(() => {
    const element = button.current
    if (!element) return
    // The offset sizes ignore transforms. A bounding rectangle taken during the opening would give
    // the shrunken size, at the start 0.08 of the width.
    const sizes = new ResizeObserver(() => setBox([element.offsetWidth, element.offsetHeight]))
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [])
  useEffect(() => {
    // Plays each time isOpen turns true. Nothing is kept after the end, so the last shape has to
    // be the resting one.
    if (isOpen) button.current?.animate(SHAPES, OPENING)
  }, [isOpen])
  // Returns a handler, so that the look and the parent always hear of the same change.
  const hold = (isHeld: boolean) => () => {
    setState(isHeld ? 'survol' : 'normal')
    onHold(isHeld)
  }
  const [title, rest] = splitMessage(message)
  const name = t('pell.fairy.name')
  // The quarter is fixed at 0, so it only settles the seed and the thread's offset; the outline
  // comes from shape.
  const look = { i: 0, q: FAIRY_BUBBLE_LOOK[state], etatId: state } as const
  // Outline and box come from the same measurement, so a change in the text's height redraws both
  // together.
  const shape = isOpen && box && { chemin: bubblePath(...box), boite: box }
  return (
    <button
      ref={button}
      type="button"
      data-pell-bulle-cible=""
      data-pell-ouverte={isOpen || undefined}
      data-actif={state}
      data-part={isLeaving || undefined}
      className="pell-bulle"
      style={{ width }}
      onClick={onPress}
      onPointerEnter={hold(true)}
      onPointerLeave={hold(false)}
      onFocus={hold(true)}
      onBlur={hold(false)}
    >
      {shape && (
        <span className="pell-bulle-fond" aria-hidden>
          <FairyPanelAura {...look} {...shape} />
          <FairyPanelFrame {...look} {...shape} isPlain />
          <FairyPanelThread {...look} {...shape} />
        </span>
      )}
      <span className="pell-bulle-texte">
        <span className="pell-bulle-nom">{name}</span>
        <span className="pell-bulle-titre">
          <Words text={title} name={name} />
        </span>
        {rest && <span className="pell-bulle-suite">{rest}</span>}
        <span className="pell-bulle-action">{action} →</span>
      </span>
    </button>
  )
}
