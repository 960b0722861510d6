/*
 * Keeps one set of clocks for each state, advances all three on every animation frame, and writes
 * what follows from them as SVG attributes on the layers that show. The resting values are read
 * from the marks on the elements and never overwritten, so each frame is worked out afresh and
 * rounding doesn't add up. The clocks live in the effect and are shared by all groups in the same
 * state; a change of its dependencies starts them again at zero.
 */
import { useEffect, type RefObject } from 'react'
import { BOX } from './paths.ts'
import type { FairyPanelLook, FairyPanelState } from './looks.ts'

const LONGEST_STEP = 0.05
const TURN = 2 * Math.PI

const newClock = () => ({ turn: 0, phase: 0, glint: 0, thread: 0, pulse: 0, seconds: 0 })

function advance(clock: ReturnType<typeof newClock>, look: FairyPanelLook, dt: number) {
  const step = dt * look.animVitesse
  clock.turn += step * look.animRotation
  clock.phase += step / look.animPeriode
  clock.glint += step / look.glintPeriode
  clock.thread += (step * look.filSens) / look.filPeriode
  clock.pulse += step / look.filPulsePeriode
  clock.seconds += dt
}

function draw(layer: Element, look: FairyPanelLook, clock: ReturnType<typeof newClock>) {
  const each = (mark: string, change: (el: Element, base: number) => void) => {
    for (const el of layer.querySelectorAll(`[data-${mark}]`)) change(el, Number(el.getAttribute(`data-${mark}`)))
  }
  each('treillis', (el, base) => el.setAttribute('patternTransform', `rotate(${(base + clock.turn).toFixed(2)})`))
  each('onde', (el, base) => {
    el.setAttribute('scale', (base * (1 + Math.sin(TURN * clock.phase) * look.animOnde)).toFixed(2))
  })
  each('glint', (el, angle) => {
    // Goes from -495 to 495 and starts over, so the glint begins and ends beyond the box.
    const far = ((clock.glint % 1) * 2 - 1) * BOX * 1.25
    el.setAttribute('gradientTransform', `rotate(${angle} ${BOX / 2} ${BOX / 2}) translate(${far.toFixed(1)} 0)`)
  })
  // One round is 1000 units: a thread at 2.25 with a base of 100 gives -350.
  each('segment', (el, base) => el.setAttribute('stroke-dashoffset', (-(clock.thread % 1) * 1000 - base).toFixed(1)))
  each('decal', (el, decal) => {
    // Two rates that don't fall into step, shifted by each element's own mark, keep the twinkle
    // from looking regular.
    const [slow, quick] = [6.2832, 10.13].map((rate) => clock.seconds * look.filScintilleHz * rate)
    const twinkle = 0.6 * Math.sin(slow! + decal * 13.7) + 0.4 * Math.sin(quick! + decal * 7.3)
    const opacity = 1 + Math.sin(TURN * (clock.pulse + decal)) * look.filPulse + twinkle * 0.2
    el.setAttribute('opacity', Math.min(1, Math.max(0, opacity)).toFixed(3))
  })
}

/**
 * Moves the panels within an element: of each group (`data-actif`) only the layers of the state that it shows. Only those
 * groups move that `isMoving` names, since a whole menu in motion takes a processor.
 */
export function useFairyPanelAnimation(
  root: RefObject<HTMLElement | null>,
  looks: Readonly<Record<FairyPanelState, FairyPanelLook>>,
  enabled: boolean,
  isMoving: string = '[data-actif]',
) {
  useEffect(() => {
    if (!enabled) return
    const clocks = { normal: newClock(), survol: newClock(), inactif: newClock() }
    let last: number | undefined
    const frame = (now: number) => {
      // The first frame has no predecessor and counts as 0. The cap keeps everything from leaping
      // after a long pause, as when the tab was hidden.
      const dt = Math.min(LONGEST_STEP, (now - (last ?? now)) / 1000)
      last = now
      for (const state of ['normal', 'survol', 'inactif'] as const) advance(clocks[state], looks[state], dt)
      for (const group of root.current?.querySelectorAll<HTMLElement>(isMoving) ?? []) {
        const state = group.dataset['actif'] as FairyPanelState
        if (!looks[state].animActive) continue
        for (const layer of group.querySelectorAll(`[data-etat="${state}"]`)) draw(layer, looks[state], clocks[state])
      }
      pending = requestAnimationFrame(frame)
    }
    let pending = requestAnimationFrame(frame)
    return () => cancelAnimationFrame(pending)
  }, [root, looks, enabled, isMoving])
}
