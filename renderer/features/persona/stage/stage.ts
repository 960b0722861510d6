/*
 * Paints the last pose it was given at the last target, and publishes the result in fairyPlace for
 * others to read. setFairyPose stores a copy and asks for a frame; frames then follow one another
 * until the pose is still. setFairyTarget only stores the point, so a resting stage shows it with
 * its next frame. Nothing is drawn unless the stage is active, she is present and the page is
 * visible.
 */
import { FairyRenderer } from '../figure/renderer.ts'
import { copyFairyPose, createFairyPose, type Cutout, type FairyPose } from '../motion/pose.ts'

const SIZE = 96
const LONGEST_STEP = 0.05
const NEAR_CUTOUT = 22

/** Where she is, for what stands beside the canvas and follows her. */
export const fairyPlace = {
  cadence: 60,
  scale: 1,
  x: 0,
  y: 0,
  rot: 0,
  couche: 'avant' as 'avant' | 'arriere',
  interactive: false,
}

/** What moves her. */
export interface FairyEngine {
  /** Wants a drawing of what hides her. Ours cuts it out of the picture instead. */
  readonly wantsOccluder: boolean
  setActive(on: boolean): void
  setFairyPresent(on: boolean): void
  setFairyTarget(x: number, y: number): void
  setFairyOpacity(opacity: number): void
  setFairyPose(pose: FairyPose): void
}

interface Options {
  canvasAvant?: HTMLCanvasElement
  enService?: boolean
  onCoucheChange?(isFront: boolean): void
}

const isNear = ({ x, y, w, h }: Cutout) => {
  // The gap on each axis, 0 within the cutout's span. With a cutout from 100 to 150 and her at
  // 170, dx is 20, which on the same height is still near.
  const [dx, dy] = [
    Math.max(x - fairyPlace.x, 0, fairyPlace.x - x - w),
    Math.max(y - fairyPlace.y, 0, fairyPlace.y - y - h),
  ]
  return Math.hypot(dx, dy) < NEAR_CUTOUT
}

/** Draws her on a canvas as large as the window, for as long as she moves. */
export function createFairyStage(
  canvas: HTMLCanvasElement,
  { canvasAvant, enService = true, onCoucheChange }: Options = {},
) {
  const peintre = new FairyRenderer(canvas)
  const fit = () => {
    peintre.setViewport(window.innerWidth, window.innerHeight)
    // A canvas of another size is empty.
    peintre.resetTransientMotion()
    start()
  }
  let pose = createFairyPose()
  let isActive = enService
  let isPresent = true
  let opacity = 1
  let pending = 0
  let last: number | undefined
  let wasFront = false
  const target = { x: window.innerWidth / 2, y: window.innerHeight / 2 }

  function frame() {
    pending = 0
    const now = performance.now()
    // After a rest or a stop there is no earlier frame, so the step is 0; longer gaps count as 50
    // ms.
    const dt = Math.min(LONGEST_STEP, (now - (last ?? now)) / 1000)
    last = now
    peintre.render(pose, dt, undefined, target)
    // Without a second canvas there is no behind, so she always counts as in front.
    const couche = peintre.avantUtilise || !canvasAvant ? 'avant' : 'arriere'
    // One cutout, a list or none all become a list here. isNear still reads the place published by
    // the frame before, as the new one is written below.
    const isHidden = [pose.decoupe ?? []].flat().some(isNear)
    Object.assign(fairyPlace, {
      cadence: peintre.cadence,
      scale: peintre.lastScale,
      rot: peintre.lastRot,
      ...target,
      couche,
      interactive: couche === 'avant' && !isHidden && !pose.figure,
    })
    // Told only when the side changes, not with each frame.
    if (peintre.avantUtilise !== wasFront) onCoucheChange?.((wasFront = peintre.avantUtilise))
    // Still, she has been painted; the next pose wakes her.
    if (pose.still) last = undefined
    else start()
  }
  function start() {
    // The one gate to a new frame: callers may ask at any time, and it declines while one is
    // pending.
    if (!pending && isActive && isPresent && !document.hidden) pending = requestAnimationFrame(frame)
  }
  function stop() {
    // Forgetting the last time keeps the pause out of the first step afterwards.
    cancelAnimationFrame(pending)
    pending = 0
    last = undefined
  }
  const show = () => {
    if (isActive && isPresent) {
      peintre.resetTransientMotion()
      start()
    } else {
      // The loop has to stop before the wiping, or a pending frame would paint her again.
      stop()
      peintre.effacer()
    }
  }
  const onVisibility = () => (document.hidden ? stop() : start())
  peintre.setSize(SIZE)
  if (canvasAvant) peintre.setCanvasAvant(canvasAvant)
  fit()
  window.addEventListener('resize', fit, { passive: true })
  document.addEventListener('visibilitychange', onVisibility)

  const engine: FairyEngine = {
    wantsOccluder: false,
    setActive(on) {
      // An earlier fade may have left the canvases at 0, and she would come back unseen.
      if (on) engine.setFairyOpacity(1)
      isActive = on
      show()
    },
    setFairyPresent(on) {
      // A repeated call must not restart the motion or undo an opacity set meanwhile.
      if (on === isPresent) return
      if (on) engine.setFairyOpacity(1)
      isPresent = on
      show()
    },
    setFairyTarget: (x, y) => void Object.assign(target, { x, y }),
    setFairyOpacity(value) {
      // NaN and infinities count as fully visible; other values are held between 0 and 1.
      const wanted = Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : 1
      if (wanted === opacity) return
      opacity = wanted
      for (const sheet of [canvas, canvasAvant]) if (sheet) sheet.style.opacity = `${wanted}`
    },
    setFairyPose(next) {
      // A copy, so the caller can go on changing its own pose between two frames.
      pose = copyFairyPose(next)
      start()
    },
  }
  return {
    engine,
    peintre,
    detruire() {
      // Cancels the pending frame first, so that nothing is drawn after the last wiping.
      stop()
      window.removeEventListener('resize', fit)
      document.removeEventListener('visibilitychange', onVisibility)
      peintre.effacer()
    },
  }
}
