/*
 * Loads the cards of a scope, makes trees of them and decides what the pane shows: the map, a
 * failure, a loading state or an invitation to create the first card. The focus state is held here
 * and not in the map, because the panel of the opened card stands beside the content and must
 * outlast a switch between these states. Mindmap uses hooks of the canvas library, so it has to be
 * rendered inside the provider.
 */
import { ReactFlowProvider } from '@xyflow/react'
import { Network, Plus } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { Slots } from '../../../core/features.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { Slot } from '../../../shell/Slot.tsx'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useProjectOperations, useScopeData } from '../../projects/public.ts'
import { useCreateCard } from './data/create-card.ts'
import { useMapFocus, type MapFocus } from './data/focus.ts'
import { useMapCards } from './data/map-cards.ts'
import { useTrees } from './data/trees.ts'
import { Mindmap } from './Mindmap.tsx'

/** Nothing stands on the map. What a filter hides isn't missing. */
function EmptyMap({
  scopeId,
  reload,
  onCreated,
}: {
  scopeId: string
  reload(): Promise<unknown>
  onCreated: MapFocus['open']
}) {
  const t = useText()
  const { hasActiveFilters } = useScopeData()
  const { showError } = useProjectOperations()
  const createCard = useCreateCard(scopeId)
  const [isCreating, setCreating] = useState(false)
  const create = async () => {
    expectField()
    setCreating(true)
    try {
      // The assertion holds because the button that calls this is drawn only when createCard
      // exists.
      const card = await createCard!()
      // Awaited before the card is opened, so that the reload has ended by the time the focus
      // looks for the card.
      await reload()
      const mindmap = { isRoot: true, rootCardId: card.id, depth: 0 }
      onCreated({ ...card, columnId: card.columnId ?? '', mindmap }, 'overview')
    } catch (error) {
      expectNothing()
      showError(safeErrorMessage(error, t('api.cards.createTaskError')))
    }
    setCreating(false)
  }
  return (
    <PaneEmpty
      icon={<Network aria-hidden />}
      title={t('mindmap.emptyTitle')}
      description={t('mindmap.emptyDescription')}
      action={
        createCard &&
        !hasActiveFilters && (
          <Button disabled={isCreating} onClick={() => void create()}>
            <Plus size={14} aria-hidden />
            {t('mindmap.createCard')}
          </Button>
        )
      }
    />
  )
}

/** A board as trees: every card with its subtasks, to be arranged and regrouped by hand. */
export default function MindmapView({ scopeId, view, ...project }: Slots['projectMindmap']) {
  const t = useText()
  const map = useMapCards(scopeId)
  const trees = useTrees(map.cards)
  // The second argument is true only when cards have arrived and no load is running.
  const focus = useMapFocus(trees, map.cards !== undefined && !map.isLoading)
  // As an effect event it stays out of the dependencies, so a refresh is asked for when isBehind
  // turns true and not at each drawing.
  const look = useEffectEvent(() => map.list.refresh())
  useEffect(() => {
    if (trees.isBehind) look()
  }, [trees.isBehind])

  const failure = map.error && safeErrorMessage(map.error, t('mindmap.cardsUnavailable'))
  // The order of the checks matters. Trees that can be drawn come first, so a failed refresh
  // leaves the map in place and is passed to it as a warning. The empty state comes last, once
  // cards are there and the trees have caught up with them.
  const content = () => {
    // The key is the view's id, so another view mounts the map anew, with its selection, open
    // branches and camera start reset.
    if (trees.shown.length)
      return (
        <ReactFlowProvider key={view.id}>
          <Mindmap view={view} map={map} trees={trees} focus={focus} failure={failure} />
        </ReactFlowProvider>
      )
    if (!map.cards && failure)
      return (
        <PaneFailed title={t('mindmap.cardsUnavailable')} description={failure} onRetry={() => map.list.reload()} />
      )
    if (!map.cards || trees.isBehind) return <PaneLoading />
    return <EmptyMap scopeId={scopeId} reload={map.list.reload} onCreated={focus.open} />
  }
  // An opened card that isn't in the forest is still passed to the slot, but with a null scope.
  const isPlaced = focus.opened !== null && trees.forest.cards.has(focus.opened.id)
  return (
    <>
      {content()}
      <Slot
        name="projectCard"
        {...project}
        card={focus.opened}
        scopeId={isPlaced ? scopeId : null}
        onClose={focus.leaveCard}
      />
    </>
  )
}
