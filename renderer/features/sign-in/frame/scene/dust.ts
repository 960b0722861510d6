/*
 * Turns the arranged layers of dust into point meshes and returns what moves and draws them.
 * Movement is worked out on the layer's own points, copied into the array that the geometry holds,
 * and uploaded from there.
 */
import { Color, Geometry, Mesh, Transform, type Camera, type Renderer } from 'ogl'
import { luminous } from './canvas.ts'
import type { Dust } from './figures.ts'
import { driftDust, type Point } from './motion.ts'
import { DUST } from './shaders.ts'
import { drawSprite, SPRITES } from './sprites.ts'

/** How far the pointer at an edge moves the nearest dust. */
const PARALLAX = { x: 24, y: 18 }

export function createDust(renderer: Renderer, camera: Camera, layers: Dust[]) {
  const { gl, width, height, dpr } = renderer
  const scene = new Transform()
  const sprite = { value: drawSprite(gl, SPRITES.dust) }
  const shown = layers.map((layer) => {
    const position = new Float32Array(layer.points.flatMap(({ x, y }) => [x, y, 0]))
    const hue = new Float32Array(layer.points.flatMap((point) => [...new Color(point.hue)]))
    const geometry = new Geometry(gl, { position: { size: 3, data: position }, hue: { size: 3, data: hue } })
    // Points are sized in device pixels: 2.5 at a dpr of 1.5 becomes 3.75.
    const look = { sprite, opacity: { value: layer.opacity }, pointSize: { value: layer.pointSize * dpr } }
    const mesh = new Mesh(gl, { mode: gl.POINTS, geometry, program: luminous(gl, DUST, look) })
    mesh.position.z = layer.depth
    mesh.setParent(scene)
    return { layer, mesh, position }
  })

  return {
    // seconds is the time since the last move, not a running clock, because driftDust adds to
    // where each point already is.
    move(seconds: number, offset: Point) {
      for (const { layer, mesh, position } of shown) {
        driftDust(layer, seconds, width, height)
        // Three numbers belong to a point, so point 2 fills places 6 and 7, and z in place 8 stays
        // 0.
        for (const [index, { x, y }] of layer.points.entries()) position.set([x, y], index * 3)
        // ogl uploads changed data only when told to.
        mesh.geometry.attributes['position']!.needsUpdate = true
        mesh.position.x = offset.x * PARALLAX.x * layer.weight
        mesh.position.y = offset.y * PARALLAX.y * layer.weight
      }
    },
    /** Over what is there already. */
    draw() {
      renderer.render({ scene, camera, clear: false, sort: false, frustumCull: false })
    },
  }
}
