/*
 * Runs the crystal's frames: decides whether one is due, moves the body, projects it, sorts its
 * faces and paints them onto one of two canvases. A single `Figure` is shared by the painters and
 * carries results from step to step, so the steps in `render` must keep their order. `setViewport`
 * fits the canvases to their place, and `resetTransientMotion` makes the next frame start straight
 * from its pose.
 */
import { currentLanguage } from '../../../core/i18n.ts'
import { fairyMoodById } from '../motion/moods.ts'
import type { FairyPose } from '../motion/pose.ts'
import { brushOf, type Brush } from './brush.ts'
import { lightEdges } from './edges.ts'
import { paintFace } from './faces.ts'
import { Figure } from './figure.ts'
import { Glints } from './glints.ts'
import { SliceGrid } from './grid.ts'
import { paintHeart, paintHeartThrough } from './heart.ts'
import { PaintOrder } from './order.ts'
import { describeFace, faceAt, paintDepths, paintMarked } from './report.ts'
import { projectFigure, Rig, type Stance } from './rig.ts'
import { rgbOf } from './vectors.ts'
import { Veils } from './veils.ts'

/**
 * So far back that the next moving frame is due at once and no calming phase is running.
 */
const LONG_AGO = -1e9
const CALMING_MS = 2000
const AROUND = 24

interface Sheet {
  canvas: HTMLCanvasElement
  brush: Brush
}

/**
 * `getContext` gives null when the canvas already holds another kind of context, hence the check.
 */
function sheetOf(canvas: HTMLCanvasElement): Sheet {
  const context = canvas.getContext('2d')
  if (!context) throw new Error('canvas 2d indisponible')
  return { canvas, brush: brushOf(context) }
}

/** Draws the persona's crystal onto a canvas, as often as her movement needs it. */
export class FairyRenderer {
  readonly figure = new Figure()
  vw = 120
  vh = 120
  dpr = 1
  /** Frames a second that she wants now; 0 while she is still. */
  cadence = 60
  avantUtilise = false
  lastMs = 0
  hoverFace = -1
  markGreen: readonly number[] = []
  markRed: readonly number[] = []

  private readonly back: Sheet
  private front: Sheet | undefined
  private readonly rig = new Rig()
  /**
   * Field initialisers run from top to bottom, so `figure` has to stand above these.
   */
  private readonly order = new PaintOrder(this.figure)
  private readonly grid = new SliceGrid(this.figure)
  private readonly glints = new Glints(this.figure)
  private readonly veils = new Veils(this.figure)
  private lastFrame = LONG_AGO
  private calmSince = LONG_AGO
  /** Seconds that no frame has shown yet. */
  private waiting = 0
  private isSilent = false
  private isNew = true
  /** Where something is painted, so that nothing else need be wiped. */
  private painted: readonly [x: number, y: number, w: number, h: number] | undefined

  constructor(canvas: HTMLCanvasElement) {
    this.back = sheetOf(canvas)
  }

  get quality() {
    return this.figure.quality
  }
  get lastScale() {
    return this.figure.scale
  }
  get lastRot() {
    return this.rig.rotY
  }
  get lastCounts() {
    return this.figure.lastCounts
  }

  setCanvasAvant(canvas: HTMLCanvasElement | undefined) {
    this.front = canvas && sheetOf(canvas)
    this.fitSheets()
  }

  setViewport(width: number, height: number) {
    this.vw = Math.max(24, Math.round(width))
    this.vh = Math.max(24, Math.round(height))
    // A quality scale of 0 means the screen's own ratio, up to 2: a viewport of 120 px on a screen
    // of ratio 3 gets a canvas of 240 px.
    this.dpr = this.quality.scale > 0 ? this.quality.scale : Math.min(window.devicePixelRatio || 1, 2)
    this.fitSheets()
  }

  setSize(size: number) {
    this.figure.size = Math.max(24, Math.round(size))
  }

  private fitSheets() {
    for (const { canvas } of [this.back, this.front].filter((sheet) => sheet !== undefined)) {
      const [width, height] = [Math.round(this.vw * this.dpr), Math.round(this.vh * this.dpr)]
      // Setting a canvas's width or height clears it and resets its context, even if the value
      // stays the same, so it is done on a change alone.
      if (canvas.width !== width) canvas.width = width
      if (canvas.height !== height) canvas.height = height
      if (canvas.style.width === `${this.vw}px` && canvas.style.height === `${this.vh}px`) continue
      canvas.style.width = `${this.vw}px`
      canvas.style.height = `${this.vh}px`
    }
  }

  effacer() {
    this.wipe()
    this.avantUtilise = false
  }

