import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { PROJECT_PANEL_KINDS, type ProjectPanelKind, type ProjectPlace } from '../page-context.ts'

type Panel = NonNullable<ProjectPlace['panel']>

/** What the person needs for a panel, also when a link opens it. */
const NEEDS: Partial<Record<ProjectPanelKind, keyof ProjectAbilities>> = {
  createScope: 'createScope',
  createView: 'editScope',
  delete: 'deleteProject',
  deleteDocs: 'deleteProject',
}

interface Rights {
  can: ProjectAbilities
  isOwner: boolean
  /** Documents keep the project from being deleted, as the cloud has just said. */
  isBlocked: boolean
}

/** The panel that an address asks for, if the person may see it. */
export function allowedPanel(asked: string | null, { can, isOwner, isBlocked }: Rights): Panel | null {
  if (asked === 'github') return asked
  if (asked?.startsWith('column:')) return can.editScope ? (asked as Panel) : null
  const kind = PROJECT_PANEL_KINDS.find((known) => known === asked)
  if (!kind) return null
  const need = NEEDS[kind]
  if (need && !can[need]) return null
  if ((kind === 'delete' || kind === 'deleteDocs') && !isOwner) return null
  return kind === 'deleteDocs' && !isBlocked ? null : kind
}
