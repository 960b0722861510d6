import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { generateProjectRoadmap } from '../../api/roadmap.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import type { Slots } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { useSessionDraft } from '../../ui/useSessionDraft.ts'
import { useProjectData, useProjectOperations } from '../projects/public.ts'
import { useRoadmapEditDraft, type RoadmapEditDraft } from './data/edit-draft.ts'
import { useRoadmap } from './data/useRoadmap.ts'
import { EmptyRoadmap } from './EmptyRoadmap.tsx'
import { RoadmapEditor } from './RoadmapEditor.tsx'
import { RoadmapOverview } from './RoadmapOverview.tsx'

const PROGRESS_DELAY_MS = 500

/** What the AI is asked for, and whether it is at work. */
export interface Proposal {
  direction: string
  setDirection(text: string): void
  isGenerating: boolean
  /** Opens what it proposes in the editor. */
  generate(): void
}

/** Where a project is going, phase by phase, and how far its cards are on the way. */
export default function ProjectRoadmapView({ orgSlug, wsSlug, projectId }: Slots['projectRoadmap']) {
  const t = useText()
  const { cards } = useProjectData()
  const { refresh } = useProjectOperations()
  const data = useRoadmap({ orgSlug, wsSlug, projectId })
  const { reloadProgress, reloadTracking, saveRoadmapPhases } = data
  const roadmap = data.roadmap.data
  const [draft, changeDraft] = useRoadmapEditDraft(projectId)
  const [error, setError] = useState<string | null>(null)
  const [isSaving, setSaving] = useState(false)
  const [direction, setDirection] = useSessionDraft(`roadmap-direction:${projectId}`)
  const [isGenerating, setGenerating] = useState(false)
  const isSavingNow = useRef(false)

  const readProgress = useEffectEvent(() => void reloadProgress())
  const [firstCards] = useState(cards)
  useEffect(() => {
    if (cards === firstCards) return
    const timer = setTimeout(() => readProgress(), PROGRESS_DELAY_MS)
    return () => clearTimeout(timer)
  }, [cards, firstCards])

  /** Says whether it was done, and shows why not. */
  const attempt = async (work: () => Promise<unknown>) => {
    setError(null)
    try {
      await work()
      return true
    } catch (problem) {
      setError(safeErrorMessage(problem, t('roadmapView.unknownError')))
      return false
    }
  }
  const save = async (...changes: Parameters<typeof saveRoadmapPhases>) => {
    if (isSavingNow.current) return false
    isSavingNow.current = true
    setSaving(true)
    const isSaved = await attempt(() => saveRoadmapPhases(...changes))
    isSavingNow.current = false
    setSaving(false)
    if (isSaved) {
      void reloadProgress()
      refresh()
    }
    return isSaved
  }
  const saveDraft = async ({ phases, revision }: RoadmapEditDraft) => {
    const isSaved = await save(phases, revision ?? roadmap?.revision, (newest, problem) => {
      // The person has been told of the newer one: saving once more is meant.
      const isConflict = problem instanceof Error && problem.message === t('roadmapView.revisionConflict')
      if (isConflict && draft) changeDraft({ ...draft, revision: newest })
    })
    if (isSaved) changeDraft(null)
  }
  const proposal: Proposal = {
    direction,
    setDirection,
    isGenerating,
    generate() {
      setGenerating(true)
      void attempt(async () => {
        const { phases, revision } = await generateProjectRoadmap(
          orgSlug,
          wsSlug,
          projectId,
          direction.trim() || undefined,
        )
        changeDraft({ mode: 'edit', phases, revision: revision ?? roadmap?.revision })
        setDirection('')
        void reloadTracking()
      }).finally(() => setGenerating(false))
    },
  }

  if (!roadmap)
    return data.roadmap.error && !data.roadmap.isFetching ? (
      <PaneFailed
        description={safeErrorMessage(data.roadmap.error, t('roadmapView.unknownError'))}
        onRetry={data.reloadRoadmap}
      />
    ) : (
      <PaneLoading rows={5} />
    )
  if (draft)
    return (
      <RoadmapEditor
        {...{ draft, error, isSaving }}
        onChange={(phases) => changeDraft({ ...draft, phases })}
        onCancel={() => {
          setError(null)
          changeDraft(null)
        }}
        onSave={saveDraft}
      />
    )
  const edit = (next: RoadmapEditDraft) => {
    setError(null)
    changeDraft(next)
  }
  if (!roadmap.phases.length)
    return (
      <EmptyRoadmap
        {...{ proposal, error }}
        onCreate={(phases) => edit({ mode: 'create', phases, revision: roadmap.revision })}
      />
    )
  return (
    <RoadmapOverview
      place={{ orgSlug, wsSlug, projectId }}
      {...{ data, roadmap, proposal, error, isSaving, attempt }}
      onEdit={() => edit({ mode: 'edit', phases: roadmap.phases, revision: roadmap.revision })}
      onSave={(phases) => save(phases, roadmap.revision)}
    />
  )
}