  private wipe() {
    // Both sheets are wiped, as the last frame may have gone to the one not used now.
    for (const sheet of [this.back, this.front]) {
      const g = sheet?.brush.g
      if (!g) continue
      // `painted` is in CSS pixels, so the transform must come before `clearRect`. It is set anew
      // each time because resizing a canvas drops it.
      g.setTransform(this.dpr, 0, 0, this.dpr, 0, 0)
      g.lineJoin = g.lineCap = 'round'
      if (this.painted) g.clearRect(...this.painted)
    }
    this.painted = undefined
  }

  /** She has come back: nothing of her last way shows. */
  resetTransientMotion() {
    this.veils.clear()
    this.lastFrame = this.calmSince = LONG_AGO
    this.waiting = 0
    this.isSilent = false
    this.isNew = true
  }

  /** Whether this frame is due. Time that it doesn't show waits for the next one. */
  private isDue({ still, acting }: FairyPose, now: number) {
    if (still) {
      // A still pose is painted once, with no time passing; further calls are turned down until
      // she moves or is reset.
      if (this.isSilent) return false
      this.isSilent = true
      this.cadence = this.waiting = 0
      return true
    }
    this.isSilent = false
    if (acting) this.calmSince = now
    // After acting it is 30 for two seconds, then 15. With the 7 ms allowed below, 30 asks for
    // 26.3 ms, which two frames of 13.3 ms just reach.
    this.cadence = acting ? 60 : now - this.calmSince < CALMING_MS ? 30 : 15
    // Half a frame of a 75 Hz screen is allowed, or every second one would fall out.
    return now - this.lastFrame >= 1000 / this.cadence - 7
  }

  /** Tells whether it has painted. `dt` counts the seconds since the last call. */
  render(pose: FairyPose, dt: number, stance?: Stance, centre?: { x: number; y: number }): boolean {
    const now = performance.now()
    if (this.isNew) {
      this.isNew = false
      this.rig.snapTo(pose)
      this.veils.snapTo(pose)
    }
    this.waiting += dt
    if (!this.isDue(pose, now)) return false
    this.lastFrame = now
    const { figure } = this
    figure.centre = centre ?? { x: this.vw / 2, y: this.vh / 2 }
    figure.lastCounts = { faces: 0, contours: 0, creases: 0, grid: 0, specs: 0 }
    // Gets the time of skipped calls too, so that her pace doesn't hang on the cadence.
    this.rig.advance(figure, pose, this.waiting, stance)
    this.waiting = 0
    projectFigure(figure)
    this.order.sort()
    this.wipe()
    this.avantUtilise = this.front !== undefined && !pose.occultee
    this.paint((this.avantUtilise ? this.front! : this.back).brush, pose)
    this.lastMs = performance.now() - now
    return true
  }

  private paint(brush: Brush, pose: FairyPose) {
    const { figure } = this
    const { x, y } = figure.centre
    const mood = rgbOf(fairyMoodById(pose.mood).color)
    let reach = figure.size * 1.2 * figure.scale
    if (this.quality.debugDepth) paintDepths(figure, brush)
    else {
      reach = Math.max(reach, this.veils.paint(brush, pose, mood))
      // Comes before `glints.move`, which reads the edge lights. `grid.prepare` in turn has to run
      // before the first face is painted with the grid.
      lightEdges(figure)
      this.glints.move()
      this.grid.prepare(brush)
      for (const face of figure.lastOrder)
        if (face === figure.heartNumber) paintHeart(figure, brush, pose.heart, mood)
        else paintFace(figure, brush, this.grid, this.glints, face)
      if (this.quality.heartThrough) paintHeartThrough(figure, brush, pose.heart, mood)
    }
    paintMarked(figure, brush, { green: this.markGreen, red: this.markRed, hovered: this.hoverFace })
    this.cutOut(brush.g, pose)
    // Must cover whatever was painted, or remains would survive the next wipe. With a reach of 120
    // it is a square of 2 * (120 + 24) = 288 px around the centre.
    this.painted = [x - reach - AROUND, y - reach - AROUND, 2 * (reach + AROUND), 2 * (reach + AROUND)]
  }

  /** What she passes behind hides her. Only an opaque fill takes everything away. */
  private cutOut(g: CanvasRenderingContext2D, { decoupe }: FairyPose) {
    g.globalAlpha = 1
    g.globalCompositeOperation = 'destination-out'
    g.fillStyle = '#000'
    // `decoupe` may be one rectangle, a list of them or missing; `flat` turns each case into a
    // list.
    for (const { x, y, w, h, rayon } of [decoupe ?? []].flat()) {
      g.beginPath()
      g.roundRect(x, y, w, h, rayon)
      g.fill()
    }
    // Put back, or later drawing in the default mode would erase instead of paint.
    g.globalCompositeOperation = 'source-over'
  }

  /**
   * Arrow fields keep their `this`, so they can be handed on as callbacks.
   */
  pickFace = (x: number, y: number) => faceAt(this.figure, x, y)
  faceReport = (face: number) =>
    describeFace(this.figure, face, { yaw: this.rig.rotY, pitch: this.rig.tilt }, currentLanguage())
}
