/*
 * Reads back the state that the last painting left in the figure and shows it for inspection:
 * which face lies under a point, what is known of a face as text, and the picture repainted with
 * marks or in depth colours. All of it rests on the screen corners in `px` and `py` and on the
 * order in `lastOrder` and `lastRank`, so the figure must have been projected and painted before.
 * A face number found by `faceAt` can go straight into `describeFace` or into `Marked.hovered`,
 * and both take its -1 for a miss.
 */
import type { Language } from '../../../core/i18n.ts'
import type { Brush } from './brush.ts'
import { edgeState } from './edges.ts'
import { faceLight, traceFace } from './faces.ts'
import type { Figure } from './figure.ts'

/** The nearest face under a point of the screen, or -1. */
export function faceAt(figure: Figure, x: number, y: number) {
  const { lastOrder, heartNumber, mesh, px, py } = figure
  const holds = (face: number) => {
    const [a, b, c] = mesh.faces[face]!
    // A cross product whose sign tells on which side of the line between two corners the point
    // lies; 0 is on the line.
    const side = (from: number, to: number) =>
      (px[to]! - px[from]!) * (y - py[from]!) - (py[to]! - py[from]!) * (x - px[from]!)
    const sides = [side(a, b), side(b, c), side(c, a)]
    // Both signs will do, because a face seen from behind has its corners running the other way
    // round on the screen. A point on an edge gives 0 there and counts as inside.
    return sides.every((value) => value >= 0) || sides.every((value) => value <= 0)
  }
  // Later in the order means nearer, hence the search from the end. The heart has a place in the
  // order but no entry in `mesh.faces`, so it must be ruled out before `holds` looks up its
  // corners.
  return lastOrder.findLast((face) => face !== heartNumber && holds(face)) ?? -1
}

/**
 * The French words are themselves the keys, so French needs no table, and `word` takes no label
 * that is absent here.
 */
const ENGLISH = {
  'aucune face': 'no face',
  bras: 'arm',
  chanfrein: 'chamfer',
  non: 'no',
  oui: 'yes',
  NON: 'NO',
  'OUI (face fine et allongée)': 'YES (thin, long face)',
  orientation: 'orientation',
  'ARRIÈRE (intérieur)': 'BACK (inside)',
  AVANT: 'FRONT',
  éclairage: 'lighting',
  ciel: 'sky',
  somme: 'sum',
  couleurs: 'colours',
  'rang de peinture': 'order of painting',
  centre: 'centre',
  aire: 'area',
  profondeur: 'depth',
  sommets: 'vertices',
  arête: 'edge',
  dièdre: 'dihedral',
  cible: 'target',
  éclair: 'light',
  éligible: 'eligible',
  BORD: 'BORDER',
  voisine: 'neighbour',
  contexte: 'context',
  taille: 'size',
  lacet: 'yaw',
  tangage: 'pitch',
}
const short = (value: number) => value.toFixed(2)

