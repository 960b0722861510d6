import { useReactFlow } from '@xyflow/react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useStore } from '../../../../core/store.ts'
import { positionOf } from '../../model/analysis.ts'
import type { Steps } from '../../model/links.ts'
import { findOwnSteps } from '../../test-run/own-steps.ts'
import { usePipelineTestRun } from '../../test-run/usePipelineTestRun.ts'
import type { GraphState } from '../graph/elements.ts'

const SHOWN = new Set(['running', 'waiting_input', 'completed', 'failed', 'cancelled'])
const ROOM_MS = 50
/** A click on a step then shows what it did, too. */
const EXPLORED = new Set(['running', 'completed', 'failed'])

/** The test of the workflow that is edited, and what the graph shows of it. */
export function useEditorTest(orgSlug: string, wsSlug: string, pipelineId: string | undefined, steps: Steps) {
  const testRun = usePipelineTestRun(orgSlug, wsSlug, pipelineId)
  const { phase, stepStatuses, selectedStepIndex, steps: own } = useStore(testRun.marks)
  const { setCenter, getZoom, fitView } = useReactFlow()
  const isShown = SHOWN.has(phase)
  const places = isShown && own ? findOwnSteps(own, steps) : null
  const placeOf = (step: number) => (places ? places.get(step) : step)

  const centre = (index: number | undefined, duration: number) => {
    const step = index === undefined ? undefined : steps[index]
    if (!step) return
    const { x, y } = positionOf(step, index!)
    void setCenter(x + 110, y + 30, { zoom: getZoom(), duration })
  }
  const running =
    phase === 'running' ? [...stepStatuses].findLast(([, status]) => status === 'running')?.[0] : undefined
  const followed = useRef<number>(undefined)
  const follow = useEffectEvent((step: number | undefined) => {
    if (step !== undefined && step !== followed.current) centre(placeOf(step), 600)
    // Between two steps none runs: the one before is remembered until the run has ended.
    if (step !== undefined || phase !== 'running') followed.current = step
  })
  useEffect(() => follow(running), [running, phase])

  const showWhole = () => setTimeout(() => void fitView({ padding: '5%', maxZoom: 1.35, duration: 300 }), ROOM_MS)
  // The panel takes some of the graph's room, which the canvas learns a moment later.
  const makeRoom = useEffectEvent(() => {
    if (phase !== 'running') return showWhole()
    return setTimeout(() => centre(running === undefined ? undefined : placeOf(running), 300), ROOM_MS)
  })
  useEffect(() => {
    if (!isShown) return
    const timer = makeRoom()
    return () => clearTimeout(timer)
  }, [isShown])

  const marked = [...stepStatuses].flatMap(([step, status]) => {
    const place = placeOf(step)
    return place === undefined ? [] : [[place, status] as const]
  })
  const run: GraphState['run'] = isShown
    ? {
        statuses: new Map(marked),
        selected: selectedStepIndex === null ? null : (placeOf(selectedStepIndex) ?? null),
        isFlowing: phase === 'running',
      }
    : undefined
  return {
    testRun,
    isConfiguring: phase === 'configuring',
    run,
    /** Once its panel has moved, the graph has another shape of room. */
    showWhole,
    /** A step of the run, chosen in its panel. */
    selectStep(step: number | null) {
      testRun.selectStep(step)
      if (step !== null) centre(placeOf(step), 400)
    },
    /** A step of the graph. */
    exploreStep(index: number) {
      if (!EXPLORED.has(phase)) return
      const found = places ? [...places].find(([, place]) => place === index)?.[0] : index
      if (found === undefined) return
      testRun.selectStep(found)
      centre(index, 400)
    },
  }
}
export type EditorTest = ReturnType<typeof useEditorTest>
