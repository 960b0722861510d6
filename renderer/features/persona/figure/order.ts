/*
 * Works out the order in which faces and heart are painted, far to near. `sort` gathers the faces
 * large enough to see, compares pairs whose boxes overlap on screen, draws up the order from the
 * links found and then hands each edge to a face. Heart and faces share one numbering, the heart
 * coming after the faces, and the arrays are made once and refilled in each run. The figure must
 * be projected before, since its points, areas and depths are read here; the results go back into
 * its `lastOrder`, `lastRank` and `edgesOf`.
 */
import type { Figure } from './figure.ts'

/** Smaller faces are seen edge-on. */
const LEAST_AREA = 0.35
/** So near its border a point counts as beside a face. */
const MARGIN = 0.02

/** Finds which of two faces covers the other. Written without a list in a frame: it looks at thousands of pairs. */
export class PaintOrder {
  private readonly figure: Figure
  private readonly corners: Int32Array
  private readonly nodes: Int32Array
  private readonly boxes: Record<'x0' | 'x1' | 'y0' | 'y1', Float64Array>
  /** For each node those that come after it, as a chain. */
  private readonly heads: Int32Array
  private readonly needs: Int32Array
  private readonly nexts: Int32Array
  private readonly targets: Int32Array

  constructor(figure: Figure) {
    this.figure = figure
    const count = figure.mesh.faces.length
    this.corners = Int32Array.from(figure.mesh.faces.flat())
    const reals = () => new Float64Array(count + 1)
    this.boxes = { x0: reals(), x1: reals(), y0: reals(), y1: reals() }
    this.nodes = new Int32Array(count + 1)
    this.heads = new Int32Array(count + 1)
    this.needs = new Int32Array(count + 1)
    // Room for one link per pair: 220 faces and the heart make 221 * 220 / 2 = 24310 pairs, and
    // this gives 24420.
    this.nexts = new Int32Array((count * count) / 2 + count)
    this.targets = new Int32Array((count * count) / 2 + count)
  }

  sort() {
    const { figure } = this
    const count = this.collect()
    this.compare(count)
    this.place(count)
    for (const list of figure.edgesOf) list.length = 0
    for (const [edge, [a, b]] of figure.mesh.edgeFaces.entries()) {
      // The face with the higher rank is painted later, so its neighbour can't cover the edge.
      // Faces left out have rank -1 and lose to a painted one; if both are left out, no list gets
      // the edge.
      const owner = b < 0 || figure.lastRank[a]! > figure.lastRank[b]! ? a : b
      if (figure.lastRank[owner]! >= 0) figure.edgesOf[owner]!.push(edge)
    }
  }

  private collect() {
    const { corners, nodes, boxes } = this
    const { area, px, py, centre, heartNumber, heartRadius } = this.figure
    let count = 0
    for (let face = 0; face < heartNumber; face++) {
      if (area[face]! < LEAST_AREA) continue
      const [a, b, c] = [corners[face * 3]!, corners[face * 3 + 1]!, corners[face * 3 + 2]!]
      boxes.x0[face] = Math.min(px[a]!, px[b]!, px[c]!)
      boxes.x1[face] = Math.max(px[a]!, px[b]!, px[c]!)
      boxes.y0[face] = Math.min(py[a]!, py[b]!, py[c]!)
      boxes.y1[face] = Math.max(py[a]!, py[b]!, py[c]!)
      nodes[count++] = face
    }
    boxes.x0[heartNumber] = centre.x - heartRadius
    boxes.x1[heartNumber] = centre.x + heartRadius
    boxes.y0[heartNumber] = centre.y - heartRadius
    boxes.y1[heartNumber] = centre.y + heartRadius
    // The heart goes in last, so in `compare` it can only turn up as `other`.
    nodes[count++] = heartNumber
    return count
  }

  private compare(count: number) {
    const { nodes, boxes, heads, needs, nexts, targets, figure } = this
    const { x0, x1, y0, y1 } = boxes
    const least = 0.004 * figure.mesh.R * figure.scale
    heads.fill(-1)
    needs.fill(0)
    let links = 0
    for (let i = 0; i < count - 1; i++) {
      const face = nodes[i]!
      for (let j = i + 1; j < count; j++) {
        const other = nodes[j]!
        if (x1[other]! < x0[face]! || x0[other]! > x1[face]! || y1[other]! < y0[face]! || y0[other]! > y1[face]!)
          continue
        // Positive means that `face` is the deeper one. NaN fails the comparison below, so such a
        // pair gets no link.
        const by = other === figure.heartNumber ? this.behindHeart(face) : this.behind(face, other)
        // Nearly as deep, or not over each other.
        if (!(Math.abs(by) > least)) continue
        const [deep, near] = by > 0 ? [face, other] : [other, face]
        // The newest link comes first: `heads` points to it, `nexts` to the one before, and -1
        // ends the chain.
        targets[links] = near
        nexts[links] = heads[deep]!
        heads[deep] = links++
        needs[near]!++
      }
    }
  }

