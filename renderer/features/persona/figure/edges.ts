/*
 * Decides how brightly each edge shines and strokes it. edgeState derives a target from the
 * geometry of the frame, lightEdges eases the stored opacity towards it, and paintEdge draws from
 * what was stored. Points, normals and face cosines must therefore be up to date before lightEdges
 * runs, and lightEdges before the painting.
 */
import type { Brush } from './brush.ts'
import { CYAN_LIGHT, SKY_LIGHT, VIEW, VIOLET_LIGHT, type Figure } from './figure.ts'
import { apply, clamp, css, dot, mixed, times, unit, type Rgb } from './vectors.ts'

const { abs, max, min, sin } = Math
const LIT_CYAN: Rgb = [150, 225, 255]
const LIT_VIOLET: Rgb = [232, 162, 255]
const WHITE: Rgb = [255, 255, 255]

/** What an edge wants to shine with, and why, as a report can tell it. */
export function edgeState(figure: Figure, edge: number) {
  const { mesh, quality, vd, faceCos, armL, edgeTheta, distance, scale, t } = figure
  const [first, second] = mesh.edgeFaces[edge]!
  const [from, to] = mesh.edges[edge]!
  // A negative second number means that the edge has one face only.
  const [isFront, isOtherFront] = [faceCos[first]! <= 0, second >= 0 && faceCos[second]! <= 0]
  // An outline is where one face looks at us and the other away; an edge with a single face is one
  // when that face looks at us.
  const isContour = second < 0 ? isFront : isFront !== isOtherFront
  const normal = unit(apply(armL[mesh.vertArm[from]!]!, mesh.edgeN[edge]!))
  const towards = dot(normal, VIEW.fwd)
  const seen = times(normal, towards > 0 ? -1 : 1)
  const cyan = max(0, dot(seen, CYAN_LIGHT)) ** 3
  const violet = max(0, dot(seen, VIOLET_LIGHT)) ** 3
  const sky = max(0, dot(seen, SKY_LIGHT)) ** 2.5
  const light = cyan + violet + 0.7 * sky
  const isSharp = isFront && isOtherFront && mesh.edgeDot[edge]! < 0.6
  const isLit = mesh.edgeDot[edge]! < 0.94 && light > 0.28 && (isFront || isOtherFront)
  // Away from outlines both faces look the same way, so either rule only passes edges whose two
  // faces look at us. A sharp edge needs no light, a flatter one does.
  const isCrease = !isContour && second >= 0 && (isSharp || isLit)
  const incidence = (1 - abs(towards)) ** 2.2
  const radius = mesh.R * scale
  // Depth behind the nearest point of the sphere around the figure. The fade is 1 there, 0.85 at
  // the middle and would be 0.35 at the far side, where 0.4 stops it.
  const behind = (vd[from]! + vd[to]!) / 2 - (distance - radius)
  const fade = clamp(1.35 - behind / (2 * radius), 0.4, 1)
  // The sixth power leaves narrow crests: 1 at the top, about 0.016 halfway.
  const wave = (0.5 + 0.5 * sin(2 * edgeTheta[edge]! - 1.1 * t)) ** 6
  const wanted = min(1, ((0.15 + 0.85 * incidence ** 1.6) * (0.6 + 1.1 * wave) + 0.7 * light) * fade)
  const isEligible = (isContour && quality.contour) || (isCrease && quality.creases)
  const target = isEligible && wanted >= 0.13 ? wanted : 0
  return { isContour, isEligible, incidence, light, target, lights: [cyan, violet, sky] as const }
}

/** Moves the light on every edge towards what it wants to be. */
export function lightEdges(figure: Figure) {
  // Closes 95% of the gap in 0.05 seconds at any frame rate: two steps of 0.025 each leave 0.224
  // of it, together 0.05.
  const share = 1 - 0.05 ** (20 * figure.dt)
  const { edgeOpS, edgeLit, lastCounts } = figure
  figure.brightEdges = []
  for (const edge of figure.mesh.edges.keys()) {
    const { target, isContour, lights } = edgeState(figure, edge)
    // Adds to the counts without resetting them.
    if (target) lastCounts[isContour ? 'contours' : 'creases']++
    edgeOpS[edge]! += (target - edgeOpS[edge]!) * share
    edgeLit.set(lights, edge * 3)
    if (edgeOpS[edge]! > 0.5) figure.brightEdges.push(edge)
  }
}

export function paintEdge(figure: Figure, { g, stroke }: Brush, edge: number) {
  const opacity = figure.edgeOpS[edge]!
  if (opacity < 0.03) return
  const { size, quality, px, py, edgeLit } = figure
  const [a, b] = figure.mesh.edges[edge]!
  const [cyan, violet, sky] = [edgeLit[edge * 3]!, edgeLit[edge * 3 + 1]!, edgeLit[edge * 3 + 2]!]
  // At size 120 this is 1.32, held down to 0.88 by a floor setting of 1.1; at size 40 it is 0.44,
  // raised to 0.5.
  const base = clamp(0.011 * size, 0.5, 0.8 * quality.edgeFloorPx)
  const glow = min(1.1, 1.4 * (cyan + violet + 0.7 * sky) + max(0, opacity - 0.6)) * min(1, size / 230)
  const width = base * (1 + glow) * min(1, 0.3 + 1.5 * opacity)
  const colour = mixed(mixed(figure.edgeColour[edge]!, LIT_CYAN, cyan + sky), LIT_VIOLET, violet)
  const style = css(colour)
  g.beginPath()
  g.moveTo(px[a]!, py[a]!)
  g.lineTo(px[b]!, py[b]!)
  // Wide, faint strokes go first and the core over them. The path survives each stroke, so it is
  // traced once.
  if (opacity > 0.3) stroke(style, 0.12 * opacity, 2.8 * width, true)
  if (opacity > 0.55) stroke(style, 0.07 * opacity, 5 * width, true)
  stroke(style, min(1, opacity), width)
  if (width > 1.3) stroke(css(mixed(colour, WHITE, 0.45)), min(1, 1.1 * opacity), max(0.7, 0.42 * width))
  if (opacity <= 0.5) return
  // Runs from 0 to 1 over the upper half: opacity 0.75 gives 0.5, hence alphas of 0.275 and 0.675.
  const excess = (opacity - 0.5) / 0.5
  stroke('#6fd8ff', min(0.55, 0.55 * excess), 2 * width, true)
  stroke('#bff0ff', min(1, 1.35 * excess), 0.85 * base, true)
}
