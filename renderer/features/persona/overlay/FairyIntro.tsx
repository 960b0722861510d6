/*
 * Shows her speech bubble, either with a greeting for the current screen or with words sent by an
 * event. An effect builds what is spoken from the screen and the last bubble anchor in the page,
 * and the render turns it into a perch on that anchor. Beside a dialog the component first portals
 * an anchor of its own into the card, which changes isBeside and runs the effect again. A greeting
 * is marked as seen when the perch reports it shown, not when it is chosen.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useLocation } from 'react-router'
import { text, useText } from '../../../core/i18n.ts'
import { currentPellScreen } from '../../../core/persona.ts'
import type { TextKey } from '../../../core/texts.ts'
import { isSilenced } from '../stage/switches.ts'
import { FairyBubblePerch } from './FairyBubblePerch.tsx'
import type { Saying } from './FairySpeechBubble.tsx'
import { useDialogCard } from './useDialogCard.ts'

/**
 * A screen without an entry gets no greeting, but words sent by event can still be shown there.
 */
const INTROS: Partial<Record<string, readonly [message: TextKey, action: TextKey]>> = {
  login: ['pell.fairy.login.intro', 'pell.fairy.login.action'],
  register: ['pell.fairy.register.intro', 'pell.fairy.register.action'],
  'tunnel:brief': ['pell.fairy.tunnel.intro', 'pell.fairy.tunnel.action'],
}
const seenKey = (screen: string) => `pell:app-intro:${screen}`

function wasSeen(screen: string) {
  try {
    // Access to the storage can throw where the browser blocks it; the screen then counts as not
    // seen.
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
const ANCHOR = { width: 300, height: 220, gap: 24, down: 150, least: 180, edge: 8 }

function besideOf(card: HTMLElement) {
  const { left, top } = card.getBoundingClientRect()
  // A card starting at 260 leaves 236 for the width, and the anchor starts at 16. At 100 the least
  // width of 180 wins and the left edge stops at 8, so it reaches under or over the card.
  const width = Math.max(ANCHOR.least, Math.min(ANCHOR.width, left - ANCHOR.gap))
  return { width, left: Math.max(ANCHOR.edge, left - width - ANCHOR.edge), top: top + ANCHOR.down + ANCHOR.height }
}

/** What she says belongs to the screen on which she began to. Without words of its own it is that screen's greeting. */
interface Spoken {
  id: number
  screen: string | undefined
  words?: Saying
}

/** Greets once on each screen, and says what she is told to say. */
export function FairyIntro({ z }: { z: number }) {
  const t = useText()
  const { key } = useLocation()
  const card = useDialogCard()
  const [side, setSide] = useState<ReturnType<typeof besideOf>>()
  const [spoken, setSpoken] = useState<Spoken & { anchor: Element | undefined }>()
  // Numbers each saying for the key of the perch, so that new words mount a new bubble instead of
  // changing the one that stands.
  const count = useRef(0)
  const isBeside = card !== null && side !== undefined

  useEffect(() => {
    const place = () => setSide(card ? besideOf(card) : undefined)
    place()
    window.addEventListener('resize', place)
    return () => window.removeEventListener('resize', place)
  }, [card])

  useEffect(() => {
    let frame = 0
    // The one beside a dialog stands last in the page.
    const begin = (words?: Saying) => ({
      id: ++count.current,
      screen: currentPellScreen()?.id,
      ...(words && { words }),
      anchor: [...document.querySelectorAll('[data-pell-bulle]')].at(-1),
    })
    const greet = () => {
      const greeting = begin()
      const { screen } = greeting
      // Without an anchor nothing may count as new, since the bubble would have no place to stand.
      const isNew = greeting.anchor && screen && INTROS[screen] && !wasSeen(screen) && !isSilenced()
      // What is already being said on this screen stays. On another screen it gives way to the
      // greeting, or to nothing.
      setSpoken((now) => (now && now.screen === screen ? now : isNew ? greeting : undefined))
    }
    /** The new screen is drawn by then. */
    const greetSoon = () => {
      // Several calls before the next frame end in a single greeting.
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(greet)
    }
    const say = ({ detail }: WindowEventMap['quillon:pell-dire']) => {
      if (!detail.message) return
      // Told words replace whatever stands, whether or not the screen was seen or she is silenced.
      setSpoken(begin({ message: detail.message, action: detail.action ?? text('pell.fairy.menu.gotIt') }))
    }
    greetSoon()
    window.addEventListener('quillon:pell-relire', greetSoon)
    window.addEventListener('quillon:pell-dire', say)
    return () => {
      cancelAnimationFrame(frame)
      window.removeEventListener('quillon:pell-relire', greetSoon)
      window.removeEventListener('quillon:pell-dire', say)
    }
  }, [key, isBeside])

  const { id, screen = '', words, anchor } = spoken ?? {}
  const intro = INTROS[screen]
  const saying = words ?? (intro && { message: t(intro[0]), action: t(intro[1]) })
  const isGreeting = words === undefined
  const onShown = useCallback(() => {
    // Told words do not use up the greeting of their screen.
    if (isGreeting) markSeen(screen)
  }, [isGreeting, screen])
  const onLeave = useCallback(() => setSpoken(undefined), [])
  return (
    <>
      {isBeside &&
        createPortal(
          <div data-pell-bulle className="pointer-events-none fixed" style={{ ...side, zIndex: z + 1 }} />,
          card,
        )}
      {saying && anchor?.isConnected && (
        <FairyBubblePerch
          key={id}
          {...saying}
          anchor={anchor}
          isAsked={!isGreeting}
          onShown={onShown}
          onLeave={onLeave}
          onOpen={() => {
            // The bubble is dismissed first, then the keyboard goes to the element that the page
            // marks for it, if there is one.
            onLeave()
            document.querySelector<HTMLElement>('[data-pell-focus]')?.focus()
          }}
        />
      )}
    </>
  )
}
