/*
 * Lists the memories of a workspace or of one agent, with filters, summary figures, a form to add
 * one and a dialog to consolidate them. The inner component holds the filters and gives them to
 * one query, whose answer feeds the count in the heading, the figures and the rows. Adding and
 * consolidating leave the rows alone and ask that query to reload afterwards. The exported
 * component just wraps the inner one in a key, which decides when all this state starts over.
 */
import { Brain, Plus, RefreshCw, Sparkles } from 'lucide-react'
import { useState } from 'react'
import type { AgentMemory } from '../../../api/memory.ts'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { AddMemoryForm } from './AddMemoryForm.tsx'
import { ConsolidationDialog } from './ConsolidationDialog.tsx'
import { useMemories, type MemoryFilterState } from './memories.ts'
import { MemoryFilters } from './MemoryFilters.tsx'
import { MemoryRow } from './MemoryRow.tsx'
import { shortenMemoryTitle, statisticsOf } from './vocabulary.ts'

export interface MemoryReviewPanelProps {
  orgSlug: string
  wsSlug: string
  /** Whose memory it is, in the mode `agent`. */
  agentConfigId?: string
  /**
   * Picks the titles, the first review filter and whether adding is offered. It doesn't narrow the
   * query: that follows `agentConfigId` alone.
   */
  mode?: 'workspace' | 'agent'
  /**
   * Not enough by itself: the button also needs the permission `ai.use`.
   */
  canConsolidate?: boolean
  /** What it stands in has a title already. */
  hidesTitle?: boolean
}

/**
 * Counts the loaded rows, which the current filters and the limit of the query have narrowed, so
 * the figures can be smaller than the total in the heading. Before the first answer there are no
 * items and the figures would be zeros; the dash keeps those from looking like a result.
 */
function Statistics({ items, isKnown }: { items: readonly AgentMemory[]; isKnown: boolean }) {
  const t = useText()
  const figures = statisticsOf(items)
  return (
    <dl className="grid grid-cols-3 divide-x divide-line rounded-lg border border-line bg-elevated">
      {(['candidates', 'confirmed', 'confidence'] as const).map((name) => (
        <div key={name} className="min-w-0 px-3 py-2">
          <dt className="truncate text-xs leading-4 text-muted">{t(`memory.review.stats.${name}`)}</dt>
          <dd className="font-figure text-lg leading-6 font-bold tabular-nums">{isKnown ? figures[name] : '–'}</dd>
        </div>
      ))}
    </dl>
  )
}

interface ListProps {
  items: readonly AgentMemory[]
  isLoading: boolean
  error: string
  onRetry(): Promise<void>
  onOpen(memory: AgentMemory): void
}

function Memories({ items, isLoading, error, onRetry, onOpen }: ListProps) {
  const t = useText()
  // One time for the whole list, so that the ages in all rows are measured from the same moment.
  const now = useNow('minute')
  // Loading and failure fill the pane only while there are no rows. Once there are some, a failure
  // becomes a callout above them and loading shows as `aria-busy`, so a failed reload doesn't take
  // away what is being read.
  if (items.length === 0) {
    // Comes before the other two: while an answer is awaited, nobody can say yet that nothing is
    // remembered.
    if (isLoading) return <PaneLoading rows={3} />
    if (error) return <PaneFailed description={error} onRetry={onRetry} />
    return (
      <PaneEmpty
        icon={<Brain aria-hidden />}
        title={t('memory.review.emptyTitle')}
        description={t('memory.review.emptyDescription')}
      />
    )
  }
  return (
    <>
      {error && (
        <RetryCallout tone="warning" onRetry={onRetry}>
          {error}
        </RetryCallout>
      )}
      <ul aria-busy={isLoading} className="grid gap-2">
        {items.map((memory) => (
          <MemoryRow key={memory.id} memory={memory} now={now} onOpen={() => onOpen(memory)} />
        ))}
      </ul>
    </>
  )
}

