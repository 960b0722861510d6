/*
 * Paints one triangle at a time, as layers over a single traced path: body, waves and reflections,
 * then the coloured lights. Lattice, edges and glints follow on top. A 2D canvas knows no depth
 * and later paint covers earlier paint, so the faces have to come from behind to the front.
 */
import { paintDisc, type Brush } from './brush.ts'
import { paintEdge } from './edges.ts'
import { CYAN_LIGHT, SKY_LIGHT, VIEW, VIOLET_LIGHT, type Figure } from './figure.ts'
import type { Glints } from './glints.ts'
import type { SliceGrid } from './grid.ts'
import { css, dot, times, type Rgb } from './vectors.ts'

const { max, min, round, sin } = Math

/**
 * Paints nothing itself; the path stays current for the fills and strokes that follow.
 */
export function traceFace({ mesh, px, py }: Figure, g: CanvasRenderingContext2D, face: number) {
  const [a, b, c] = mesh.faces[face]!
  g.beginPath()
  g.moveTo(px[a]!, py[a]!)
  g.lineTo(px[b]!, py[b]!)
  g.lineTo(px[c]!, py[c]!)
  g.closePath()
}

/** The three lights on the side of a face that we see. */
export function faceLight(figure: Figure, face: number) {
  // Turned round for a face that looks away, so its inner side is lit.
  const seen = times(figure.normals[face]!, figure.faceCos[face]! > 0 ? -1 : 1)
  return {
    cyan: max(0, dot(seen, CYAN_LIGHT)) ** 3,
    violet: max(0, dot(seen, VIOLET_LIGHT)) ** 3,
    sky: max(0, dot(seen, SKY_LIGHT)) ** 2.5,
  }
}

function fillFace(figure: Figure, { g, fill, stroke }: Brush, face: number, isBack: boolean) {
  const { quality, faceFres, faceTheta, normals, t, mesh } = figure
  const fresnel = faceFres[face]!
  // With the default quality a back face goes from 0.56 to 0.91 as fresnel rises from 0 to 1, a
  // front face from 0.95 to 0.99.
  const alpha = isBack
    ? quality.backAlpha * (0.8 + 0.5 * fresnel)
    : min(1, quality.frontAlpha + fresnel * (1 - quality.frontAlpha) * 0.8)
  // Reaches from 0.3 to 1.45, which is why the channels are capped at 255 below.
  const brightness = 0.3 + fresnel ** 1.8 * 1.15
  const colour = css(figure.tintOf(face, isBack).map((value) => round(min(255, value * brightness))) as unknown as Rgb)
  traceFace(figure, g, face)
  fill(colour, alpha)
  // Closes the hairlines between neighbours.
  stroke(colour, alpha, max(0.5, quality.fillFloorPx))

  // Zero for back faces, so they get no reflection here and none from paintSpec.
  const shine = isBack ? 0 : max(0, dot(normals[face]!, VIEW.half))
  const spec = shine ** 24 * 0.35 + shine ** 6 * 0.05
  const wave =
    isBack || !quality.wave ? 0 : (0.5 + 0.5 * sin(2 * faceTheta[face]! - 1.1 * t)) ** 6 * (0.1 + 0.22 * fresnel)
  const { cyan, violet, sky } = faceLight(figure, face)
  if (wave > 0.015) fill('#7d95ff', min(0.6, 1.6 * wave))
  if (spec > 0.015) fill('#ccdaff', min(0.42, spec))
  if (mesh.faceChamfer[face]) {
    // Never below 0.62, so chamfers stand out even unlit. The colour covers first and is then
    // added once more to brighten it.
    const glow = min(1, 0.62 + 0.9 * (cyan + violet + sky))
    const light = violet > cyan + sky ? '#d9c2ff' : '#bfeaff'
    fill(light, min(0.95, glow))
    fill(light, 0.35 * glow, true)
  }
  if (cyan > 0.03) fill('#86dfff', min(0.55, 0.55 * cyan))
  if (violet > 0.03) fill('#cf9fff', min(0.5, 0.5 * violet))
  if (sky > 0.03) fill('#a9e6ff', min(0.5, 0.45 * sky))
  // Only the narrow part of the reflection goes on to paintSpec.
  return shine ** 24
}

function paintSpec(figure: Figure, brush: Brush, face: number, shine: number) {
  // Maps a shine of 0.1 to 0 and 0.65 or more to 1; 0.375 gives 0.5.
  const k = min(1, (shine - 0.1) / 0.55)
  if (k <= 0.01) return
  const { mesh, px, py, size } = figure
  const [a, b, c] = mesh.faces[face]!
  const [x, y] = [(px[a]! + px[b]! + px[c]!) / 3, (py[a]! + py[b]! + py[c]!) / 3]
  const stops = [
    [0, `rgba(238,244,255,${0.42 * k})`],
    [1, 'rgba(238,244,255,0)'],
  ] as const
  // At size 120 and k 0.5 the radius is 3.6 times 0.8, so 2.88. The minimum of 2 applies before
  // that factor.
  paintDisc(brush, [x, y, max(2, 0.03 * size) * (0.6 + 0.4 * k)], stops, true)
  figure.lastCounts.specs++
}

/** A face with all that lies on it: its lattice, its edges, its reflections. */
export function paintFace(figure: Figure, brush: Brush, grid: SliceGrid, glints: Glints, face: number) {
  const { quality, lastCounts } = figure
  const isBack = figure.faceCos[face]! > 0
  lastCounts.faces++
  const shine = fillFace(figure, brush, face, isBack)
  // Counts only when grid.paint reports that it drew something.
  if (quality.grid && grid.strength > 0.02 && grid.paint(brush, face, isBack)) lastCounts.grid++
  // One enabled kind is enough to enter; edges of a disabled kind have a target of 0 and fade out
  // by themselves.
  if (quality.contour || quality.creases) for (const edge of figure.edgesOf[face]!) paintEdge(figure, brush, edge)
  if (quality.spec) paintSpec(figure, brush, face, shine)
  glints.paint(brush, face)
}
