/*
 * Runs the same wizard inside the page of an existing project, to plan it. The callbacks given to
 * `useWizard` find the start, add the team and deadline to a draft, and rename the project when
 * its name changes. Each way out passes through `end`, which hands on the focus and tells the host
 * whether there is a plan.
 */
import { useNavigate } from 'react-router'
import { getProjectDraftByProject } from '../../../api/project-drafts.ts'
import { getProject, listProjectMembers, updateProject } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { useProjectData, useProjectOperations } from '../../projects/public.ts'
import { useWizard } from './data/use-wizard.ts'
import { briefOf } from './logic/brief.ts'
import { WizardScreen } from './WizardScreen.tsx'

type Props = Slots['projectPlanner']

function Planner({ orgSlug, wsSlug, projectId, onEnd }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { can } = usePermissions()
  const { project, isOwner } = useProjectData()
  const { projectUpdated } = useProjectOperations()
  const { wizard, forgetBrief } = useWizard(() => {
    /** What it is called now, unless an answer got lost: `project` is as it was at first. */
    let named: string | null = project.name
    return {
      orgSlug,
      wsSlug,
      projectId,
      async find(kept) {
        const draft = await getProjectDraftByProject(orgSlug, wsSlug, projectId)
        if (draft?.aiProcessing) addNotification({ type: 'info', message: t('wizard.resumingAiAnalysis') })
        // A draft of this project wins; then the brief kept earlier; then one made from the
        // project's own data.
        return draft ? { draft } : { brief: kept ?? briefOf(project) }
      },
      async moreOfDraft() {
        // Both requests run side by side, and a failure of either fails the whole. A missing
        // deadline becomes null.
        const [members, { deadline = null }] = await Promise.all([
          listProjectMembers(orgSlug, wsSlug, projectId),
          getProject(orgSlug, wsSlug, projectId),
        ])
        return {
          deadline,
          teamMembers: members.map(({ name, jobTitle, role }) => ({ name, jobTitle: jobTitle ?? '', role })),
        }
      },
      async nameProject(name) {
        // Without a new name, ownership or the right to update, this does nothing and raises no
        // error.
        if (name === named || !isOwner || !can('project.update')) return
        // Cleared before the request: if it fails, `named` matches no name, so the next call sends
        // one again, even the old one.
        named = null
        projectUpdated(await updateProject(orgSlug, wsSlug, projectId, { name }))
        named = name
      },
      writesRoadmap: false,
    }
  })
  /** The board takes the place of this page, and the keyboard goes on there. */
  const end = (hasPlan: boolean) => {
    // Must run before `onEnd`, while the focused element is still on the page.
    focusHeirOf(document.activeElement).inherit()
    onEnd(hasPlan)
  }
  const leave = () => end(false)
  return (
    <WizardScreen
      wizard={wizard}
      title={t('wizard.aiAssistant')}
      level={2}
      onLeave={leave}
      onSkip={() => {
        forgetBrief()
        leave()
      }}
      onComplete={() => end(true)}
      onOpen={(view) => {
        // Ends the planner first, then moves to the chosen view of the same project.
        end(true)
        const address = `${workspacePath({ orgSlug, wsSlug })}/projects/${projectId}`
        void navigate(`${address}${view === 'board' ? '?board=1' : '?view=roadmap'}`)
      }}
    />
  )
}

/** Plans a project that stands already, in place of its content. */
export default function ProjectAiWizard(props: Props) {
  // Another project gets a new `Planner`, since the callbacks hold on to the project they were
  // first given.
  return <Planner key={`${props.orgSlug}/${props.wsSlug}/${props.projectId}`} {...props} />
}
