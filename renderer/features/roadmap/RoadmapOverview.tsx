/*
 * Shows a saved roadmap: its progress, the next phase to open, the phases with their cards, and
 * the cards that serve no deliverable. Roadmap, tracking and progress come from the parent's
 * `data`, and edits to phases go back up through `onSave`. Linking a card is done here, but
 * through the parent's `attempt`, so its failure appears in the same callout as the others. After
 * a link or an unlock the readings concerned are loaded again, which brings the lists up to date.
 */
import { PencilLine, Sparkles } from 'lucide-react'
import { useRef, useState } from 'react'
import { linkRoadmapCards, type ProjectRoadmap, type RoadmapProgress } from '../../api/roadmap.ts'
import { useProjectAbilities } from '../../contexts/project-abilities.ts'
import { useUpdateSearchParams } from '../../contexts/url-state.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { ScreenHeader } from '../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { formatPercent } from '../../ui/format/number-format.ts'
import { UnlinkedCardList } from '../../ui/roadmap/DeliverableCards.tsx'
import { RoadmapStageBar, RoadmapStageCounts } from '../../ui/roadmap/RoadmapStages.tsx'
import { useCardOperations, useProjectData, useProjectOperations } from '../projects/public.ts'
import { AiDirection, Thinking } from './AiDirection.tsx'
import type { RoadmapPlace } from './data/place.ts'
import type { Proposal } from './data/proposal.ts'
import type { PhasesChange, RoadmapData } from './data/useRoadmap.ts'
import { PhaseList } from './phases/PhaseList.tsx'
import { UnlockBlock } from './UnlockBlock.tsx'

/**
 * Takes an undefined progress as well, for the time before the first reading has arrived.
 */
function Summary({ progress }: { progress: RoadmapProgress | undefined }) {
  const t = useText()
  const coverage = progress?.coverage
  // `globalProgress` stands in only where the answer has no coverage. So 40 without coverage shows
  // as 40 percent, while the same 40 beside a coverage but without `acceptedPercent` shows a dash.
  // An accepted percentage of 0 stays 0, since `??` passes over null and undefined alone.
  const accepted = progress?.acceptedPercent ?? (coverage ? undefined : progress?.globalProgress)
  return (
    <section className="flex flex-wrap items-center gap-x-8 gap-y-3 rounded-lg border border-line bg-surface p-4">
      <p className="grid justify-items-start">
        <span className="font-figure text-2xl font-semibold">
          {accepted === undefined ? '—' : formatPercent(accepted)}
        </span>
        <span className="text-xs leading-4 text-muted">{t('roadmapView.stage.accepted')}</span>
      </p>
      <div className="grid min-w-[min(100%,18rem)] flex-1 gap-2">
        <div>
          <h3 className="font-semibold">{t('roadmapView.globalProgress')}</h3>
          <p className="text-xs leading-4.5 text-muted">{t('roadmapView.acceptedExplainer')}</p>
        </div>
        <RoadmapStageBar counts={progress?.counts} />
        <div className="flex flex-wrap justify-between gap-x-6 gap-y-1 text-xs leading-4 text-muted">
          <RoadmapStageCounts counts={progress?.counts} />
          {coverage && (
            <p>
              {t('roadmapView.coverage', { linked: coverage.linkedCards, total: coverage.totalCards })}
              {coverage.unlinkedCards > 0 && (
                <span className="text-warning">
                  {' · '}
                  {t('roadmapView.unlinkedCount', { count: coverage.unlinkedCards })}
                </span>
              )}
            </p>
          )}
        </div>
      </div>
    </section>
  )
}

interface Props {
  place: RoadmapPlace
  data: RoadmapData
  roadmap: ProjectRoadmap
  proposal: Proposal
  error: string | null
  isSaving: boolean
  /**
   * Clears the old message, runs the work and resolves to false when that fails, so callers need
   * no catch of their own for it.
   */
  attempt(work: () => Promise<unknown>): Promise<boolean>
  onEdit(): void
  onGenerate(): void
  /** Says whether it was saved. */
  onSave(change: PhasesChange): Promise<boolean>
}