  /** The deepest of those with nothing behind them comes first; faces that cover each other in a circle, by depth alone. */
  private place(count: number) {
    const { nodes, heads, needs, nexts, targets, figure } = this
    const order: number[] = []
    figure.lastRank.fill(-1)
    for (let left = count; left > 0;) {
      let [free, any] = [-1, 0]
      let [freeDepth, anyDepth] = [-Infinity, -Infinity]
      for (let i = 0; i < left; i++) {
        const node = nodes[i]!
        const depth = node === figure.heartNumber ? figure.distance : figure.faceDepth[node]!
        if (depth > anyDepth) {
          any = i
          anyDepth = depth
        }
        if (needs[node]! <= 0 && depth > freeDepth) {
          free = i
          freeDepth = depth
        }
      }
      const at = free < 0 ? any : free
      const node = nodes[at]!
      // The last node fills the gap. This uses up `nodes`, which `collect` must fill again before
      // the next run.
      nodes[at] = nodes[--left]!
      // Ranks are places in the whole order; the heart takes one too, so the faces skip that
      // number.
      if (node !== figure.heartNumber) figure.lastRank[node] = order.length
      order.push(node)
      for (let link = heads[node]!; link >= 0; link = nexts[link]!) needs[targets[link]!]!--
    }
    figure.lastOrder = order
  }

  /** How deep a face lies under a point of the screen; NaN beside it. */
  private depthAt(face: number, x: number, y: number) {
    const { px, py, vd } = this.figure
    const [a, b, c] = [this.corners[face * 3]!, this.corners[face * 3 + 1]!, this.corners[face * 3 + 2]!]
    const [ax, ay] = [px[a]!, py[a]!]
    const [ux, uy, vx, vy] = [px[b]! - ax, py[b]! - ay, px[c]! - ax, py[c]! - ay]
    const d = ux * vy - uy * vx
    if (Math.abs(d) < 1e-9) return Number.NaN
    // Shares of the two sides that start at the first corner. With corners (0, 0), (10, 0), (0,
    // 10) the point (2, 3) gives u = 0.2 and v = 0.3; with depths 5, 6 and 7 the result is 5 + 0.2
    // + 0.6 = 5.8.
    const u = ((x - ax) * vy - (y - ay) * vx) / d
    const v = (ux * (y - ay) - uy * (x - ax)) / d
    // The margin also shuts out shared corners and edges, where neighbours meet at the same depth
    // and neither covers the other.
    if (u < MARGIN || v < MARGIN || u + v > 1 - MARGIN) return Number.NaN
    return vd[a]! + (vd[b]! - vd[a]!) * u + (vd[c]! - vd[a]!) * v
  }

  private behindHeart(face: number) {
    const { px, py, vd, centre, distance, heartRadius } = this.figure
    const depth = this.depthAt(face, centre.x, centre.y)
    // The heart counts as a disc at the depth of its centre. If the centre isn't over the face,
    // the first corner within the disc decides.
    if (!Number.isNaN(depth)) return depth - distance
    for (let k = 0; k < 3; k++) {
      const vert = this.corners[face * 3 + k]!
      if (Math.hypot(px[vert]! - centre.x, py[vert]! - centre.y) < heartRadius) return vd[vert]! - distance
    }
    return Number.NaN
  }

  /** How much deeper one face lies than the other where they cover each other; NaN where they don't. */
  private behind(face: number, other: number) {
    const { px, py, vd } = this.figure
    // The first corner found inside the other triangle decides. The second loop swaps the roles
    // and therefore the subtraction, so that positive still means `face` is deeper.
    for (let k = 0; k < 3; k++) {
      const vert = this.corners[face * 3 + k]!
      const depth = this.depthAt(other, px[vert]!, py[vert]!)
      if (!Number.isNaN(depth)) return vd[vert]! - depth
    }
    for (let k = 0; k < 3; k++) {
      const vert = this.corners[other * 3 + k]!
      const depth = this.depthAt(face, px[vert]!, py[vert]!)
      if (!Number.isNaN(depth)) return depth - vd[vert]!
    }
    return this.behindAtCrossings(face, other)
  }

  private behindAtCrossings(face: number, other: number) {
    const { px, py } = this.figure
    // Triangles can overlap with no corner inside each other, like a six-pointed star. The mean of
    // the crossings then lies within both; a single crossing lies on their borders, where
    // `depthAt` gives NaN.
    let [x, y, hits] = [0, 0, 0]
    for (let i = 0; i < 3; i++) {
      const [a, b] = [this.corners[face * 3 + i]!, this.corners[face * 3 + ((i + 1) % 3)]!]
      const [rx, ry] = [px[b]! - px[a]!, py[b]! - py[a]!]
      for (let j = 0; j < 3; j++) {
        const [c, d] = [this.corners[other * 3 + j]!, this.corners[other * 3 + ((j + 1) % 3)]!]
        const [sx, sy] = [px[d]! - px[c]!, py[d]! - py[c]!]
        const across = rx * sy - ry * sx
        if (Math.abs(across) < 1e-9) continue
        const [dx, dy] = [px[c]! - px[a]!, py[c]! - py[a]!]
        const t = (dx * sy - dy * sx) / across
        const u = (dx * ry - dy * rx) / across
        if (t < MARGIN || t > 1 - MARGIN || u < MARGIN || u > 1 - MARGIN) continue
        x += px[a]! + rx * t
        y += py[a]! + ry * t
        hits++
      }
    }
    return hits ? this.depthAt(face, x / hits, y / hits) - this.depthAt(other, x / hits, y / hits) : Number.NaN
  }
}
