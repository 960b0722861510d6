/*
 * Draws the items of her menu in two shapes with the same props, so the caller can swap one for
 * the other. The petals place a drawn panel and a button for each item around a centre, while the
 * list is plain buttons. Both hand the pressed item to onChoose and close nothing themselves, and
 * an item without an onChoose of its own is disabled in both.
 */
import { useRef, useState } from 'react'
import { FairyPanelAura, FairyPanelFrame, FairyPanelThread } from './FairyPanel.tsx'
import { FAIRY_MENU_LOOK } from './looks.ts'
import type { MenuItem } from './menu-items.ts'
import { QUARTER_ANGLES } from './paths.ts'
import { useFairyPanelAnimation } from './useFairyPanelAnimation.ts'

interface Props {
  items: readonly MenuItem[]
  onChoose(item: MenuItem): void
}

/**
 * Pixels from the centre of the petals to the point where a label is placed.
 */
const LABEL_RADIUS = 143
const STAGGER_MS = 78

/** Four petals around her. Only the one under the pointer or the keyboard moves. */
export function FairyMenuPetals({ items, onChoose }: Props) {
  const root = useRef<HTMLDivElement>(null)
  // The index of the active petal, or -1 for none.
  const [active, setActive] = useState(-1)
  useFairyPanelAnimation(root, FAIRY_MENU_LOOK, active >= 0, '[data-actif=survol]')
  return (
    <div ref={root} className="pell-petales">
      {items.map((item, quarter) => {
        // Degrees to radians. At 90 the cosine is 0 and the sine 1, so the label lies 143px below
        // the centre, as y grows downwards. Every item needs an entry in QUARTER_ANGLES, or its
        // place becomes NaN.
        const angle = (QUARTER_ANGLES[quarter]! * Math.PI) / 180
        const state = !item.onChoose ? 'inactif' : active === quarter ? 'survol' : 'normal'
        const layer = { i: quarter, q: FAIRY_MENU_LOOK[state], etatId: state } as const
        const enter = () => setActive(quarter)
        // Clears only its own mark. If petal 0 has the focus and the pointer enters petal 2, a
        // later blur of 0 must leave 2 active.
        const leave = () => setActive((now) => (now === quarter ? -1 : now))
        return (
          <div
            key={item.id}
            className="pell-petale"
            data-actif={state}
            style={{ animationDelay: `${quarter * STAGGER_MS}ms` }}
          >
            <FairyPanelAura {...layer} />
            <FairyPanelFrame {...layer} />
            <FairyPanelThread {...layer} />
            <button
              type="button"
              role="menuitem"
              disabled={!item.onChoose}
              aria-label={item.label}
              title={item.label}
              className="pell-petale-nom"
              style={{
                left: `calc(50% + ${Math.cos(angle) * LABEL_RADIUS}px)`,
                top: `calc(50% + ${Math.sin(angle) * LABEL_RADIUS}px)`,
              }}
              onClick={() => onChoose(item)}
              onPointerEnter={enter}
              onPointerLeave={leave}
              onFocus={enter}
              onBlur={leave}
            >
              {item.short}
            </button>
          </div>
        )
      })}
    </div>
  )
}

/** The same for fingers, and for whom nothing may move. */
export const FairyMenuList = ({ items, onChoose }: Props) => (
  <div className="pell-liste">
    {items.map((item) => (
      <button key={item.id} type="button" role="menuitem" disabled={!item.onChoose} onClick={() => onChoose(item)}>
        {item.label}
      </button>
    ))}
  </div>
)
