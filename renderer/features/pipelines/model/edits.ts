import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { positionOf, type Position } from './analysis.ts'
import { renumbered, START_STEP_INDEX, targetsOf, withTargets, type Link, type Origin, type Steps } from './links.ts'

type Kind = PipelineStep['type']

const CAN_START = new Set<string>(['agent_execution', 'notification', 'action'])
export const canStart = ({ type }: Pick<PipelineStep, 'type'>) => CAN_START.has(type)

/** One rule for every way of linking: new, led to another step, or drawn to a step that is just being added. */
export function canLink(steps: Steps, origin: Origin, to: number): boolean {
  if (to === START_STEP_INDEX || origin.from === to || targetsOf(steps, origin).includes(to)) return false
  return origin.branch !== 'start' || (to in steps && canStart(steps[to]!))
}

export const connectPipelineSteps = (steps: Steps, origin: Origin, to: number): Steps =>
  canLink(steps, origin, to) ? withTargets(steps, origin, (old) => [...old, to]) : steps

/** The link keeps its place among its branch's links. */
export const reconnectPipelineEdge = (steps: Steps, link: Link, to: number): Steps =>
  canLink(steps, link, to)
    ? withTargets(steps, link, (old) => old.map((target) => (target === link.to ? to : target)))
    : steps

export const removePipelineEdge = (steps: Steps, link: Link): Steps =>
  withTargets(steps, link, (old) => old.filter((to) => to !== link.to))

/** What each kind of step begins with. */
function blankStep(type: Kind): PipelineStep {
  switch (type) {
    case 'agent_execution':
      return {
        type,
        agentMode: 'assigned_agent',
        objective: '',
        useContextFromPreviousStep: true,
        outputVariables: [],
      }
    case 'approval_gate':
      return { type, approverIds: [], onApprovedSteps: [], onRejectedSteps: [], message: '' }
    case 'condition': {
      const test = { field: '', conditionSource: 'legacy', operator: 'eq', value: '' } as const
      return { type, ...test, onTrue: -1, onFalse: -1, onTrueSteps: [], onFalseSteps: [] }
    }
    case 'notification':
      return { type, channels: ['in_app'], severity: 'info', message: '', chatNotifyMode: 'mentions' }
    case 'action':
      return { type, actionType: 'move_card', targetColumnIntent: 'in_progress', order: 0 }
    case 'loop':
      return { type, maxIterations: 3, onLoopSteps: [], onDoneSteps: [] }
  }
}

/** The room that a step takes, with its surroundings. */
const ROOM = { x: 280, y: 140 }

/** What is added where another step stands moves down until it covers none. */
function freePlace(steps: Steps, at: Position): Position {
  const taken = steps.map(positionOf).find((old) => Math.abs(old.x - at.x) < ROOM.x && Math.abs(old.y - at.y) < ROOM.y)
  return taken ? freePlace(steps, { x: at.x, y: taken.y + ROOM.y }) : at
}

/** The new step is the last one. `origin` is where a link to it begins. */
export function addPipelineStep(steps: Steps, type: Kind, label: string, at: Position, origin?: Origin): Steps {
  const added = [...steps, { ...blankStep(type), label, position: freePlace(steps, at) }]
  return origin ? connectPipelineSteps(added, origin, steps.length) : added
}

/** Those that stay get new numbers, and every link follows them. */
export function deletePipelineSteps(steps: Steps, gone: ReadonlySet<number>): Steps {
  const left = [...steps.keys()].filter((index) => !gone.has(index))
  if (left.length === steps.length) return steps
  const places = new Map(left.map((old, place) => [old, place]))
  return left.map((index) => renumbered(steps[index]!, (old) => places.get(old)))
}

/** Lays fields over one step, as every panel does. `undefined` takes a field away: it is not sent. */
export const changeStep = (steps: Steps, index: number, fields: Partial<PipelineStep>): Steps =>
  steps.map((step, place) => (place === index ? ({ ...step, ...fields } as PipelineStep) : step))

export const moveSteps = (steps: Steps, places: ReadonlyMap<number, Position>): Steps =>
  steps.map((step, index) => (places.has(index) ? { ...step, position: places.get(index)! } : step))
