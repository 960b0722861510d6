import { Camera, Color, Geometry, Mesh, Plane, Program, Renderer, Transform, type OGLRenderingContext } from 'ogl'
import { arrangeFigures, isSmall, scaleOf, type Body, type Dust } from './figures.ts'
import { driftDust, easedShare, poseOf } from './motion.ts'
import { BODY, DUST } from './shaders.ts'
import { drawSprite, SPRITES } from './sprites.ts'
import { startTicker } from './ticker.ts'

const FLOOR = '#0a0e14'
const POINTER_SHARE = 0.025
const PARALLAX = { x: 24, y: 18 }

/** Light is added to light, and nothing hides anything. */
function luminous(gl: OGLRenderingContext, shader: typeof BODY, uniforms: Record<string, { value: unknown }>) {
  const program = new Program(gl, {
    ...shader,
    uniforms,
    transparent: true,
    depthTest: false,
    depthWrite: false,
    cullFace: null,
  })
  program.setBlendFunc(gl.ONE, gl.ONE)
  return program
}

function drawRenderer(container: HTMLElement, width: number, height: number) {
  const canvas = document.createElement('canvas')
  const look = { alpha: false, depth: false, antialias: false, powerPreference: 'low-power' } as const
  if (!canvas.getContext('webgl2', look) && !canvas.getContext('webgl', look)) return undefined
  const dpr = Math.min(window.devicePixelRatio, isSmall(width) ? 1 : 1.5)
  const renderer = new Renderer({ canvas, width, height, dpr, ...look })
  renderer.gl.clearColor(...(new Color(FLOOR) as unknown as [number, number, number]), 1)
  container.append(canvas)
  return renderer
}

/** Draws the moving lights into an element and gives the function that takes them away; nothing where they can't be. */
export function startScene(container: HTMLElement): (() => void) | undefined {
  const { clientWidth: width, clientHeight: height } = container
  const renderer = width && height ? drawRenderer(container, width, height) : undefined
  if (!renderer) return undefined
  const { gl } = renderer
  const scene = new Transform()
  const camera = new Camera(gl, { near: 0.1, far: 100 })
  camera.position.z = 10

  const scale = scaleOf(width)
  const { bodies, dust } = arrangeFigures(width, height)
  const square = new Plane(gl)
  const sprites = {
    glow: drawSprite(gl, SPRITES.glow),
    orb: drawSprite(gl, SPRITES.orb),
    dust: drawSprite(gl, SPRITES.dust),
  }

  const showBody = (body: Body) => {
    const opacity = { value: 0 }
    const program = luminous(gl, BODY, {
      sprite: { value: sprites[body.kind] },
      hue: { value: new Color(body.hue) },
      opacity,
    })
    const mesh = new Mesh(gl, { geometry: square, program, frustumCulled: false })
    mesh.setParent(scene)
    return { body, mesh, opacity }
  }
  const showDust = (layer: Dust) => {
    const position = new Float32Array(layer.points.flatMap(({ x, y }) => [x, y, 0]))
    const hue = new Float32Array(layer.points.flatMap((point) => [...(new Color(point.hue) as unknown as number[])]))
    const geometry = new Geometry(gl, { position: { size: 3, data: position }, hue: { size: 3, data: hue } })
    const program = luminous(gl, DUST, {
      sprite: { value: sprites.dust },
      opacity: { value: layer.opacity },
      pointSize: { value: layer.pointSize * renderer.dpr },
    })
    const mesh = new Mesh(gl, { mode: gl.POINTS, geometry, program, frustumCulled: false })
    mesh.position.z = layer.depth
    mesh.setParent(scene)
    return { layer, mesh, position }
  }
  const shownBodies = bodies.map(showBody)
  const shownDust = dust.map(showDust)

  const fit = () => {
    const [right, top] = [container.clientWidth / 2, container.clientHeight / 2]
    renderer.setSize(right * 2, top * 2)
    camera.orthographic({ left: -right, right, top, bottom: -top })
  }
  fit()

  const offset = { x: 0, y: 0 }
  const aim = { x: 0, y: 0 }
  const followPointer = ({ clientX, clientY }: MouseEvent) => {
    const box = container.getBoundingClientRect()
    const within = (value: number) => Math.min(1, Math.max(-1, value))
    aim.x = within(((clientX - box.left) / box.width - 0.5) * 2)
    aim.y = within(-((clientY - box.top) / box.height - 0.5) * 2)
  }

  let time = 0
  const draw = (seconds: number) => {
    time += seconds
    const share = easedShare(POINTER_SHARE, seconds)
    offset.x += (aim.x - offset.x) * share
    offset.y += (aim.y - offset.y) * share
    const pointer = { x: (offset.x * container.clientWidth) / 2, y: (offset.y * container.clientHeight) / 2 }
    for (const { body, mesh, opacity } of shownBodies) {
      const pose = poseOf(body, time, pointer, scale)
      mesh.position.set(pose.x, pose.y, body.kind === 'orb' ? 1 : 0)
      mesh.scale.set(pose.size, pose.size, 1)
      opacity.value = pose.opacity
    }
    for (const { layer, mesh, position } of shownDust) {
      driftDust(layer, seconds, width, height)
      for (const [index, { x, y }] of layer.points.entries()) position.set([x, y], index * 3)
      mesh.geometry.attributes['position']!.needsUpdate = true
      mesh.position.x = offset.x * PARALLAX.x * layer.weight
      mesh.position.y = offset.y * PARALLAX.y * layer.weight
    }
    renderer.render({ scene, camera, sort: false, frustumCull: false })
  }

  const refit = () => {
    fit()
    // A new size empties the canvas, also while everything rests.
    draw(0)
  }
  const stopTicker = startTicker(draw)
  window.addEventListener('resize', refit, { passive: true })
  if (!isSmall(width)) window.addEventListener('mousemove', followPointer, { passive: true })
  return () => {
    stopTicker()
    window.removeEventListener('resize', refit)
    window.removeEventListener('mousemove', followPointer)
    // Frees everything that was made with it.
    gl.getExtension('WEBGL_lose_context')?.loseContext()
    renderer.gl.canvas.remove()
  }
}
