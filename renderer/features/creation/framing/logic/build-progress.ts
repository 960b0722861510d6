/*
 * Folds the events of a running project build into one BuildState that the screens can draw. A
 * build starts from NEW_BUILD, and takeBuildEvent gets the last state with the next event and
 * answers with the state after it, without changing the one it was given. Log lines, card count,
 * missing parts and progress thus depend on feeding each result back in, in the order of the
 * events. Payloads arrive untyped, so small helpers narrow or cast them.
 */
import { text } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'

/**
 * DegradedPart is taken from these keys. A further part also needs its name in
 * normalizeDegradedParts, which otherwise drops it.
 */
export const DEGRADED_PART_MESSAGE_KEYS = {
  cards: 'wizard.exec.degradedCards',
  labels: 'wizard.exec.degradedLabels',
} as const satisfies Record<string, TextKey>
type DegradedPart = keyof typeof DEGRADED_PART_MESSAGE_KEYS

export interface BuildEntry {
  kind: 'columns_created' | 'phase' | 'card' | 'labels' | 'relations' | 'automations' | 'documents' | 'degraded'
  label: string
}

export interface BuildPhase {
  name: string
  executed: boolean
}

export interface BuildState {
  stage: 'running' | 'complete' | 'error'
  /** In percent. */
  progress: number
  entries: readonly BuildEntry[]
  /**
   * Counts the task_created events so far; progress is worked out from it.
   */
  cards: number
  /**
   * Holds no part twice, as withDegraded merges through a Set.
   */
  degraded: readonly DegradedPart[]
  /**
   * Stays empty until a complete event brings a roadmap with phases.
   */
  phases: readonly BuildPhase[]
  /** Empty until it is known. */
  projectId: string
  error: string
}

export const NEW_BUILD: BuildState = {
  stage: 'running',
  progress: 0,
  entries: [],
  cards: 0,
  degraded: [],
  phases: [],
  projectId: '',
  error: '',
}

type Data = Record<string, unknown>

/**
 * Anything but an array counts as no parts, and names without a message here are dropped:
 * ['cards', 'sounds'] becomes ['cards'].
 */
const normalizeDegradedParts = (value: unknown): DegradedPart[] =>
  Array.isArray(value) ? value.filter((part): part is DegradedPart => part === 'cards' || part === 'labels') : []

const withDegraded = (known: readonly DegradedPart[], more: readonly DegradedPart[]) => [
  ...new Set([...known, ...more]),
]

/** Without a word on it, the first phase alone has its cards. */
export const phasesOf = (names: readonly string[], executed: readonly unknown[] = [0]): BuildPhase[] =>
  names.map((name, at) => ({ name, executed: executed.includes(at) }))

/**
 * The cast checks nothing: value has to be an array of objects with a name.
 */
const namesIn = (value: unknown) => (value as { name: string }[]).map(({ name }) => name)

/**
 * Here progress is the least the bar shows after the event. The 0 of automations and documents
 * leaves the bar where it is.
 */
const COUNTED = {
  labels_created: { kind: 'labels', key: 'wizard.exec.labelsCreated', progress: 85 },
  relations_created: { kind: 'relations', key: 'wizard.exec.relationsCreated', progress: 90 },
  automations_created: { kind: 'automations', key: 'wizard.exec.automationsCreated', progress: 0 },
  documents_created: { kind: 'documents', key: 'wizard.exec.documentsCreated', progress: 0 },
} as const

/** What an event of the build changes, but for its failure. */
export function takeBuildEvent(build: BuildState, event: string, data: Data): BuildState {
  const add = (...entries: BuildEntry[]) => ({ ...build, entries: [...build.entries, ...entries] })
  switch (event) {
    case 'columns_created': {
      const names = namesIn(data['columns'])
      const label = text('wizard.exec.statusesCreated', { count: names.length, names: names.join(', ') })
      // A project that had its columns gets none.
      return { ...(names.length ? add({ kind: event, label }) : build), progress: 15 }
    }
    case 'generation_degraded': {
      const parts = normalizeDegradedParts(data['parts'])
      const entries = parts.map(
        (part) => ({ kind: 'degraded', label: text(DEGRADED_PART_MESSAGE_KEYS[part]) }) as const,
      )
      // The log gets a line for every part reported, even one reported before; only the degraded
      // list is free of repeats.
      return { ...add(...entries), degraded: withDegraded(build.degraded, parts) }
    }
    case 'phase_started':
      return {
        ...add({ kind: 'phase', label: text('wizard.exec.firstPhase', { name: String(data['phaseName']) }) }),
        progress: 20,
      }
    case 'task_created': {
      const cards = build.cards + 1
      // Each card is worth 5 points above the 20 of the first phase: one card gives 25, the
      // twelfth reaches 80, and later ones stay there to leave room for labels and relations.
      return {
        ...add({ kind: 'card', label: String(data['taskTitle']) }),
        cards,
        progress: Math.min(20 + 5 * cards, 80),
      }
    }
    case 'labels_created':
    case 'relations_created':
    case 'automations_created':
    case 'documents_created': {
      const { kind, key, progress } = COUNTED[event]
      const count = typeof data['count'] === 'number' ? data['count'] : 0
      // The larger value wins because these events may come in either order: relations bring 90,
      // and labels after them must not pull the bar back to 85.
      return { ...add({ kind, label: text(key, { count }) }), progress: Math.max(build.progress, progress) }
    }
    case 'complete': {
      // Without executedPhases the default of phasesOf marks the first phase as executed, while an
      // empty list marks none. Without phases in the roadmap, those of the earlier state stay.
      const { roadmap, executedPhases } = data as { roadmap?: { phases?: unknown }; executedPhases?: unknown[] }
      return {
        ...build,
        stage: 'complete',
        progress: 100,
        projectId: String(data['projectId']),
        degraded: withDegraded(build.degraded, normalizeDegradedParts(data['degraded'])),
        ...(roadmap?.phases ? { phases: phasesOf(namesIn(roadmap.phases), executedPhases) } : {}),
      }
    }
    default:
      return build
  }
}
