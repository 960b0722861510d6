import { ReactFlowProvider } from '@xyflow/react'
import { Network } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import type { Slots } from '../../../core/features.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Slot } from '../../../shell/Slot.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useMapFocus } from './data/focus.ts'
import { useMapCards } from './data/map-cards.ts'
import { useTrees } from './data/trees.ts'
import { Mindmap } from './Mindmap.tsx'

/** A board as trees: every card with its subtasks, to be arranged and regrouped by hand. */
export default function MindmapView({ scopeId, view, ...project }: Slots['projectMindmap']) {
  const t = useText()
  const map = useMapCards(scopeId)
  const trees = useTrees(map.cards)
  const focus = useMapFocus(trees, map.cards !== undefined && !map.isLoading)
  const look = useEffectEvent(() => map.list.refresh())
  useEffect(() => {
    if (trees.isBehind) look()
  }, [trees.isBehind])

  const failure = map.error && safeErrorMessage(map.error, t('mindmap.cardsUnavailable'))
  const content = () => {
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
    return (
      <PaneEmpty
        icon={<Network aria-hidden />}
        title={t('mindmap.emptyTitle')}
        description={t('mindmap.emptyDescription')}
      />
    )
  }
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
