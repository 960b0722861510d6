/*
 * Picks what a project's roadmap page shows: a loading or failure pane while there is no roadmap,
 * the editor while a draft exists, the empty state when there are no phases, and the overview
 * otherwise. Draft and proposal sit in stores kept by project, so a proposal that arrives opens
 * the editor simply by setting the draft. Saving from the editor or the overview runs through
 * `save`, which wraps `attempt`: the first admits one save at a time, the second turns a failure
 * into the message on screen.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { refuseEditInPart } from '../../api/roadmap.ts'
import { meaningOf, safeErrorMessage } from '../../core/errors.ts'
import type { Slots } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { useErrorLine } from '../../ui/behaviour/useErrorLine.ts'
import { useStore } from '../../core/store.ts'
import { PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { useProjectData, useProjectOperations } from '../projects/public.ts'
import { changeEditDraft, editDraftOf, type RoadmapEditDraft } from './data/edit-draft.ts'
import { useProposal } from './data/proposal.ts'
import { useRoadmap } from './data/useRoadmap.ts'
import { EmptyRoadmap } from './EmptyRoadmap.tsx'
import { RoadmapEditor } from './RoadmapEditor.tsx'
import { RoadmapOverview } from './RoadmapOverview.tsx'

/**
 * Cards that change in a burst cost one reading: changes at 0, 200 and 400 ms lead to a single one
 * at 900 ms.
 */
const PROGRESS_DELAY_MS = 500

/** Where a project is going, phase by phase, and how far its cards are on the way. */
export default function ProjectRoadmapView(place: Slots['projectRoadmap']) {
  const { projectId } = place
  const t = useText()
  const { cards } = useProjectData()
  const { refresh } = useProjectOperations()
  const data = useRoadmap(place)
  const { reloadProgress, reloadTracking, saveRoadmapPhases } = data
  const roadmap = data.roadmap.data
  const draft = useStore(editDraftOf(projectId))
  const changeDraft = (next: RoadmapEditDraft | null) => changeEditDraft(projectId, next)
  const proposal = useProposal(place)
  const { message: problem, show: setProblem } = useErrorLine()
  // The empty string of a proposal without an error becomes null here, because the overview falls
  // back to its own reading errors with `??`, which an empty string would block.
  const error = problem ?? (proposal.error || null)
  const [isSaving, setSaving] = useState(false)
  // A ref beside the state, since two clicks before the next rendering would both still see
  // `isSaving` as false.
  const isSavingNow = useRef(false)

  const readProgress = useEffectEvent(() => void reloadProgress())
  // The list that the view was mounted with; as long as it is the same object, no extra reading is
  // scheduled.
  const [firstCards] = useState(cards)
  useEffect(() => {
    if (cards === firstCards) return
    const timer = setTimeout(() => readProgress(), PROGRESS_DELAY_MS)
    return () => clearTimeout(timer)
  }, [cards, firstCards])

  // Both sources have to be emptied, or clearing one would bring the other's old message to the
  // front.
  const clearError = () => {
    setProblem(null)
    proposal.forgetError()
  }
  /** Says whether it was done, and shows why not. */
  const attempt = async (work: () => Promise<unknown>) => {
    clearError()
    try {
      await work()
      return true
    } catch (failure) {
      setProblem(safeErrorMessage(failure, t('roadmapView.unknownError')))
      return false
    }
  }
  // A second call during a save returns false without running its work. `attempt` answers a
  // failure of the work with false, so the lock is released after that too.
  const save = async (work: () => Promise<unknown>) => {
    if (isSavingNow.current) return false
    isSavingNow.current = true
    setSaving(true)
    const isSaved = await attempt(work)
    isSavingNow.current = false
    setSaving(false)
    if (isSaved) {
      void reloadProgress()
      refresh()
    }
    return isSaved
  }
  // The editor passes a copy with tidied phases, while `draft` is still the object in the store;
  // the comparison by identity at the end relies on that.
  const saveDraft = async ({ phases, revision }: RoadmapEditDraft) => {
    const isSaved = await save(() =>
      saveRoadmapPhases(phases, revision ?? roadmap?.revision, (newest, refusal) => {
        // The person has been told of the newer one: saving once more is meant.
        if (meaningOf(refusal) === 'overtaken' && draft) changeDraft({ ...draft, revision: newest })
      }),
    )
    // Who left and came back meanwhile may have changed it again.
    if (isSaved && editDraftOf(projectId).get() === draft) changeDraft(null)
  }
  const onGenerate = async () => {
    // The proposal's own error needs no clearing here: `generate` empties it as it starts.
    setProblem(null)
    if (!(await proposal.generate(roadmap?.revision))) return
    void Promise.all([data.reloadRoadmap(), reloadTracking(), reloadProgress()])
    refresh()
  }

  // With a roadmap at hand neither pane appears, even when there is an error. Without one, a retry
  // shows the loading pane again while it is fetching.
  if (!roadmap)
    return data.roadmap.error && !data.roadmap.isFetching ? (
      <PaneFailed
        description={safeErrorMessage(data.roadmap.error, t('roadmapView.unknownError'))}
        onRetry={data.reloadRoadmap}
      />
    ) : (
      <PaneLoading rows={5} />
    )
  if (draft) {
    // Compared by id, so a deliverable that moved to another phase still counts as kept. If the
    // draft holds a and b, cards linked to a, to c and to nothing give one lost card.
    const kept = new Set(draft.phases.flatMap(({ deliverables }) => deliverables.map(({ id }) => id)))
    const lostCards = cards.filter(({ roadmapDeliverableId: id }) => id && !kept.has(id)).length
    return (
      <RoadmapEditor
        draft={draft}
        error={error}
        isSaving={isSaving}
        lostCards={lostCards}
        onChange={(phases) => changeDraft({ ...draft, phases })}
        onCancel={() => {
          clearError()
          changeDraft(null)
        }}
        onSave={saveDraft}
      />
    )
  }
  const edit = (next: RoadmapEditDraft) => {
    clearError()
    changeDraft(next)
  }
  const onEdit = async () => {
    const { phases, revision } = roadmap
    // A refusal puts its message on screen and has the roadmap read again instead of opening the
    // editor on it.
    const isWhole = await attempt(async () => refuseEditInPart(place.orgSlug, place.wsSlug, projectId))
    if (isWhole) edit({ mode: 'edit', phases, revision })
    else void data.reloadRoadmap()
  }
  // Has to follow the check for a draft: a roadmap being created is still without phases here, and
  // its editor would never show.
  if (!roadmap.phases.length)
    return (
      <EmptyRoadmap
        proposal={proposal}
        error={error}
        onGenerate={() => void onGenerate()}
        onCreate={(phases) => edit({ mode: 'create', phases, revision: roadmap.revision })}
      />
    )
  return (
    <RoadmapOverview
      place={place}
      data={data}
      roadmap={roadmap}
      proposal={proposal}
      error={error}
      isSaving={isSaving}
      attempt={attempt}
      onGenerate={() => void onGenerate()}
      onEdit={() => void onEdit()}
      onSave={(change) => save(() => data.changeRoadmapPhases(change))}
    />
  )
}
