import { text } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import { STORED_TEXTS, STRUCTURE_TITLE } from './stored-texts.ts'

/** French labels were stored with either apostrophe. */
const typographic = (label: string) => label.replaceAll("'", '’')
const normal = (label: string) => typographic(label.trim()).replaceAll('…', '...')
const KEYS = new Map(
  Object.entries(STORED_TEXTS).flatMap(([key, texts]) => texts.map((said) => [normal(said), key as TextKey] as const)),
)

/** As missions of the cloud say it, whatever our own words are. */
const DELEGATED = ['Pipeline run started', 'Exécution du pipeline lancée']
const RUNNING = ['Follow progress in the pipeline run', 'Suivez l’avancement dans l’exécution du pipeline']

const STEPS = /^Mission (?:completed \((\d+) steps?\)|terminée \((\d+) étapes?\))$/i
const MISSION = /^Mission\s*:\s*(.+)$/s
const STEP = /^(?:Step|Étape)\s(\d+)\s*:\s*(.+)$/s
const UNLOCKING = /^(?:Unlocking|Déblocage)\s*:\s*(.+)$/s

/** What stands behind the title of structuring and a colon. */
function structuredCard(label: string) {
  const said = typographic(label).toLowerCase()
  const title = STRUCTURE_TITLE.find((known) => said.startsWith(known.toLowerCase()))
  return title && /^\s*:\s*(.+)$/s.exec(label.slice(title.length))?.[1]
}

/** The name of what a task is about, when its label has one. */
export function aiTaskSubjectFromLabel(label = ''): string {
  const trimmed = label.trim()
  return (MISSION.exec(trimmed)?.[1] ?? structuredCard(trimmed) ?? UNLOCKING.exec(trimmed)?.[1] ?? '').trim()
}

export const isPipelineDelegationText = (label = '') => {
  const trimmed = label.trim()
  const key = KEYS.get(normal(trimmed))
  return (
    DELEGATED.includes(trimmed) ||
    RUNNING.includes(trimmed) ||
    key === 'aiTasks.missionPipelineDelegated' ||
    key === 'aiTasks.missionPipelineRunning'
  )
}

/** A stored label or phase in the language of now. */
export function localizeAiTaskLabel(label = ''): string {
  const trimmed = label.trim()
  const steps = STEPS.exec(trimmed)
  if (steps) return text('aiTasks.missionCompletedSteps', { count: Number(steps[1] ?? steps[2]) })
  const [, title] = MISSION.exec(trimmed) ?? []
  if (title) return text('aiTasks.missionLabel', { title: title.trim() })
  const [, step, toolId] = STEP.exec(trimmed) ?? []
  if (step && toolId) return text('aiTasks.phaseStepTool', { step, toolId })
  const [, name] = UNLOCKING.exec(trimmed) ?? []
  if (name) return text('roadmapView.unlockingLabel', { name })
  const card = structuredCard(trimmed)
  if (card) return `${text('cardModal.structureTitle')}: ${card}`
  if (DELEGATED.includes(trimmed)) return text('aiTasks.missionPipelineDelegated')
  if (RUNNING.includes(trimmed)) return text('aiTasks.missionPipelineRunning')
  const key = KEYS.get(normal(trimmed))
  return key ? text(key) : label
}
