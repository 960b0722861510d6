/*
 * Draws the trees of a view as a canvas of cards and turns pointer and keyboard input into
 * opening, moving and regrouping them. The trees are cut down to the drawn cards, these get places
 * from the computed layout and the saved positions, and useMapElements makes nodes and edges of
 * them. Places during a drag live in local state and go to usePositions when it ends. The menu,
 * the keys and the hanging line change parents through one shared regroup object, and what is
 * pointed at sits in a highlight store that the cards read through context.
 */
import {
  SelectionMode,
  useReactFlow,
  useViewportStore,
  type NodeTypes,
  type EdgeTypes,
  type OnNodesChange,
} from '@xyflow/react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { ScopeView } from '../../../api/scopes.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useRightClick } from '../../../ui/graph/useRightClick.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { GraphCanvas } from '../../../ui/graph/GraphCanvas.tsx'
import { usePipelineCanvasSettings } from '../../../ui/graph/usePipelineCanvasSettings.ts'
import { keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { useCamera } from './canvas/camera.ts'
import { DragLine } from './canvas/DragLine.tsx'
import { placesOf, type MapEdge, type MapNode } from './canvas/elements.ts'
import { FoldsContext, HangingContext } from './canvas/hanging.ts'
import { createHighlight, HighlightContext } from './canvas/highlight.ts'
import { onMapKey } from './canvas/keys.ts'
import { cardStatusColor } from './canvas/looks.ts'
import './canvas/mindmap.css'
import { MindmapCardNode } from './canvas/MindmapCardNode.tsx'
import { MindmapEdge } from './canvas/MindmapEdge.tsx'
import { FEW } from './canvas/near.ts'
import { useHanging } from './canvas/use-hanging.ts'
import { useLeading } from './canvas/use-leading.ts'
import { useMapElements } from './canvas/use-nodes.ts'
import { useMotion } from './canvas/use-motion.ts'
import { usePointing } from './canvas/use-pointing.ts'
import { useCreateCard } from './data/create-card.ts'
import type { MapFocus } from './data/focus.ts'
import { useMapRelations, type useMapCards } from './data/map-cards.ts'
import { noMoveError, usePositions } from './data/positions.ts'
import { useRegroup } from './data/regroup.ts'
import { useDrawn, type Trees } from './data/trees.ts'
import { MapMenu, type MindmapContextMenuState } from './MapMenu.tsx'
import { buildRelationEdges } from './model/edges.ts'
import { branchIds } from './model/forest.ts'
import type { Point } from './model/layout.ts'
import { Toolbar } from './Toolbar.tsx'

// Objects that are made anew at each drawing would make the canvas draw everything anew.
const NODE_TYPES: NodeTypes = { mindmapCard: MindmapCardNode }
const EDGE_TYPES: EdgeTypes = { mindmapEdge: MindmapEdge }
const INPUT = { panOnDrag: [1, 2], selectionOnDrag: true }
const NOWHERE: ReadonlyMap<string, Point> = new Map()
/**
 * Shared as the first value of two states, which works because both are replaced by new sets and
 * not changed in place.
 */
const NOTHING: ReadonlySet<string> = new Set()
/** Below this nobody reads the small lines of a card. */
const READABLE = 0.62
const minimapColor = ({ data }: MapNode) => cardStatusColor(data.card)
interface Props {
  view: ScopeView
  map: ReturnType<typeof useMapCards>
  trees: Trees
  focus: MapFocus
  failure: string | null
}

export function Mindmap({ view, map, trees, focus, failure }: Props) {
  const t = useText()
  const { screenToFlowPosition } = useReactFlow()
  // The selector gives a yes or no and not the zoom itself. Going from 0.61 to 0.60 leaves the
  // answer as it was; only crossing 0.62 changes it.
  const isZoomedOut = useViewportStore(({ transform }) => transform[2] < READABLE)
  const input = usePipelineCanvasSettings(INPUT)
  const camera = useCamera()
  const relations = useMapRelations()
  // State without a setter: the store is made once for each mounted map and stays the same object,
  // so the context value below doesn't change from one drawing to the next.
  const [highlight] = useState(createHighlight)
  const [areRelationsShown, setRelationsShown] = useState(false)
  const [expanded, setExpanded] = useState(NOTHING)
  const [selected, setSelected] = useState(NOTHING)
  const [moving, setMoving] = useState(NOWHERE)
  const [currentId, setCurrentId] = useState<string | null>(null)
  const [menu, setMenu] = useState<MindmapContextMenuState | null>(null)
  const [isResetAsked, setResetAsked] = useState(false)

  const { forest, shown, roots } = trees
  const { focusedRootId } = focus
  const keptIds = [focus.openId, focus.localId]
  const drawn = useDrawn(trees, { focusedRootId, expanded, keptIds })
  const saved = usePositions(view)
  const positions = placesOf(drawn.cards, drawn.layout, saved.positions)
  // Relations are worked out only while one tree is focused, and from the ids of the cards drawn
  // now. They are built even while hidden, because the toolbar shows their count.
  const related = focusedRootId
    ? buildRelationEdges(relations.data ?? [], new Set(drawn.cards.map(({ id }) => id)), drawn.edges)
    : []
  const regroup = useRegroup({
    scopeId: view.scopeId,
    forest,
    list: map.list,
    onRooted: (cardId) => focus.showTree(cardId),
  })
  const createCard = useCreateCard(view.scopeId)
  // A missing move function means that this view can't be rearranged. Regrouping has its own
  // permission, so both are asked where edges may be led elsewhere.
  const canEdit = saved.move !== undefined
  const elements = useMapElements({
    trees,
    drawn,
    positions,
    relations: areRelationsShown ? related : [],
    focus,
    expanded,
    selected,
    currentId,
    canEdit: canEdit && regroup.mayRegroup,
  })
  const pointing = usePointing(highlight, elements.path, forest.cards)
  const leading = useLeading(regroup, highlight)
  const hanging = useHanging({
    highlight,
    edges: drawn.edges,
    isBusy: regroup.savingId !== null,
    onStart: () => regroup.setError(''),
    onDrop: regroup.hang,
  })
  const motion = useMotion(drawn.cards.length, moving.size > 0)
  // While cards are dragged, their places in moving win over the ones worked out above. Nodes that
  // aren't dragged are passed on as the same objects, which spares them a new drawing.
  const nodes = elements.nodes.map((node) => {
    const position = moving.get(node.id)
    return position ? { ...elements.withSize(node), position } : node
  })

  // The canvas has no width before it is measured, and fitting the camera to it would have nothing
  // to go by.
  const isSized = useViewportStore(({ width }) => width > 0)
  // An effect event sees the newest positions without being run by them. As a dependency of the
  // effect below, positions would move the camera each time a card is moved.
  const show = useEffectEvent((isSmooth: boolean) => {
    // A focused root that is no longer in the forest counts as none, and the camera then fits all
    // the drawn cards.
    const root = focusedRootId && forest.cards.has(focusedRootId) ? focusedRootId : null
    if (root) camera.centre(positions, branchIds(root, forest.cards, forest.children))
    else camera.fit(positions, isSmooth)
  })
  // The first fit passes false for isSmooth and the later ones true, so the flag is set only after
  // show has read it.
  const wasShown = useRef(false)
  useEffect(() => {
    if (!isSized) return
    show(wasShown.current)
    wasShown.current = true
  }, [isSized, focusedRootId])

  const open = (id: string) => {
    const card = forest.cards.get(id)
    if (!card) return
    // The first click on a root of another tree focuses that tree and stops there; with the tree
    // focused, a click on the same root opens the card.
    if (card.mindmap.isRoot && id !== focusedRootId) return focus.showTree(id)
    focus.open(card)
    // Another tree comes into sight by itself.
    if (card.mindmap.rootCardId === focusedRootId)
      camera.centre(positions, branchIds(id, forest.cards, forest.children))
  }
  /** A card that is out of sight comes into it, and then has the keyboard. */
  const wantsFocus = useRef(false)
  const goTo = (id: string) => {
    // A click changes currentId too, but only this flag makes the effect below move the keyboard
    // focus. It has to be set before the state, as the effect reads it afterwards.
    wantsFocus.current = true
    setCurrentId(id)
  }
  const canvas = useRef<HTMLDivElement>(null)
  const takeFocus = useEffectEvent(() => {
    if (!wantsFocus.current || !currentId) return
    wantsFocus.current = false
    // The id is escaped because it becomes part of a selector, where quotes or backslashes would
    // break it.
    const card = canvas.current?.querySelector<HTMLElement>(`.react-flow__node[data-id="${CSS.escape(currentId)}"]`)
    // Without preventScroll the browser would scroll the card into view by itself, out of step
    // with the camera.
    card?.focus({ preventScroll: true })
  })
  useEffect(() => takeFocus(), [currentId])

  const onNodesChange: OnNodesChange<MapNode> = (changes) => {
    elements.measure(changes.getByType('dimensions'))
    const choices = changes.getByType('select')
    // Selection changes name only the cards that changed, so they are merged into the present set.
    // With a and b selected, the changes a: false and c: true keep b and add c, which gives b and
    // c.
    if (choices.length)
      setSelected((now) => {
        const changed = new Map(choices.map((choice) => [choice.id, choice.selected]))
        const kept = [...now].filter((id) => changed.get(id) !== false)
        return new Set([...kept, ...[...changed].flatMap(([id, isSelected]) => (isSelected ? [id] : []))])
      })
    const moves = changes.getByType('position')
    if (!moves.length) return
    // Changes that carry no position are dropped. Cards dragged together arrive together and end
    // up in one map, so they are saved by one call.
    const places = new Map(moves.flatMap(({ id, position }) => (position ? [[id, position] as const] : [])))
    // At once: React would draw some moves only after the frame that they belong to.
    if (moves.some(({ dragging }) => dragging)) return flushSync(() => setMoving(places))
    // Reached when no card is being dragged any more: the local places are let go and the same
    // places are handed to be saved. Without a move function nothing is saved and the cards go
    // back to where they were.
    setMoving(NOWHERE)
    saved.move?.(places).catch(noMoveError)
  }
  const openMenu = (point: Point, cardId?: string) => {
    // Takes away the choice of an edge, so that it doesn't stay marked beside the menu.
    highlight.set((now) => ({ ...now, edge: null }))
    // The menu opens only when it has something to offer: creating a card, or regrouping the card
    // under the pointer. The place on the canvas is worked out now, so moving the map later
    // doesn't shift where a new card lands.
    if (createCard || (cardId && regroup.mayRegroup)) setMenu({ point, at: screenToFlowPosition(point), cardId })
  }
  // The minimap gets no menu. Elsewhere the closest node gives the card id, and a click beside the
  // cards gives undefined.
  const rightClick = useRightClick((point, element) => {
    if (!element.closest('.react-flow__minimap'))
      openMenu(point, element.closest<HTMLElement>('.react-flow__node')?.dataset['id'])
  })

  const root = forest.cards.get(focusedRootId ?? '')
  // The three sources are independent of each other, so up to three warnings can stand in the
  // toolbar at once.
  const failures = [
    ...(regroup.error ? [{ text: regroup.error }] : []),
    ...(failure ? [{ text: t('mindmap.cardsUnavailable'), detail: failure }] : []),
    ...(relations.error
      ? [
          {
            text: t('mindmap.relationsUnavailable'),
            detail: safeErrorMessage(relations.error, t('mindmap.relationsUnavailable')),
          },
        ]
      : []),
  ]
  return (
    <HighlightContext value={highlight}>
      <Toolbar
        rootCount={roots.length}
        subcardCount={shown.length - roots.length}
        title={root ? root.title || t('mindmap.focusedBranch') : null}
        relations={
          root
            ? {
                count: related.length,
                isShown: areRelationsShown,
                toggle: () => setRelationsShown(!areRelationsShown),
              }
            : null
        }
        busy={
          regroup.savingId
            ? t('mindmap.reparentSaving')
            : relations.isPending || (trees.isBehind && map.isLoading)
              ? t('common.loading')
              : null
        }
        failures={failures}
        onClearFocus={focus.clear}
        onFit={() => camera.fit(positions)}
        onReset={canEdit ? () => setResetAsked(true) : undefined}
      />
      <div
        ref={canvas}
        className={`mindmap relative min-h-0 flex-1 ${isZoomedOut ? 'mindmap-zoomed-out' : ''} ${motion}`}
      >
        <FoldsContext
          value={{
            // Makes a new set each time, because React takes an unchanged object for unchanged
            // state and wouldn't draw again.
            toggle: (id) =>
              setExpanded(
                expanded.has(id) ? new Set([...expanded].filter((one) => one !== id)) : new Set([...expanded, id]),
              ),
          }}
        >
          <HangingContext value={hanging.start}>
            <GraphCanvas<MapNode, MapEdge>
              aria-label={t('mindmap.canvas')}
              help={t('mindmap.canvasHelp')}
              // Keys reach the map after a click on an edge too.
              tabIndex={-1}
              nodes={nodes}
              edges={elements.edges}
              nodeTypes={NODE_TYPES}
              edgeTypes={EDGE_TYPES}
              minimapColor={drawn.cards.length > FEW ? undefined : minimapColor}
              onNodesChange={onNodesChange}
              onNodeClick={({ shiftKey }, { id }) => {
                setCurrentId(id)
                // That chooses one card more.
                if (!shiftKey) open(id)
              }}
              onNodeMouseEnter={(_, { id }) => {
                // Cards that pass under the pointer during a drag mustn't light up their paths.
                if (!moving.size) pointing.enter(id)
              }}
              onNodeMouseLeave={pointing.leave}
              onNodeDragStart={pointing.leave}
              onEdgeClick={(_, edge) => {
                regroup.setError('')
                // Only edges between parent and child can be chosen. A click on a relation does no
                // more than clear the last error.
                if (edge.data?.kind === 'structure') leading.choose(edge)
              }}
              onPaneClick={() => {
                leading.choose(null)
                if (focusedRootId) focus.clear()
              }}
              onFocus={({ target }) => {
                // Focus events bubble in React, so this also hears of elements inside a card. Only
                // focus on the node itself makes that card the current one.
                if (target.matches('.react-flow__node')) setCurrentId((target as HTMLElement).dataset['id']!)
              }}
              onKeyDown={(event) =>
                onMapKey(event, {
                  positions,
                  chosenEdge: highlight.get().edge,
                  open,
                  goTo,
                  // A key press has no pointer position, so the place of the menu is taken from
                  // the focused element.
                  openMenu: (id, element) => openMenu(keyboardMenuAnchor(element), id),
                  move: saved.move && ((id, to) => void saved.move?.(new Map([[id, to]])).catch(noMoveError)),
                  detach: regroup.mayRegroup
                    ? (id) => {
                        // The chosen edge may be the very one that detaching removes, so the
                        // choice is dropped first.
                        leading.choose(null)
                        regroup.hang(id, null)
                      }
                    : undefined,
                })
              }
              {...rightClick}
              {...leading.canvas}
              nodesConnectable={canEdit && regroup.mayRegroup}
              connectOnClick={false}
              connectionRadius={24}
              reconnectRadius={9}
              deleteKeyCode={null}
              selectionKeyCode={null}
              multiSelectionKeyCode="Shift"
              disableKeyboardA11y
              {...input}
              selectionMode={SelectionMode.Partial}
              selectNodesOnDrag={false}
              nodeDragThreshold={5}
              minZoom={0.24}
              maxZoom={1.45}
            />
          </HangingContext>
        </FoldsContext>
      </div>
      {hanging.line && <DragLine line={hanging.line} />}
      <MapMenu
        menu={menu}
        onClose={() => setMenu(null)}
        cards={forest.cards}
        shown={shown}
        regroup={regroup}
        createCard={createCard}
        move={saved.move}
        reload={map.list.reload}
        onCreated={focus.open}
      />
      <ConfirmDialog
        isOpen={isResetAsked}
        danger
        title={t('mindmap.resetLayout')}
        message={t('mindmap.resetLayoutConfirm')}
        confirmLabel={t('mindmap.resetLayout')}
        onConfirm={async () => {
          await saved.reset?.().catch(noMoveError)
          setResetAsked(false)
          // In this closure, positions still holds the places from before the reset. An empty map
          // in place of the saved ones makes the camera fit the computed layout alone.
          camera.fit(placesOf(drawn.cards, drawn.layout, new Map()))
        }}
        onCancel={() => setResetAsked(false)}
      />
    </HighlightContext>
  )
}
