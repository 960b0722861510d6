import { Program, Renderer, type OGLRenderingContext } from 'ogl'
import { isSmall } from './figures.ts'

export interface Shader {
  vertex: string
  fragment: string
}

/** A transparent canvas of the given size; nothing on a device that can't draw it. */
export function createRenderer(width: number, height: number) {
  const canvas = document.createElement('canvas')
  const look = {
    alpha: true,
    premultipliedAlpha: true,
    depth: false,
    antialias: false,
    powerPreference: 'low-power' as const,
  }
  if (!canvas.getContext('webgl2', look) && !canvas.getContext('webgl', look)) return undefined
  const dpr = Math.min(window.devicePixelRatio, isSmall(width) ? 1 : 1.5)
  return new Renderer({ canvas, width, height, dpr, ...look })
}

/** Without a graphics card the processor draws. For lights this slow a few pictures a second are enough then. */
export function isDrawnByProcessor(gl: OGLRenderingContext) {
  const info = gl.getExtension('WEBGL_debug_renderer_info')
  return /swiftshader|llvmpipe|software|basic render/i.test(
    String(gl.getParameter(info?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER)),
  )
}

/** Light is added to light, and nothing hides anything. */
export function luminous(gl: OGLRenderingContext, shader: Shader, uniforms: Record<string, { value: unknown }>) {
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