/** The phases of a project with the cards that serve them. */
export function RoadmapOverview({ place, data, roadmap, proposal, error, isSaving, attempt, ...on }: Props) {
  const { onEdit, onGenerate, onSave } = on
  const t = useText()
  const can = useProjectAbilities()
  const { cards } = useProjectData()
  const { cardSaved } = useCardOperations()
  const { refresh } = useProjectOperations()
  const updateSearchParams = useUpdateSearchParams()
  const [isAsking, setAsking] = useState(false)
  // The button that opens the AI panel, kept so that the focus can return to it.
  const asks = useRef<HTMLButtonElement>(null)
  // Holds one card at a time and goes to both lists, as a card can move from one to the other.
  const [busyCardId, setBusyCardId] = useState<string | null>(null)
  const progress = data.progress.data
  const tracking = data.tracking.data
  const coverage = progress?.coverage
  // One callout serves both readings, with tracking's error first, and its retry loads both again.
  // An error from the parent takes precedence and comes without a retry, because repeating the
  // readings would not repeat the failed action.
  const unread = data.tracking.error ?? data.progress.error

  // The open card is named in the query of the address, so this component holds no state for it.
  const openCard = (cardId: string) =>
    updateSearchParams((query) => {
      query.set('card', cardId)
      query.delete('view')
    })
  // Links, moves or unlinks a card, depending on whether `deliverableId` is null.
  // `expectedDeliverableId` is the link that the caller's list started from: the phase list passes
  // it as `from`, the list of unlinked cards passes null.
  const link = async (cardId: string, deliverableId: string | null, expectedDeliverableId: string | null) => {
    setBusyCardId(cardId)
    const item = { cardId, deliverableId, expectedDeliverableId }
    // A failure does not stop the steps below: progress is read again either way, and the card is
    // released afterwards.
    const isLinked = await attempt(() => linkRoadmapCards(place.orgSlug, place.wsSlug, place.projectId, [item]))
    const card = cards.find(({ id }) => id === cardId)
    // Puts the new link into the project's own copy of the card without waiting for a reload. A
    // card missing from that list has no copy to change and is passed over.
    if (isLinked && card) cardSaved({ ...card, roadmapDeliverableId: deliverableId })
    // Until then the list shows the card where it was.
    await data.reloadProgress()
    setBusyCardId(null)
  }
  // The filter drops a missing tracking and a count of zero alike: four phases with none generated
  // give the phase count alone, not a stray 0 after it.
  const facts = [
    t('wizard.phaseCount', { count: roadmap.phases.length }),
    tracking?.executedPhases.length && t('roadmapView.generatedPhases', { count: tracking.executedPhases.length }),
  ].filter(Boolean)

  // Editing waits while a proposal is being generated, because the proposal replaces the draft
  // when it arrives. Asking the AI takes two abilities, editing the project and running agents;
  // editing by hand takes the first.
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <ScreenHeader level={2} title={t('roadmapView.title')} detail={facts.join(' · ')}>
        {can.editProject && can.runAgents && (
          <Button
            ref={asks}
            variant="secondary"
            aria-expanded={isAsking}
            disabled={proposal.isGenerating}
            onClick={() => setAsking(!isAsking)}
          >
            <Sparkles size={14} aria-hidden />
            {t('roadmapView.reorientWithAi')}
          </Button>
        )}
        {can.editProject && (
          <Button variant="secondary" disabled={proposal.isGenerating || isSaving} onClick={onEdit}>
            <PencilLine size={14} aria-hidden />
            {t('roadmapView.edit')}
          </Button>
        )}
      </ScreenHeader>
      {/* Deliverables far down are changed too. */}
      <div className="mx-auto w-full max-w-260 px-6 pt-4 pb-2 empty:hidden">
        {(error ?? unread) && (
          <Callout
            tone="error"
            role="alert"
            action={
              !error && (
                <Button
                  variant="secondary"
                  size="sm"
                  onClick={() => void Promise.all([data.reloadTracking(), data.reloadProgress()])}
                >
                  {t('common.retry')}
                </Button>
              )
            }
          >
            {error ?? safeErrorMessage(unread, t('roadmapView.unknownError'))}
          </Callout>
        )}
      </div>
      <ScrollArea place={`roadmap ${place.projectId}`}>
        <div className="mx-auto grid max-w-260 gap-4 p-6">
          {isAsking && (
            <AiDirection
              proposal={proposal}
              onGenerate={onGenerate}
              isChange
              onClose={() => {
                setAsking(false)
                // Closing removes the panel and whatever had the focus in it; without this,
                // somebody on the keyboard would lose their place.
                asks.current?.focus()
              }}
            />
          )}
          {proposal.isGenerating && <Thinking />}
          <Summary progress={progress} />
          <UnlockBlock
            place={place}
            roadmap={roadmap}
            tracking={tracking}
            onUnlocked={() => {
              // Tracking says which phase is current, so the unlock block can offer the one after
              // it once this has arrived.
              void data.reloadTracking()
              void data.reloadProgress()
              refresh()
            }}
          />
          <PhaseList
            roadmap={roadmap}
            tracking={tracking}
            progress={progress}
            busyCardId={busyCardId}
            isSaving={isSaving}
            openCard={openCard}
            onSave={onSave}
            onMove={(card, next, from) => void link(card.id, next, from)}
          />
          <UnlinkedCardList
            cards={progress?.unlinkedCards ?? []}
            hasMore={progress?.unlinkedHasMore ?? false}
            danglingLinks={coverage?.danglingLinks ?? 0}
            roadmap={roadmap}
            busyCardId={busyCardId}
            readOnly={!can.editCard}
            onOpenCard={openCard}
            onLink={(card, deliverableId) => void link(card.id, deliverableId, null)}
          />
        </div>
      </ScrollArea>
    </div>
  )
}
