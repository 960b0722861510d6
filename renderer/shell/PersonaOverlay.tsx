import { useEffect, useState, useSyncExternalStore } from 'react'
import { pellSurfaces, pellWish, type PellSurface } from '../core/persona.ts'
import { useStore } from '../core/store.ts'
import { Slot } from './Slot.tsx'

declare module '../core/features.ts' {
  interface Slots {
    /** The animated persona, on its layer; `sortie` while it takes its leave. */
    persona: { z: number; sortie: boolean }
  }
}

const EXIT_MS = 1800
const SMALLEST_VIEWPORT = '(min-width: 1024px)'
const STILL = '(prefers-reduced-motion: reduce)'

/** Whether this window has room and leave for the animated persona; `?pell=` in the page's address overrules a robot. */
export function isPersonaSceneEnabled(): boolean {
  if (pellWish === 'off' || (pellWish === null && navigator.webdriver)) return false
  return window.matchMedia(SMALLEST_VIEWPORT).matches && !window.matchMedia(STILL).matches
}

/** A window can be widened, and the wish for rest can change, while the persona could be there. */
function onRoomChange(react: () => void) {
  const queries = [SMALLEST_VIEWPORT, STILL].map((query) => window.matchMedia(query))
  for (const query of queries) query.addEventListener('change', react)
  return () => {
    for (const query of queries) query.removeEventListener('change', react)
  }
}

/** The surface on the screen, and for a moment the one that just left it. */
function useLingeringSurface(): { surface: PellSurface; leaving: boolean } | null {
  const current = useStore(pellSurfaces).at(-1) ?? null
  const [last, setLast] = useState(current)
  if (current && current !== last) setLast(current)
  useEffect(() => {
    if (current) return
    const timer = setTimeout(() => setLast(null), EXIT_MS)
    return () => clearTimeout(timer)
  }, [current])
  return last && { surface: last, leaving: current === null }
}

/** Draws the assistant's persona over the screens that host it, once some feature offers its scene. */
export function PersonaOverlay() {
  const enabled = useSyncExternalStore(onRoomChange, isPersonaSceneEnabled)
  const shown = useLingeringSurface()
  return enabled && shown && <Slot name="persona" z={shown.surface.z} sortie={shown.leaving} />
}
