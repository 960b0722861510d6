/*
 * Shown while a project has no roadmap, with one of three things under the heading: the notice
 * that the AI is working, the form for its direction, or the buttons to begin with. The proposal
 * decides on the first, local state on the other two. An error stands above whichever of them is
 * drawn.
 */
import { Milestone, PencilLine, Sparkles } from 'lucide-react'
import { useState } from 'react'
import type { RoadmapPhase } from '../../api/roadmap.ts'
import { useProjectAbilities } from '../../contexts/project-abilities.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { newPhase } from '../../ui/roadmap/phase-edits.ts'
import { AiDirection, Thinking } from './AiDirection.tsx'
import type { Proposal } from './data/proposal.ts'

interface Props {
  proposal: Proposal
  error: string | null
  /**
   * Takes the whole list of phases. Beginning by hand passes exactly one, made by newPhase from an
   * empty list.
   */
  onCreate(phases: RoadmapPhase[]): void
  onGenerate(): void
}

/** How a roadmap begins: written by hand, or proposed by the AI. */
export function EmptyRoadmap({ proposal, error, onCreate, onGenerate }: Props) {
  const t = useText()
  const can = useProjectAbilities()
  // Set by the AI button and cleared whenever the form closes, which submitting does as well. Once
  // generating ends without a roadmap, the buttons are therefore back, not the form.
  const [isAsking, setAsking] = useState(false)
  // False for who may not edit the project, which React draws as nothing, so only the heading and
  // its text remain. The AI button also needs the right to run agents, while beginning by hand
  // does not.
  const offers = can.editProject && (
    <div className="flex flex-wrap justify-center gap-2">
      {can.runAgents && (
        <Button onClick={() => setAsking(true)}>
          <Sparkles size={14} aria-hidden />
          {t('roadmapView.generateWithAi')}
        </Button>
      )}
      <Button variant="secondary" onClick={() => onCreate([newPhase([], t('roadmapView.firstPhase'))])}>
        <PencilLine size={14} aria-hidden />
        {t('roadmapView.createManually')}
      </Button>
    </div>
  )
  // Generating is checked before asking, so the notice wins even if the form was opened in the
  // meantime.
  return (
    <ScrollArea place="no roadmap">
      <div className="mx-auto flex min-h-full max-w-140 flex-col items-center justify-center gap-5 p-6 text-center">
        <div className="grid justify-items-center">
          <Milestone size={20} aria-hidden className="mb-2.5 text-faint" />
          <h2 className="font-semibold">{t('roadmapView.noRoadmap')}</h2>
          <p className="mt-0.5 max-w-80 text-xs leading-4.5 text-balance text-muted">
            {t('roadmapView.noRoadmapDescription')}
          </p>
        </div>
        {error && (
          <Callout tone="error" role="alert" className="w-full text-left">
            {error}
          </Callout>
        )}
        {proposal.isGenerating ? (
          <Thinking />
        ) : isAsking ? (
          <AiDirection proposal={proposal} onGenerate={onGenerate} isChange={false} onClose={() => setAsking(false)} />
        ) : (
          offers
        )}
      </div>
    </ScrollArea>
  )
}
