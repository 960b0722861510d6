/*
 * Puts the persona's canvas into the body of the page and runs her drawing for as long as the
 * component is mounted. The overlays appear once a frame has been reached after the start, and not
 * while sortie is set.
 */
import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useLocation } from 'react-router'
import { pellWish, readArrivalPoint } from '../../core/persona.ts'
import { FairyCtaLayer } from './overlay/FairyCtaLayer.tsx'
import { FairyIntro } from './overlay/FairyIntro.tsx'
import { FairyOrbMenu } from './overlay/FairyOrbMenu.tsx'
import { startFairyScene } from './scene/scene.ts'
import { createFairyStage } from './stage/stage.ts'
import { isSwitchedOff } from './stage/switches.ts'
import { useDocking } from './useDocking.ts'
import { useRelay } from './useRelay.ts'

/** Draws her and lets her move, until the returned function ends both. */
function bringToLife(canvas: HTMLCanvasElement, onReady: () => void) {
  // Without a start onReady is never called, so the canvas stays empty and the overlays stay away.
  // A failure below ends the same way.
  if (isSwitchedOff('nofairy')) return undefined
  try {
    const stage = createFairyStage(canvas)
    const endScene = startFairyScene(stage.engine, readArrivalPoint(pellWish) ?? undefined)
    const pending = requestAnimationFrame(onReady)
    return () => {
      // Cancelled first, so that no state is set after the end. The scene ends before the stage,
      // whose engine it runs on.
      cancelAnimationFrame(pending)
      endScene()
      stage.detruire()
    }
  } catch (error) {
    console.warn('[pell] peintre indisponible', error)
    return undefined
  }
}

/** The persona on her layer, for as long as a screen hosts her. */
export default function PellFairyScene({ z, sortie }: { z: number; sortie: boolean }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const [isReady, setReady] = useState(false)
  // While the menu is open the scene rises to z + 2, above the orb menu at z + 1; otherwise it
  // lies at z.
  const [isMenuOpen, setMenuOpen] = useState(false)
  const { key } = useLocation()

  // Runs once for each mounting, and the function that bringToLife returns becomes the clean-up.
  useEffect(() => (canvas.current ? bringToLife(canvas.current, () => setReady(true)) : undefined), [])
  useEffect(() => {
    const onMenu = ({ detail }: WindowEventMap['quillon:pell-menu']) => setMenuOpen(detail.open)
    window.addEventListener('quillon:pell-menu', onMenu)
    return () => window.removeEventListener('quillon:pell-menu', onMenu)
  }, [])
  useDocking(sortie)
  const relay = useRelay(isReady, key)

  return (
    <>
      {createPortal(
        <>
          <div
            aria-hidden
            className="pell-scene"
            data-part={sortie || undefined}
            style={{ zIndex: isMenuOpen ? z + 2 : z }}
          >
            <canvas ref={canvas} className="absolute inset-0" />
          </div>
          <span
            ref={relay}
            aria-hidden
            data-pell-relais=""
            className="pointer-events-none fixed size-px"
            style={{ zIndex: z }}
          />
        </>,
        document.body,
      )}
      {isReady && !sortie && (
        <>
          <FairyCtaLayer />
          <FairyOrbMenu z={z + 1} />
          <FairyIntro z={z} />
        </>
      )}
    </>
  )
}
