import { Camera, Color, Geometry, Mesh, Plane, Program, Renderer, RenderTarget, Transform, Triangle } from 'ogl'
import { arrangeFigures, isSmall, scaleOf, type Body, type Dust } from './figures.ts'
import { driftDust, easedShare, poseOf } from './motion.ts'
import { BODY, DUST, STRETCH } from './shaders.ts'
import { drawSprite, SPRITES } from './sprites.ts'
import { startTicker } from './ticker.ts'

const POINTER_SHARE = 0.025
const PARALLAX = { x: 24, y: 18 }
/** Soft lights lose nothing when they are drawn small and stretched, and cost a fraction then. */
const SHRINK = 3

function createRenderer(width: number, height: number) {
  const canvas = document.createElement('canvas')
  const look = {
    ...{ alpha: true, premultipliedAlpha: true, depth: false, antialias: false },
    powerPreference: 'low-power' as const,
  }
  if (!canvas.getContext('webgl2', look) && !canvas.getContext('webgl', look)) return undefined
  const dpr = Math.min(window.devicePixelRatio, isSmall(width) ? 1 : 1.5)
  return new Renderer({ canvas, width, height, dpr, ...look })
}

/** Without a graphics card the processor draws. For lights this slow a few pictures a second are enough then. */
function isDrawnByProcessor(gl: Renderer['gl']) {
  const info = gl.getExtension('WEBGL_debug_renderer_info')
  return /swiftshader|llvmpipe|software|basic render/i.test(
    String(gl.getParameter(info?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER)),
  )
}

type Renderable = { scene: Transform; camera?: Camera; target?: RenderTarget; clear?: boolean }

/** Draws the moving lights into an element and gives the function that takes them away; nothing where they can't be. */
export function startScene(container: HTMLElement): (() => void) | undefined {
  const { clientWidth: width, clientHeight: height } = container
  const renderer = width && height ? createRenderer(width, height) : undefined
  if (!renderer) return undefined
  const { gl } = renderer
  container.append(gl.canvas)

  const scale = scaleOf(width)
  const { bodies, dust } = arrangeFigures(width, height)
  const camera = new Camera(gl, { near: 0.1, far: 100 })
  camera.position.z = 10
  const lights = new RenderTarget(gl, {
    ...{ width: Math.ceil(width / SHRINK), height: Math.ceil(height / SHRINK) },
    depth: false,
  })

  /** Light is added to light, and nothing hides anything. */
  const luminous = (shader: typeof BODY, uniforms: Record<string, { value: unknown }>) => {
    const program = new Program(gl, {
      ...{ ...shader, uniforms, transparent: true },
      ...{ depthTest: false, depthWrite: false, cullFace: null },
    })
    program.setBlendFunc(gl.ONE, gl.ONE)
    return program
  }

  const square = new Plane(gl)
  const sprites = { glow: drawSprite(gl, SPRITES.glow), orb: drawSprite(gl, SPRITES.orb) }
  const bodyScene = new Transform()
  const shownBodies = bodies.map((body: Body) => {
    const opacity = { value: 0 }
    const look = { sprite: { value: sprites[body.kind] }, hue: { value: new Color(body.hue) }, opacity }
    const mesh = new Mesh(gl, { geometry: square, program: luminous(BODY, look) })
    mesh.setParent(bodyScene)
    return { body, mesh, opacity }
  })

  const dustScene = new Transform()
  const speck = drawSprite(gl, SPRITES.dust)
  const shownDust = dust.map((layer: Dust) => {
    const position = new Float32Array(layer.points.flatMap(({ x, y }) => [x, y, 0]))
    const hue = new Float32Array(layer.points.flatMap((point) => [...new Color(point.hue)]))
    const geometry = new Geometry(gl, { position: { size: 3, data: position }, hue: { size: 3, data: hue } })
    const look = {
      sprite: { value: speck },
      opacity: { value: layer.opacity },
      pointSize: { value: layer.pointSize * renderer.dpr },
    }
    const mesh = new Mesh(gl, { mode: gl.POINTS, geometry, program: luminous(DUST, look) })
    mesh.position.z = layer.depth
    mesh.setParent(dustScene)
    return { layer, mesh, position }
  })
  const stretch = new Mesh(gl, {
    geometry: new Triangle(gl),
    program: luminous(STRETCH, { lights: { value: lights.texture } }),
  })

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

  const render = (what: Renderable) => renderer.render({ ...what, sort: false, frustumCull: false })
  let time = 0
  const draw = (seconds: number) => {
    time += seconds
    const share = easedShare(POINTER_SHARE, seconds)
    offset.x += (aim.x - offset.x) * share
    offset.y += (aim.y - offset.y) * share
    const pointer = { x: (offset.x * container.clientWidth) / 2, y: (offset.y * container.clientHeight) / 2 }
    for (const { body, mesh, opacity } of shownBodies) {
      const pose = poseOf(body, time, pointer, scale)
      mesh.position.set(pose.x, pose.y, 0)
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
    render({ scene: bodyScene, camera, target: lights })
    render({ scene: stretch })
    render({ scene: dustScene, camera, clear: false })
  }

  const refit = () => {
    fit()
    // A new size empties the canvas, also while everything rests.
    draw(0)
  }
  const stopTicker = startTicker(draw, isDrawnByProcessor(gl) ? 10 : 30)
  window.addEventListener('resize', refit, { passive: true })
  if (!isSmall(width)) window.addEventListener('mousemove', followPointer, { passive: true })
  return () => {
    stopTicker()
    window.removeEventListener('resize', refit)
    window.removeEventListener('mousemove', followPointer)
    gl.canvas.remove()
    // Frees everything that was made with it.
    gl.getExtension('WEBGL_lose_context')?.loseContext()
  }
}
