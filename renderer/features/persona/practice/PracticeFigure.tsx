/*
 * Runs a drawing loop on one canvas for as long as the figure is shown. Each frame builds the pose
 * from the time since the loop began, first the mood and then the act over it, and hands it to the
 * renderer. A new mood or act starts the loop and its time again, while the renderer in the ref is
 * kept.
 */
import { useEffect, useRef, useState, type PointerEvent } from 'react'
import { FairyRenderer } from '../figure/renderer.ts'
import { fairyAct, type ActId } from '../motion/fairy-acts.ts'
import { applyMoodToPose, fairyMoodById, type MoodId } from '../motion/moods.ts'
import { createFairyPose, FAIRY_BEAT, resetFairyPose } from '../motion/pose.ts'

const SIZE = 320

/** Draws her large, and tells what the renderer knows of the face under the pointer. */
export function PracticeFigure({ mood, act }: { mood: MoodId; act: ActId | undefined }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const renderer = useRef<FairyRenderer>(null)
  const [report, setReport] = useState('')
  useEffect(() => {
    const painter = (renderer.current ??= new FairyRenderer(canvas.current!))
    painter.setViewport(SIZE * 1.6, SIZE * 1.2)
    painter.setSize(SIZE)
    const pose = createFairyPose()
    const began = performance.now()
    let last = began
    let pending = requestAnimationFrame(function frame(now) {
      // The first frame may have begun before this effect.
      const seconds = Math.max(0, now - began) / 1000
      // The one pose is used for every frame, so what the last frame left in it must go before
      // mood and act are applied.
      resetFairyPose(pose)
      pose.spread = fairyMoodById(mood).spread
      applyMoodToPose(mood, seconds / FAIRY_BEAT, pose)
      if (act) {
        const { beats, apply } = fairyAct(act)
        // The remainder repeats the act: with 4 beats, beat 6 is at 0.5 of the second round.
        apply((seconds / FAIRY_BEAT / beats) % 1, pose, 0.3)
      }
      pose.acting = true
      painter.render(pose, Math.min(0.05, (now - last) / 1000))
      last = now
      pending = requestAnimationFrame(frame)
    })
    return () => cancelAnimationFrame(pending)
  }, [mood, act])
  const point = ({ nativeEvent: { offsetX, offsetY } }: PointerEvent) => {
    const painter = renderer.current!
    // Set on the renderer too, which outlives this call, so later frames can draw with it.
    painter.hoverFace = painter.pickFace(offsetX, offsetY)
    setReport(painter.faceReport(painter.hoverFace))
  }
  return (
    <div className="flex flex-wrap gap-6">
      <canvas ref={canvas} className="rounded-lg border border-line bg-floor" onPointerMove={point} />
      <pre className="min-w-0 flex-1 text-2xs whitespace-pre-wrap text-muted">{report}</pre>
    </div>
  )
}
