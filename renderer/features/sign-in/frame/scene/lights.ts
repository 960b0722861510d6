/*
 * Draws the glows and orbs into a small off-screen picture and then stretches that over the
 * canvas. Moving only changes transforms and opacity values; nothing reaches the screen until draw
 * is called.
 */
import { Color, Mesh, Plane, RenderTarget, Transform, Triangle, type Camera, type Renderer } from 'ogl'
import { luminous } from './canvas.ts'
import type { Body } from './figures.ts'
import { poseOf, type Point } from './motion.ts'
import { BODY, STRETCH } from './shaders.ts'
import { drawSprite, SPRITES } from './sprites.ts'

/** Soft lights lose nothing when they are drawn small and stretched, and cost a fraction then. */
const SHRINK = 3

export function createLights(renderer: Renderer, camera: Camera, bodies: Body[], scale: number) {
  const { gl } = renderer
  const scene = new Transform()
  const square = new Plane(gl)
  const sprites = { glow: drawSprite(gl, SPRITES.glow), orb: drawSprite(gl, SPRITES.orb) }
  const shown = bodies.map((body) => {
    // Shared with the program as a uniform, so writing its value in move changes the next drawing.
    const opacity = { value: 0 }
    const look = { sprite: { value: sprites[body.kind] }, hue: { value: new Color(body.hue) }, opacity }
    const mesh = new Mesh(gl, { geometry: square, program: luminous(gl, BODY, look) })
    mesh.setParent(scene)
    return { body, mesh, opacity }
  })

  // Rounded up: a width of 1000 gives 334, and a panel of one pixel still gets a picture.
  const target = new RenderTarget(gl, {
    width: Math.ceil(renderer.width / SHRINK),
    height: Math.ceil(renderer.height / SHRINK),
    depth: false,
  })
  const stretch = new Mesh(gl, {
    geometry: new Triangle(gl),
    program: luminous(gl, STRETCH, { lights: { value: target.texture } }),
  })

  return {
    move(time: number, pointer: Point) {
      for (const { body, mesh, opacity } of shown) {
        const pose = poseOf(body, time, pointer, scale)
        mesh.position.set(pose.x, pose.y, 0)
        mesh.scale.set(pose.size, pose.size, 1)
        opacity.value = pose.opacity
      }
    },
    draw() {
      renderer.render({ scene, camera, target, sort: false, frustumCull: false })
      // Goes second, as it shows what the first call drew. It clears the canvas before it draws,
      // so whatever lies over the lights, such as the dust, has to be drawn afterwards.
      renderer.render({ scene: stretch, sort: false, frustumCull: false })
    },
  }
}
