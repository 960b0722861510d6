/*
 * Paints a radial gradient from a list of stops onto a 2D canvas and wraps that canvas in a
 * texture. Only alpha varies, since the colour is white throughout. Each list ends at alpha 0,
 * which also keeps the corners beyond the circle empty.
 */
import { Texture, type OGLRenderingContext } from 'ogl'

/** A soft white dot: how much of it there is at fractions of the way from its middle to its edge. */
interface Sprite {
  size: number
  stops: [at: number, alpha: number][]
}

export const SPRITES = {
  glow: {
    size: 256,
    stops: [
      [0, 1],
      [0.12, 0.75],
      [0.3, 0.38],
      [0.55, 0.1],
      [0.8, 0.02],
      [1, 0],
    ],
  },
  orb: {
    size: 128,
    stops: [
      [0, 1],
      [0.18, 0.7],
      [0.4, 0.2],
      [0.7, 0.04],
      [1, 0],
    ],
  },
  dust: {
    size: 64,
    stops: [
      [0, 1],
      [0.3, 0.5],
      [0.6, 0.08],
      [1, 0],
    ],
  },
} satisfies Record<string, Sprite>

export function drawSprite(gl: OGLRenderingContext, { size, stops }: Sprite) {
  const image = document.createElement('canvas')
  image.width = image.height = size
  const context = image.getContext('2d')!
  const middle = size / 2
  // The radius is half the size: in the 256 pixel glow, the stop at 0.3 lies 38.4 pixels from the
  // middle.
  const gradient = context.createRadialGradient(middle, middle, 0, middle, middle, middle)
  for (const [at, alpha] of stops) gradient.addColorStop(at, `rgb(255 255 255 / ${alpha})`)
  context.fillStyle = gradient
  context.fillRect(0, 0, size, size)
  return new Texture(gl, { image, generateMipmaps: false, minFilter: gl.LINEAR })
}
