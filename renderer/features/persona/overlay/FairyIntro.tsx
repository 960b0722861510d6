import { useCallback, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useLocation } from 'react-router'
import { text } from '../../../core/i18n.ts'
import { currentPellScreen } from '../../../core/persona.ts'
import type { TextKey } from '../../../core/texts.ts'
import { FairyBubblePerch } from './FairyBubblePerch.tsx'
import type { Saying } from './FairySpeechBubble.tsx'

const INTROS: Partial<Record<string, readonly [message: TextKey, action: TextKey]>> = {
  login: ['pell.fairy.login.intro', 'pell.fairy.login.action'],
  register: ['pell.fairy.register.intro', 'pell.fairy.register.action'],
  'tunnel:brief': ['pell.fairy.tunnel.intro', 'pell.fairy.tunnel.action'],
}
const seenKey = (screen: string) => `pell:app-intro:${screen}`

function wasSeen(screen: string) {
  try {
    return sessionStorage.getItem(seenKey(screen)) === '1'
  } catch {
    return false
  }
}
function markSeen(screen: string) {
  try {
    sessionStorage.setItem(seenKey(screen), '1')
  } catch {
    // Then she greets once more.
  }
}

/** Beside a dialog in the middle of the window, which may leave little room. */
const ANCHOR = { width: 300, height: 220, gap: 24, down: 150, least: 180 }

interface Spoken extends Saying {
  id: number
  screen?: string
}

/** Greets once on each screen, and says what she is told to say. */
export function FairyIntro({ z }: { z: number }) {
  const { key } = useLocation()
  const [said, setSaid] = useState<Spoken>()
  const [anchor, setAnchor] = useState<Element | null>(null)
  const [side, setSide] = useState<{ left: number; top: number; width: number }>()
  const count = useRef(0)

  useEffect(() => {
    const place = () => {
      const card = document.querySelector('[data-pell-modal-card]')?.getBoundingClientRect()
      setSide(
        card && {
          width: Math.max(ANCHOR.least, Math.min(ANCHOR.width, card.left - ANCHOR.gap)),
          left: Math.max(8, card.left - Math.max(ANCHOR.least, Math.min(ANCHOR.width, card.left - ANCHOR.gap)) - 8),
          top: card.top + ANCHOR.down + ANCHOR.height,
        },
      )
      // The one drawn for a dialog stands last in the page.
      setAnchor([...document.querySelectorAll('[data-pell-bulle]')].at(-1) ?? null)
    }
    const look = () => {
      place()
      const screen = currentPellScreen()?.id
      const intro = screen ? INTROS[screen] : undefined
      if (!screen || !intro || wasSeen(screen)) return
      setSaid({ id: ++count.current, screen, message: text(intro[0]), action: text(intro[1]) })
    }
    const say = ({ detail }: CustomEvent<Partial<Saying> | undefined>) => {
      place()
      if (detail?.message)
        setSaid({
          id: ++count.current,
          message: detail.message,
          action: detail.action ?? text('pell.fairy.menu.gotIt'),
        })
    }
    // The new screen is drawn by then.
    const frame = requestAnimationFrame(look)
    window.addEventListener('quillon:pell-relire', look)
    window.addEventListener('quillon:pell-dire', say as EventListener)
    window.addEventListener('resize', place)
    return () => {
      cancelAnimationFrame(frame)
      window.removeEventListener('quillon:pell-relire', look)
      window.removeEventListener('quillon:pell-dire', say as EventListener)
      window.removeEventListener('resize', place)
    }
  }, [key])

  const own = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (side) setAnchor(own.current)
  }, [side])

  const screen = said?.screen
  const onShown = useCallback(() => {
    if (screen) markSeen(screen)
  }, [screen])
  const onLeave = useCallback(() => setSaid(undefined), [])
  return (
    <>
      {side &&
        createPortal(
          <div ref={own} data-pell-bulle className="pointer-events-none fixed" style={{ ...side, zIndex: z + 1 }} />,
          document.body,
        )}
      {said && anchor?.isConnected && (
        <FairyBubblePerch
          key={said.id}
          {...said}
          anchor={anchor}
          isAsked={!screen}
          onShown={onShown}
          onLeave={onLeave}
          onOpen={() => {
            setSaid(undefined)
            document.querySelector<HTMLElement>('[data-pell-focus]')?.focus()
          }}
        />
      )}
    </>
  )
}
