/*
 * Relates three views of the creation wizard: the step on screen, the stage lit in the step bar,
 * and the status stored with a draft. A stored status leads to a step through
 * draftStatusToWizardStep, and the step leads to its stage through WIZARD_STEP_INDEX.
 */
import { ListChecks, MessagesSquare, PenLine, Rocket, type LucideIcon } from 'lucide-react'
import type { ProjectDraft } from '../../../../api/project-drafts.ts'
import type { TextKey } from '../../../../core/texts.ts'

export type WizardStep = 'framing' | 'vision' | 'refining' | 'roadmap_transition' | 'roadmap' | 'execution'

/** The stages of the step bar. */
export const WIZARD_STEPS: readonly { key: string; label: TextKey; Icon: LucideIcon }[] = [
  { key: 'framing', label: 'wizard.step.framing', Icon: PenLine },
  { key: 'refining', label: 'wizard.step.refining', Icon: MessagesSquare },
  { key: 'roadmap', label: 'wizard.step.roadmap', Icon: ListChecks },
  { key: 'execution', label: 'wizard.step.execution', Icon: Rocket },
]

/**
 * Positions in WIZARD_STEPS, so reordering that list means changing these numbers too. Six steps
 * share four stages: vision gives 1, the stage of refining.
 */
export const WIZARD_STEP_INDEX: Record<WizardStep, number> = {
  framing: 0,
  vision: 1,
  refining: 1,
  roadmap_transition: 2,
  roadmap: 2,
  execution: 3,
}

/**
 * The Record type demands a step for each status of a draft. No status leads to vision.
 */
const STEPS: Record<ProjectDraft['status'], WizardStep> = {
  framing: 'framing',
  refining: 'refining',
  ready_for_roadmap: 'roadmap_transition',
  roadmap: 'roadmap',
  generating: 'execution',
  completed: 'execution',
}

/** A status that a newer cloud may send begins at the beginning. */
export const draftStatusToWizardStep = (status: string): WizardStep =>
  Object.hasOwn(STEPS, status) ? STEPS[status as ProjectDraft['status']] : 'framing'