function Review({ orgSlug, wsSlug, agentConfigId, mode = 'workspace', ...props }: MemoryReviewPanelProps) {
  const { canConsolidate = false, hidesTitle = false } = props
  const t = useText()
  const { pushPanel } = usePanelStack()
  const mayUse = useOptionalPermissions().can('ai.use')
  const isOfAgent = mode === 'agent'
  // A workspace starts with what still awaits a judgement, an agent with its confirmed memories as
  // well. This is read at mount only; a later change of `mode` alone leaves the filters as they
  // are.
  const [filters, setFilters] = useState<MemoryFilterState>({
    search: '',
    review: isOfAgent ? 'all' : 'candidates',
    origin: 'all',
    horizon: 'all',
  })
  const [isAdding, setAdding] = useState(false)
  const [isConsolidating, setConsolidating] = useState(false)
  const { items, total, truncated, isKnown, isLoading, error, reload } = useMemories(
    orgSlug,
    wsSlug,
    agentConfigId,
    filters,
  )
  // The panel gets ids and not the memory, so whatever draws it has to load the memory itself. The
  // title is shortened here, before it reaches the stack.
  const open = ({ id, title, status }: AgentMemory) =>
    pushPanel({
      type: 'memory-review-detail',
      id,
      title: shortenMemoryTitle(title),
      accent: status === 'confirmed' ? 'rgba(96,165,250,0.5)' : 'rgba(139,92,246,0.52)',
      noPadding: true,
      replaceExistingType: true,
      data: { memoryId: id, orgSlug, wsSlug },
    })
  // A total of 200 in a truncated answer reads "200+"; at zero the count is left out.
  return (
    <div className="grid gap-3">
      <div>
        <SectionHeading
          title={
            hidesTitle ? (
              <span className="font-normal text-muted">{t('memory.review.listTitle')}</span>
            ) : (
              t(isOfAgent ? 'memory.review.agentTitle' : 'memory.review.workspaceTitle')
            )
          }
          count={total > 0 ? `${total}${truncated ? '+' : ''}` : undefined}
          level={3}
        >
          <IconButton
            icon={isLoading ? <Spinner /> : <RefreshCw />}
            label={t('common.refresh')}
            onClick={() => void reload()}
          />
          {canConsolidate && mayUse && (
            <Button variant="secondary" size="sm" onClick={() => setConsolidating(true)}>
              <Sparkles size={14} aria-hidden />
              {t('memory.review.consolidate')}
            </Button>
          )}
          {isOfAgent && agentConfigId && mayUse && (
            <Button variant="secondary" size="sm" aria-expanded={isAdding} onClick={() => setAdding(!isAdding)}>
              {!isAdding && <Plus size={14} aria-hidden />}
              {t(isAdding ? 'common.cancel' : 'team.detail.addMemory')}
            </Button>
          )}
        </SectionHeading>
        <p className="text-xs leading-4.5 text-muted">
          {t(isOfAgent ? 'memory.review.agentHint' : 'memory.review.workspaceHint')}
        </p>
      </div>
      {isAdding && agentConfigId && (
        <AddMemoryForm
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          agentConfigId={agentConfigId}
          onAdded={() => {
            // Closes the form without waiting for the reload. The old rows stay meanwhile, and the
            // new memory shows up only if it passes the current filters.
            setAdding(false)
            void reload()
          }}
        />
      )}
      <Statistics items={items} isKnown={isKnown} />
      <MemoryFilters filters={filters} onChange={setFilters} />
      <Memories items={items} isLoading={isLoading} error={error} onRetry={reload} onOpen={open} />
      <ConsolidationDialog
        isOpen={isConsolidating}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        agentConfigId={agentConfigId}
        onClose={() => setConsolidating(false)}
        onApplied={() => void reload()}
      />
    </div>
  )
}

/**
 * What a workspace or one of its agents remembers, to be looked through and judged. It opens details on the panel stack
 * around it.
 */
export default function MemoryReviewPanel(props: MemoryReviewPanelProps) {
  // Another workspace or agent makes another key, so React mounts the panel anew. Without it, the
  // filters and a half-filled form would move on to the next agent, and the query would keep
  // showing the rows of the one before while it loads. Without an agent the key ends in
  // "undefined", which stays the same between renders.
  return <Review key={`${props.orgSlug}/${props.wsSlug}/${props.agentConfigId}`} {...props} />
}
