import { useEffect, useRef, useState } from 'react'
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
  width: number
  isLeaving: boolean
  onPress(): void
  onHold(isHeld: boolean): void
}

/** What she says, as a button whose press answers her. */
export function FairySpeechBubble({ message, action, width, isLeaving, onPress, onHold }: Props) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [box, setBox] = useState<readonly [number, number]>()
  const [state, setState] = useState<FairyPanelState>('normal')
  useFairyPanelAnimation(button, FAIRY_BUBBLE_LOOK, box !== undefined && !isLeaving)
  useEffect(() => {
    const element = button.current
    if (!element) return
    const sizes = new ResizeObserver(() => setBox([element.offsetWidth, element.offsetHeight]))
    sizes.observe(element)
    element.animate(SHAPES, OPENING)
    return () => sizes.disconnect()
  }, [])
  const hold = (isHeld: boolean) => () => {
    setState(isHeld ? 'survol' : 'normal')
    onHold(isHeld)
  }
  const [title, rest] = splitMessage(message)
  const name = t('pell.fairy.name')
  const look = { i: 0, q: FAIRY_BUBBLE_LOOK[state], etatId: state } as const
  const shape = box && { chemin: bubblePath(...box), boite: box }
  return (
    <button
      ref={button}
      type="button"
      data-pell-bulle-cible=""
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
        <span className="pell-bulle-titre">{title}</span>
        {rest && <span className="pell-bulle-suite">{rest}</span>}
        <span className="pell-bulle-action">{action} →</span>
      </span>
    </button>
  )
}
