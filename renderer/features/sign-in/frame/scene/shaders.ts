/**
 * Holds three pairs of GLSL shaders, all with high float precision. BODY weighs a hue by the alpha
 * of a sprite, STRETCH lays a texture of lights straight over clip space, and DUST draws tinted
 * points. STRETCH takes its alpha from the brightest channel, so colour doesn't exceed alpha, and
 * its grain stays within half a step of an 8-bit channel.
 */
const PRECISION = 'precision highp float;'

/** A soft light, added to what is there. */
export const BODY = {
  vertex: `${PRECISION}
attribute vec3 position;
attribute vec2 uv;
uniform mat4 modelViewMatrix;
uniform mat4 projectionMatrix;
varying vec2 at;
void main() {
  at = uv;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
}`,
  fragment: `${PRECISION}
uniform sampler2D sprite;
uniform vec3 hue;
uniform float opacity;
varying vec2 at;
void main() {
  gl_FragColor = vec4(hue * texture2D(sprite, at).a * opacity, 1.0);
}`,
}

/** Stretches the lights over the panel. Without the grain the faint ones would show as rings. */
export const STRETCH = {
  vertex: `${PRECISION}
attribute vec2 position;
attribute vec2 uv;
varying vec2 at;
void main() {
  at = uv;
  gl_Position = vec4(position, 0.0, 1.0);
}`,
  fragment: `${PRECISION}
uniform sampler2D lights;
varying vec2 at;
void main() {
  float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
  vec3 light = max(texture2D(lights, at).rgb + grain / 255.0, 0.0);
  gl_FragColor = vec4(light, max(light.r, max(light.g, light.b)));
}`,
}

/**
 * Scales colour and alpha together, which makes the output premultiplied: sprite alpha 0.5 at
 * opacity 0.4 gives the tint times 0.2 with alpha 0.2.
 */
export const DUST = {
  vertex: `${PRECISION}
attribute vec3 position;
attribute vec3 hue;
uniform mat4 modelViewMatrix;
uniform mat4 projectionMatrix;
uniform float pointSize;
varying vec3 tint;
void main() {
  tint = hue;
  gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0);
  gl_PointSize = pointSize;
}`,
  fragment: `${PRECISION}
uniform sampler2D sprite;
uniform float opacity;
varying vec3 tint;
void main() {
  float amount = texture2D(sprite, gl_PointCoord).a * opacity;
  gl_FragColor = vec4(tint, 1.0) * amount;
}`,
}
