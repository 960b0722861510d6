import { isPellGuideIntent, PELL_WELCOME_KIND, type PellGuideIntent } from '../../../../api/pell-guide.ts'
import { fieldsIn, textIn } from '../../logic/open-object.ts'

const welcomeIn = (metadata: unknown) => {
  const fields = fieldsIn(metadata)
  return fields['kind'] === PELL_WELCOME_KIND ? fields : {}
}

/** The steps that a welcome message offers, each once. */
function welcomeActionIds(metadata: unknown): PellGuideIntent[] {
  const { actions } = welcomeIn(metadata)
  if (!Array.isArray(actions)) return []
  const ids = actions.map((entry: unknown) => (typeof entry === 'string' ? entry : fieldsIn(entry)['id']))
  return [...new Set(ids.filter(isPellGuideIntent))]
}

/** The project that "open a project" means. */
export const welcomeProjectId = (metadata: unknown) => textIn(welcomeIn(metadata)['projectId'])

/** Whoever has nothing to set up begins to work: two buttons are enough. */
export function shownWelcomeActions(metadata: unknown): PellGuideIntent[] {
  const offered = welcomeActionIds(metadata)
  const hasFirstSteps = offered.some((id) => ['start_work', 'connect_local_apps', 'resume_brief'].includes(id))
  if (!offered.length || hasFirstSteps) return offered
  return ['start_work', offered.includes('create_first_project') ? 'create_first_project' : 'open_project']
}
