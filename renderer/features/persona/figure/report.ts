import type { Brush } from './brush.ts'
import { edgeState } from './edges.ts'
import { faceLight, traceFace } from './faces.ts'
import type { Figure } from './figure.ts'

/** The nearest face under a point of the screen, or -1. */
export function faceAt(figure: Figure, x: number, y: number) {
  const { lastOrder, heartNumber, mesh, px, py } = figure
  const holds = (face: number) => {
    const [a, b, c] = mesh.faces[face]!
    const side = (from: number, to: number) =>
      (px[to]! - px[from]!) * (y - py[from]!) - (py[to]! - py[from]!) * (x - px[from]!)
    const sides = [side(a, b), side(b, c), side(c, a)]
    return sides.every((value) => value >= 0) || sides.every((value) => value <= 0)
  }
  return lastOrder.findLast((face) => face !== heartNumber && holds(face)) ?? -1
}

const yes = (is: boolean) => (is ? 'oui' : 'NON')
const short = (value: number) => value.toFixed(2)

/** All that the renderer knows of one face, for whoever looks for a fault in its picture. */
export function describeFace(figure: Figure, face: number, yaw: number): string {
  const { mesh, faceCos, faceFres, faceDepth, lastRank, area, px, py, edgeOpS, size } = figure
  const corners = mesh.faces[face]
  if (!corners) return 'aucune face'
  const { cyan, violet, sky } = faceLight(figure, face)
  const middle = (values: Float64Array) => corners.reduce((sum, at) => sum + values[at]!, 0) / 3
  const edges = [...mesh.edgeFaces.entries()].filter(([, faces]) => faces.includes(face))
  return [
    `FACE ${face} (bras ${mesh.faceArm[face]})`,
    `chanfrein : ${mesh.faceChamfer[face] ? 'OUI (face fine et allongée)' : 'non'}`,
    `orientation : ${faceCos[face]! > 0 ? 'ARRIÈRE (intérieur)' : 'AVANT'}, cos ${short(faceCos[face]!)}, fresnel ${short(faceFres[face]!)}`,
    `éclairage : cyan ${short(cyan)}, violet ${short(violet)}, ciel ${short(sky)}, somme ${short(cyan + violet + sky)}`,
    `couleurs : ${mesh.faceFill[face]}, ${mesh.faceFillBack[face]}`,
    `rang de peinture : ${lastRank[face]}`,
    `centre : ${short(middle(px))}, ${short(middle(py))} ; aire ${short(area[face]!)} px² ; profondeur ${short(faceDepth[face]!)}`,
    `sommets : ${corners.join(', ')}`,
    ...edges.map(([edge, [first, second]]) => {
      const { isContour, isEligible, incidence, light, target } = edgeState(figure, edge)
      const neighbour = second < 0 ? 'BORD' : `voisine ${first === face ? second : first}`
      const state = `op ${short(edgeOpS[edge]!)}, cible ${short(target)}, incid ${short(incidence)}, éclair ${short(light)}`
      return `arête ${edge} : dièdre ${short(mesh.edgeDot[edge]!)}${isContour ? ' [SILHOUETTE]' : ''}, ${state}, éligible ${yes(isEligible)}, ${neighbour}`
    }),
    `contexte : taille ${size}, lacet ${short(yaw)}`,
  ].join('\n')
}

/** Faces that somebody has marked or points at, over all others. */
export function paintMarked(figure: Figure, { g, fill, stroke }: Brush, marked: Marked) {
  const each = (faces: readonly number[], paint: () => void) => {
    for (const face of faces) {
      if (!(figure.lastRank[face]! >= 0)) continue
      traceFace(figure, g, face)
      paint()
    }
  }
  for (const [faces, colour] of [
    [marked.green, '#2bff88'],
    [marked.red, '#ff3b3b'],
  ] as const)
    each(faces, () => {
      fill(colour, 0.45)
      stroke(colour, 1, 2)
    })
  each([marked.hovered], () => {
    fill('#ffb020', 0.28)
    stroke('#ffd166', 0.95, Math.max(1.5, 0.004 * figure.size))
  })
}

export interface Marked {
  green: readonly number[]
  red: readonly number[]
  hovered: number
}

/** The order of painting as colours, from blue behind to red in front. */
export function paintDepths(figure: Figure, { g, fill, stroke }: Brush) {
  const { lastOrder, heartNumber, size } = figure
  for (const [at, face] of lastOrder.entries()) {
    const colour = `hsl(${240 - (240 * at) / Math.max(1, lastOrder.length - 1)}, 85%, 55%)`
    if (face === heartNumber) {
      g.beginPath()
      g.arc(size / 2, size / 2, figure.heartRadius, 0, 2 * Math.PI)
      fill(colour, 1)
      continue
    }
    traceFace(figure, g, face)
    fill(colour, 1)
    stroke('#000', 0.6, 0.6)
  }
}
