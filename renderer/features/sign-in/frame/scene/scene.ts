/*
 * Builds a lit scene in an element, in the order its parts need: renderer and canvas, camera,
 * figures and pointer, then a first fit, and only then the ticker and listeners. Each tick adds
 * its seconds to the shared time, eases the pointer, moves lights and dust by it and draws the
 * lights before the dust. A resize refits renderer and camera but keeps the figures as arranged at
 * the start.
 */
import { Camera } from 'ogl'
import { createRenderer, isDrawnByProcessor } from './canvas.ts'
import { createDust } from './dust.ts'
import { arrangeFigures, isSmall, scaleOf } from './figures.ts'
import { createLights } from './lights.ts'
import { easedShare } from './motion.ts'
import { startTicker } from './ticker.ts'

const POINTER_SHARE = 0.025

/** Where the pointer is in an element, from -1 to 1 on each axis, followed at leisure. */
function createPointer(container: HTMLElement) {
  const aim = { x: 0, y: 0 }
  const offset = { x: 0, y: 0 }
  return {
    offset,
    follow({ clientX, clientY }: MouseEvent) {
      const box = container.getBoundingClientRect()
      const within = (value: number) => Math.min(1, Math.max(-1, value))
      // The listener is on the window, so the pointer may be outside the box and is clamped. With
      // left 100, width 400 and clientX 400, this gives (0.75 - 0.5) * 2 = 0.5.
      aim.x = within(((clientX - box.left) / box.width - 0.5) * 2)
      aim.y = within(-((clientY - box.top) / box.height - 0.5) * 2)
    },
    move(seconds: number) {
      const share = easedShare(POINTER_SHARE, seconds)
      offset.x += (aim.x - offset.x) * share
      offset.y += (aim.y - offset.y) * share
    },
  }
}

/** Draws the moving lights into an element and gives the function that takes them away; nothing where they can't be. */
export function startScene(container: HTMLElement): (() => void) | undefined {
  const { clientWidth: width, clientHeight: height } = container
  const renderer = width && height ? createRenderer(width, height) : undefined
  if (!renderer) return undefined
  const { gl } = renderer
  container.append(gl.canvas)

  const camera = new Camera(gl, { near: 0.1, far: 100 })
  camera.position.z = 10
  const { bodies, dust: layers } = arrangeFigures(width, height)
  const lights = createLights(renderer, camera, bodies, scaleOf(width))
  const dust = createDust(renderer, camera, layers)
  const pointer = createPointer(container)

  let time = 0
  const draw = (seconds: number) => {
    time += seconds
    pointer.move(seconds)
    const { x, y } = pointer.offset
    lights.move(time, { x: (x * renderer.width) / 2, y: (y * renderer.height) / 2 })
    dust.move(seconds, pointer.offset)
    lights.draw()
    dust.draw()
  }
  const fit = () => {
    // One unit of the scene is one CSS pixel with the origin in the middle, so in draw an offset
    // of 0.5 at width 800 becomes 200 units.
    const [right, top] = [container.clientWidth / 2, container.clientHeight / 2]
    renderer.setSize(right * 2, top * 2)
    camera.orthographic({ left: -right, right, top, bottom: -top })
    // A new size empties the canvas, also while everything rests.
    draw(0)
  }
  fit()

  const stopTicker = startTicker(draw, isDrawnByProcessor(gl) ? 10 : 30)
  window.addEventListener('resize', fit, { passive: true })
  if (!isSmall(width)) window.addEventListener('mousemove', pointer.follow, { passive: true })
  return () => {
    // The ticker stops first, so no tick draws into a lost context.
    stopTicker()
    window.removeEventListener('resize', fit)
    window.removeEventListener('mousemove', pointer.follow)
    gl.canvas.remove()
    // Frees everything that was made with it.
    gl.getExtension('WEBGL_lose_context')?.loseContext()
  }
}
