const PRECISION = 'precision highp float;'

/** Without the grain the faint glows would show as rings. */
const GRAIN = `
float grain(vec2 at) {
  return fract(52.9829189 * fract(dot(at, vec2(0.06711056, 0.00583715)))) / 255.0;
}`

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
${GRAIN}
void main() {
  float amount = texture2D(sprite, at).a * opacity;
  gl_FragColor = vec4(hue * amount + grain(gl_FragCoord.xy + hue.xy * 97.0) * step(0.0005, amount), 1.0);
}`,
}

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
  gl_FragColor = vec4(tint * texture2D(sprite, gl_PointCoord).a * opacity, 1.0);
}`,
}
