/*
 * Paints one frame of the light that runs along edges. Each course in view gets a blurred halo and
 * a short streak per pulse; the streaks are stroked together at the end, and then the nodes'
 * rectangles are wiped. Only the halos outlive a frame: places follow from the time alone, so
 * frames may be skipped.
 */
import type { InternalNode, ReactFlowStoreApi } from '@xyflow/react'
import type { Course } from './courses.ts'

/**
 * The ellipse reaches 20 by 4 from the middle, which leaves 16 on every side for the blur to fade
 * out.
 */
const HALO = { width: 72, height: 40 }
const halos = new Map<string, HTMLCanvasElement>()

/** Blurring is what costs: it is done once a colour, and copied from then on. */
function haloOf(color: string): HTMLCanvasElement {
  const known = halos.get(color)
  if (known) return known
  const halo = Object.assign(document.createElement('canvas'), HALO)
  const context = halo.getContext('2d')!
  context.filter = 'blur(6px)'
  context.fillStyle = color
  context.ellipse(HALO.width / 2, HALO.height / 2, 20, 4, 0, 0, 2 * Math.PI)
  context.fill()
  halos.set(color, halo)
  return halo
}

export function pointAt(curve: number[], part: number): [number, number] {
  // Weights of a cubic Bézier: at 0.5 they are 1/8, 3/8, 3/8 and 1/8.
  const rest = 1 - part
  const [a, b, c, d] = [rest ** 3, 3 * part * rest ** 2, 3 * part ** 2 * rest, part ** 3]
  const at = (axis: 0 | 1) => a * curve[axis]! + b * curve[axis + 2]! + c * curve[axis + 4]! + d * curve[axis + 6]!
  return [at(0), at(1)]
}

export type View = ReturnType<ReactFlowStoreApi['viewportStore']['getState']>

interface Scene {
  courses: Iterable<Course>
  nodes: Iterable<InternalNode>
  view: View
  /** Points of the canvas for one of the page. */
  scale: number
}

/** All pulses of one moment, in seconds. */
export function drawPulses(context: CanvasRenderingContext2D, { courses, nodes, view, scale }: Scene, now: number) {
  const [x, y, zoom] = view.transform
  const near = scale * zoom
  const isSeen = (left: number, top: number, right: number, bottom: number) =>
    right * zoom + x > 0 && left * zoom + x < view.width && bottom * zoom + y > 0 && top * zoom + y < view.height

  context.resetTransform()
  context.clearRect(0, 0, context.canvas.width, context.canvas.height)
  // Two pieces, one within the other, have softer ends than one.
  const lights = [10, 22].map((reach) => ({ reach, path: new Path2D() }))
  for (const { curve, color, period, pulses, strength, phase } of courses) {
    const [[x0, y0], [x1, y1]] = [pointAt(curve, 0), pointAt(curve, 1)]
    // Only the ends are tested, so the margin must hold the bulge: a loop's control points lie 175
    // to the left, which draws its middle about 131 that way.
    if (!isSeen(Math.min(x0, x1) - 150, Math.min(y0, y1) - 50, Math.max(x0, x1) + 50, Math.max(y0, y1) + 50)) continue
    for (let pulse = 0; pulse < pulses; pulse++) {
      // With a period of 2.4 and two pulses, 1.2 seconds and no phase put them at 0.5 and 0.
      const way = ((now + phase) / period + pulse / pulses) % 1
      const fade = Math.min(1, way * 10, (1 - way) * 10)
      for (const { reach, path } of lights) {
        // Turns a length into a part of the way: a reach of 10 between ends 200 apart is 0.05 to
        // either side.
        const share = (reach * fade) / Math.max(1, Math.hypot(x1 - x0, y1 - y0))
        const [from, to] = [Math.max(0, way - share), Math.min(1, way + share)]
        path.moveTo(...pointAt(curve, from))
        for (let part = 1; part <= 4; part++) path.lineTo(...pointAt(curve, from + ((to - from) * part) / 4))
      }
      const [[atX, atY], [nextX, nextY]] = [pointAt(curve, way), pointAt(curve, way + 0.01)]
      const turn = Math.atan2(nextY - atY, nextX - atX)
      const [cos, sin] = [near * Math.cos(turn), near * Math.sin(turn)]
      context.setTransform(cos, sin, -sin, cos, (atX * zoom + x) * scale, (atY * zoom + y) * scale)
      context.globalAlpha = strength * fade
      context.drawImage(haloOf(color), -HALO.width / 2, -HALO.height / 2)
    }
  }
  // Streaks and nodes share the graph's coordinates, so this one transform serves both the strokes
  // and the wiping after them.
  context.setTransform(near, 0, 0, near, x * scale, y * scale)
  context.globalAlpha = 0.25
  context.strokeStyle = 'white'
  context.lineWidth = 2
  for (const { path } of lights) context.stroke(path)
  // The pulses lie over everything: they pass behind a node because its place is wiped.
  for (const { internals, measured } of nodes) {
    const { x: left, y: top } = internals.positionAbsolute
    const [width, height] = [measured.width ?? 0, measured.height ?? 0]
    if (isSeen(left, top, left + width, top + height)) context.clearRect(left, top, width, height)
  }
}
