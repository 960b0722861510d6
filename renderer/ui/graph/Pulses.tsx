import { useReactFlowStoreApi, type ReactFlowStoreApi } from '@xyflow/react'
import { use, useEffect, useRef } from 'react'
import { useMediaQuery } from '../behaviour/useMediaQuery.ts'
import { CoursesContext, type Courses } from './courses.ts'
import { drawPulses } from './pulse-drawing.ts'

/** In a smaller view nobody reads what stands in a node. */
export const LEGIBLE = 0.5

/** Runs while the page is seen: the browser asks a hidden one for no frames. */
function run(canvas: HTMLCanvasElement, courses: Courses, { viewportStore, nodesStore }: ReactFlowStoreApi) {
  const context = canvas.getContext('2d')
  if (!context) return undefined
  let last = { view: viewportStore.getState(), time: 0 }
  let frame = requestAnimationFrame(function next(time) {
    frame = requestAnimationFrame(next)
    const view = viewportStore.getState()
    const isStill = view === last.view
    // Pulses move by less than a point a frame: while nothing else moves, every second one is enough.
    if (isStill && time - last.time < 25) return
    last = { view, time }
    // Soft light needs only half of the screen's points, and each frame of a whole canvas takes 5 ms to hand over.
    const scale = devicePixelRatio / 2
    const [width, height] = [Math.ceil(view.width * scale), Math.ceil(view.height * scale)]
    // Setting a size makes a new canvas, also when it is the same size.
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
    // From afar they are tiny, and a third of a frame's work: they come back when the view rests.
    const shown = isStill || view.transform[2] > LEGIBLE ? courses.values() : []
    drawPulses(context, { courses: shown, nodes: nodesStore.getState().nodeLookup.values(), view, scale }, time / 1000)
  })
  return () => cancelAnimationFrame(frame)
}

/** Everything on a node canvas that moves by itself, on one picture: a blurred element for each would take all frames. */
export function Pulses() {
  const canvas = useRef<HTMLCanvasElement>(null)
  const courses = use(CoursesContext)
  const flow = useReactFlowStoreApi()
  const isCalm = useMediaQuery('(prefers-reduced-motion: reduce)')
  useEffect(() => (canvas.current ? run(canvas.current, courses, flow) : undefined), [isCalm, courses, flow])
  return isCalm ? null : (
    <canvas ref={canvas} className="pointer-events-none absolute inset-0 z-4 size-full" aria-hidden />
  )
}
