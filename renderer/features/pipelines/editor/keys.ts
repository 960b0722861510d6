import type { KeyboardEvent } from 'react'
import { edgeIdOf, indexOfNode, parseBranchEdgeId } from '../model/edge-ids.ts'
import {
  canLink,
  connectPipelineSteps,
  deletePipelineSteps,
  reconnectPipelineEdge,
  removePipelineEdge,
} from '../model/edits.ts'
import { branchesOf, END_STEP_INDEX, targetsOf, type Origin, type Steps } from '../model/links.ts'
import type { Edit } from '../panels/host.ts'
import type { PipelineEdge, GraphNode } from './graph/elements.ts'

interface Shown {
  canEdit: boolean
  steps: Steps
  edit: Edit<Steps>
  nodes: readonly GraphNode[]
  edges: readonly PipelineEdge[]
  chosen: readonly string[]
  chosenLink: string | undefined
  choose(steps: string[], link?: string): void
  /** Goes on in the panel of the chosen step. */
  enterPanel(): void
}

const placeOf = (id: string) => `:is(.react-flow__node, g)[data-id="${CSS.escape(id)}"]`

const WAYS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

/** Down and up follow the links, from a step to its link and on; left and right go through all steps, or a step's links. */
function neighbourOf(id: string, key: string, { nodes, edges }: Shown): string | undefined {
  const edge = edges.find((other) => other.id === id)
  if (key === 'ArrowDown') return edge ? edge.target : edges.find(({ source }) => source === id)?.id
  if (key === 'ArrowUp') return edge ? edge.source : edges.find(({ target }) => target === id)?.id
  const row = edge ? edges.filter(({ source }) => source === edge.source) : nodes
  return row[row.findIndex((other) => other.id === id) + WAYS[key]!]?.id
}

/**
 * The canvas itself moves chosen steps with the arrow keys. The rest is here: on the canvas alone, so that no key pressed
 * in a panel ever deletes the step that is being set up.
 */
export function onCanvasKey(event: KeyboardEvent<HTMLElement>, shown: Shown) {
  const { canEdit, steps, edit, chosen, chosenLink, choose } = shown
  if (event.ctrlKey || event.metaKey || event.altKey) return
  const canvas = event.currentTarget
  const element = (event.target as Element).closest<HTMLElement>('.react-flow__node, .react-flow__edge')
  const id = element?.dataset['id']
  const isLink = element?.matches('g') ?? false
  const old = chosenLink === undefined ? undefined : parseBranchEdgeId(chosenLink)
  const way = WAYS[event.key]
  const lead = (origin: Origin, by: number) => {
    const places = [...steps.keys(), END_STEP_INDEX].filter((to) => to === old?.to || canLink(steps, origin, to))
    // A new link leads on, and not back into a circle, where it can.
    const to = old ? places[places.indexOf(old.to) + by] : (places.find((place) => place > origin.from) ?? places[0])
    if (to === undefined) return
    const change = (newest: Steps) =>
      old ? reconnectPipelineEdge(newest, old, to) : connectPipelineSteps(newest, origin, to)
    // Who listens where a link leads takes their time: drawn and led on, it is one act.
    edit(change, `lead ${origin.from}`, old ? Infinity : 0)
    choose([], edgeIdOf({ ...origin, to }))
    // For the link, which takes the focus as soon as it is drawn.
    element?.blur()
  }

  /** What had the focus may be gone, or drawn anew among the others: the keyboard stays on the canvas. */
  const stay = () =>
    requestAnimationFrame(() => {
      if (document.activeElement !== document.body) return
      const same = id && canvas.querySelector<HTMLElement>(placeOf(id))
      ;(same || canvas.querySelector<HTMLElement>('[tabindex="0"]'))?.focus()
    })

  // The panels follow a click a moment later. Until then, Delete would take the step that was open before.
  const isChosen = id === undefined || id === chosenLink || chosen.includes(id)

  if (event.key === 'Escape' && (chosen.length || old)) {
    choose([])
    stay()
  } else if (event.key === 'Delete' && canEdit && isChosen && (chosen.length || old)) {
    const gone = new Set(chosen.map(indexOfNode))
    edit((newest) => (old ? removePipelineEdge(newest, old) : deletePipelineSteps(newest, gone)))
    choose([])
    stay()
  } else if (!id) return
  else if (event.key === 'Enter' || event.key === ' ') {
    if (chosen.includes(id)) shown.enterPanel()
    else choose(isLink ? [] : [id], isLink ? id : undefined)
  } else if (chosen.includes(id) && canEdit) return
  else if (event.key === 'l' && canEdit && indexOfNode(id) in steps) {
    const from = indexOfNode(id)
    const origins = branchesOf(steps[from]!).map((branch) => ({ from, branch }))
    lead(origins.find((origin) => !targetsOf(steps, origin).length) ?? origins[0]!, 1)
  } else if (way && old && id === chosenLink && canEdit) lead(old, way)
  else if (way) {
    const next = neighbourOf(id, event.key, shown)
    if (next !== undefined) canvas.querySelector<HTMLElement>(placeOf(next))?.focus()
  } else return
  event.preventDefault()
}
