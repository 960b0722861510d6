/*
 * Turns a pose into geometry for one frame. `Rig.advance` moves the clock, eases its own angles,
 * depth and closeness towards the pose, and writes a matrix and a shift for each arm into the
 * figure. `projectFigure` then takes every vertex to its place in the world and on the screen, and
 * works out normal, facing, depth and area of each face from that. The eased values live in the
 * `Rig` from frame to frame, while the results lie in the figure's arrays.
 */
import type { FairyPose } from '../motion/pose.ts'
import { VIEW, type Figure } from './figure.ts'
import {
  about,
  aboutX,
  aboutY,
  aboutZ,
  apply,
  cross,
  dot,
  IDENTITY,
  minus,
  plus,
  product,
  scaled,
  times,
  turnBetween,
  unit,
  type Matrix,
  type Vec,
} from './vectors.ts'

/** A fixed stance, for pictures. */
export interface Stance {
  rotY: number
  rotX: number
  rigX: number
  rigY: number
  rigZ: number
}

/** Turns the body and its arms after the pose, smoothly. */
export class Rig {
  rotY = 0
  tilt = 0
  private pitch = 0
  private yaw = 0
  private roll = 0
  private depth = 0
  private closeness = 1

  /** Without a way there: she has just come. */
  snapTo(pose: FairyPose) {
    // `rotY` and `tilt` are left as they are.
    this.depth = pose.depth
    this.closeness = pose.closeness
    this.pitch = pose.pitch
    this.yaw = pose.yaw
    this.roll = pose.roll
  }

  advance(figure: Figure, pose: FairyPose, dt: number, stance?: Stance) {
    figure.t += dt
    figure.dt = dt
    // A stance sets the five angles at once, without easing; depth and closeness below still
    // follow the pose.
    if (stance) {
      this.rotY = stance.rotY
      this.tilt = stance.rotX
      this.pitch = stance.rigX
      this.yaw = stance.rigY
      this.roll = stance.rigZ
    } else {
      // With no spin this is 0.24 radians a second, a full turn in about 26 seconds.
      this.rotY += (0.002 + pose.spin * 0.3) * dt * 120
      this.tilt = Math.sin(figure.t * 0.24) * 0.05
      // `a` is the part of the way covered in 1/120 second, compounded over the frame, so the
      // easing does not depend on the frame rate: 0.06 over 1/60 second gives 1 - 0.94² = 0.1164.
      const share = (a: number) => 1 - (1 - a) ** (dt * 120)
      this.pitch += turnBetween(this.pitch, pose.pitch) * share(0.06)
      this.yaw += turnBetween(this.yaw, pose.yaw) * share(0.04)
      this.roll += turnBetween(this.roll, pose.roll) * share(0.05)
    }
    this.depth += (pose.depth - this.depth) * (1 - Math.exp(-6 * dt))
    this.closeness += (pose.closeness - this.closeness) * (1 - Math.exp(-dt / 0.085))
    // `tanh` keeps the effect of depth within 3.5 % either way, however large it gets; a depth of
    // 0.5 gives about 1.023.
    figure.scale = this.closeness * (1 + Math.tanh(1.6 * this.depth) * 0.035)
    this.turnArms(figure, pose)
  }

  private turnArms(figure: Figure, pose: FairyPose) {
    // `product` applies its right side first: the body turns by `rotY`, then tilts, then rolls,
    // yaws and pitches. Another order would give another posture.
    let body = product(aboutX(this.tilt), aboutY(this.rotY))
    if (this.roll) body = product(aboutZ(this.roll), body)
    if (this.yaw) body = product(aboutY(this.yaw), body)
    if (this.pitch) body = product(aboutX(this.pitch), body)
    const { armDir, armShoulder, armLiftAxis } = figure.mesh
    for (const [arm, shoulder] of armShoulder.entries()) {
      const [spin, lift, fold] = [pose.armSpin[arm]!, pose.armLift[arm]!, pose.armFold[arm]!]
      const reach = (pose.spread + pose.arms[arm]!) * 0.6
      let turn: Matrix = lift ? about(armLiftAxis[arm]!, lift) : IDENTITY
      if (fold) turn = product(aboutZ(fold), turn)
      // The spin alone carries the shoulder around the body, while lift and fold turn the arm
      // about that shoulder. With all three at 0 the shoulder terms cancel and only the reach
      // along `armDir` is left.
      const carried = spin ? aboutZ(spin) : IDENTITY
      if (spin) turn = product(carried, turn)
      // About its shoulder, and out along the way in which it points by then.
      const moved = plus(
        minus(apply(carried, shoulder), apply(turn, shoulder)),
        times(apply(carried, armDir[arm]!), reach),
      )
      // The shift below takes the same scale as the matrix, or the arms would drift apart from
      // each other as she grows.
      figure.armL[arm] = scaled(product(body, turn), figure.scale)
      figure.armT[arm] = times(apply(body, moved), figure.scale)
    }
  }
}

/** Puts every vertex on the screen, and every face into the light. */
export function projectFigure(figure: Figure) {
  const { mesh, px, py, vd, world } = figure
  // All vertices come before the first face, because the faces read `world`, `px` and `py`.
  for (const [at, vert] of mesh.verts.entries()) {
    const place = figure.place(mesh.vertArm[at]!, vert)
    world[at] = place
    ;[px[at], py[at], vd[at]] = figure.screen(place)
  }
  for (const [face, [a, b, c]] of mesh.faces.entries()) {
    const [wa, wb, wc]: Vec[] = [world[a]!, world[b]!, world[c]!]
    // The order of the corners decides which way the normal points; swapping two would exchange
    // front and back.
    const normal = unit(cross(minus(wb!, wa!), minus(wc!, wa!)))
    const centre = minus(times(plus(plus(wa!, wb!), wc!), 1 / 3), figure.eye)
    const cosine = dot(normal, unit(centre))
    figure.normals[face] = normal
    figure.faceCos[face] = cosine
    // 0 for a face seen straight on, 1 for one seen edge on; a cosine of 0.5 gives 0.25.
    figure.faceFres[face] = (1 - Math.abs(cosine)) ** 2
    figure.faceDepth[face] = dot(centre, VIEW.fwd)
    // Half the cross product of two sides; `abs` drops the sign, which changes with the facing.
    // Corners (0,0), (4,0) and (0,3) give 6.
    figure.area[face] = Math.abs((px[b]! - px[a]!) * (py[c]! - py[a]!) - (py[b]! - py[a]!) * (px[c]! - px[a]!)) / 2
  }
}