/** All that the renderer knows of one face, for whoever looks for a fault in its picture. */
export function describeFace(figure: Figure, face: number, orbit: { yaw: number; pitch: number }, language: Language) {
  const word = (french: keyof typeof ENGLISH) => (language === 'fr' ? french : ENGLISH[french])
  const colon = language === 'fr' ? ' :' : ':'
  const { mesh, faceCos, faceFres, faceDepth, lastRank, area, px, py, edgeOpS, size } = figure
  const corners = mesh.faces[face]
  // Also the way out for -1, which has no corners.
  if (!corners) return word('aucune face')
  const { cyan, violet, sky } = faceLight(figure, face)
  // The mean of the three corners on one axis: 10, 40 and 70 give 40.
  const middle = (values: Float64Array) => corners.reduce((sum, at) => sum + values[at]!, 0) / 3
  // Numbered before the filter, so that each edge keeps its index in the mesh, which `edgeState`
  // and `edgeOpS` need.
  const edges = [...mesh.edgeFaces.entries()].filter(([, faces]) => faces.includes(face))
  const lights = `cyan ${short(cyan)}, violet ${short(violet)}, ${word('ciel')} ${short(sky)}`
  const extent = `${word('aire')} ${short(area[face]!)} px², ${word('profondeur')} ${short(faceDepth[face]!)}`
  const turned = `${word('lacet')} ${short(orbit.yaw)}, ${word('tangage')} ${short(orbit.pitch)}`
  // `faceCos` is measured against the line from the eye to the face, so a value above 0 means that
  // the normal points away and the back is seen.
  return [
    `FACE ${face} (${word('bras')} ${mesh.faceArm[face]})`,
    `${word('chanfrein')}${colon} ${word(mesh.faceChamfer[face] ? 'OUI (face fine et allongée)' : 'non')}`,
    `${word('orientation')}${colon} ${word(faceCos[face]! > 0 ? 'ARRIÈRE (intérieur)' : 'AVANT')}, cos ${short(faceCos[face]!)}, fresnel ${short(faceFres[face]!)}`,
    `${word('éclairage')}${colon} ${lights}, ${word('somme')} ${short(cyan + violet + sky)}`,
    `${word('couleurs')}${colon} ${mesh.faceFill[face]}, ${mesh.faceFillBack[face]}`,
    `${word('rang de peinture')}${colon} ${lastRank[face]}`,
    `${word('centre')}${colon} ${short(middle(px))}, ${short(middle(py))}, ${extent}`,
    `${word('sommets')}${colon} ${corners.join(', ')}`,
    ...edges.map(([edge, [first, second]]) => {
      const { isContour, isEligible, incidence, light, target } = edgeState(figure, edge)
      // A negative second face marks an edge with one face only. Otherwise the neighbour is
      // whichever of the two is not this one: for face 7 on the edge [3, 7] it is 3.
      const neighbour = second < 0 ? word('BORD') : `${word('voisine')} ${first === face ? second : first}`
      const state = `op ${short(edgeOpS[edge]!)}, ${word('cible')} ${short(target)}, incid ${short(incidence)}, ${word('éclair')} ${short(light)}`
      return `${word('arête')} ${edge}${colon} ${word('dièdre')} ${short(mesh.edgeDot[edge]!)}${isContour ? ' [SILHOUETTE]' : ''}, ${state}, ${word('éligible')} ${word(isEligible ? 'oui' : 'NON')}, ${neighbour}`
    }),
    `${word('contexte')}${colon} ${word('taille')} ${size}, ${turned}`,
  ].join('\n')
}

/** Faces that somebody has marked or points at, over all others. */
export function paintMarked(figure: Figure, { g, fill, stroke }: Brush, marked: Marked) {
  const each = (faces: readonly number[], paint: () => void) => {
    for (const face of faces) {
      // Written as a negation so that it also skips a number without a rank: `lastRank[-1]` is
      // undefined, and `undefined < 0` would be false and let it through.
      if (!(figure.lastRank[face]! >= 0)) continue
      traceFace(figure, g, face)
      paint()
    }
  }
  // Red comes after green, so it lies on top where a face is in both lists; the hovered face
  // follows over both.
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
    // Stays at 1.5 up to a size of 375 and grows from there, to 4 at 1000.
    stroke('#ffd166', 0.95, Math.max(1.5, 0.004 * figure.size))
  })
}

export interface Marked {
  green: readonly number[]
  red: readonly number[]
  /**
   * One face number; -1 when there is none, and then nothing is painted for it.
   */
  hovered: number
}

/** The order of painting as colours, from blue behind to red in front. */
export function paintDepths(figure: Figure, { g, fill, stroke }: Brush) {
  const { lastOrder, heartNumber, size } = figure
  for (const [at, face] of lastOrder.entries()) {
    // Five entries get the hues 240, 180, 120, 60 and 0. The `max` keeps a single entry from
    // dividing 0 by 0; it gets 240.
    const colour = `hsl(${240 - (240 * at) / Math.max(1, lastOrder.length - 1)}, 85%, 55%)`
    // The heart is no triangle: it is filled as a circle in the middle of the picture, at its own
    // turn, so that nearer faces still cover it.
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
