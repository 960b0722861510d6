import type { Project } from '../../api/projects.ts'
import type { Scope } from '../../api/scopes.ts'
import type { TextKey } from '../../core/texts.ts'

export const SECTIONS = {
  project: { title: 'common.projects', none: 'sidebar.noProjects', create: 'sidebar.newProject' },
  case: { title: 'common.cases', none: 'sidebar.noCases', create: 'sidebar.newCase' },
  favourite: { title: 'sidebar.favorites' },
  recent: { title: 'sidebar.recent' },
} satisfies Record<string, Record<string, TextKey>>

interface Common {
  id: string
  section: keyof typeof SECTIONS
}

/** A row of the sidebar. */
export type Place =
  | (Common & {
      kind: 'project'
      project: Project
      /** The project's colour. */
      dot: string
      /** What unfolds below it; a case has nothing. */
      boards: readonly Place[] | undefined
    })
  | (Common & { kind: 'board'; scope: Scope })
  | (Common & { kind: 'link'; label: string; to: string; projectId: string; viewType?: string | undefined })
  | (Common & { kind: 'create'; section: 'project' | 'case' })
  /** Stands where rows will be, or says why there are none. */
  | (Common & { kind: 'loading' })
  | (Common & { kind: 'note'; text: string; retry?: () => void })

export const ROW = 32
const LINES: Partial<Record<Place['kind'], number>> = { board: 28 }

export const heightOf = (place: Place) => (place.kind === 'note' && place.retry ? 52 : (LINES[place.kind] ?? ROW))
