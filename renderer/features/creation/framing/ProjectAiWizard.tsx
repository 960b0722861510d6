import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { getProjectDraftByProject } from '../../../api/project-drafts.ts'
import { listProjectMembers } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { useProjectData } from '../../projects/public.ts'
import { createBriefKeeper } from './data/brief-keeper.ts'
import { useWizard } from './data/use-wizard.ts'
import { newProjectBriefKey, readBrief } from './logic/brief.ts'
import { WizardScreen } from './WizardScreen.tsx'

type Props = Slots['projectPlanner']

function Planner({ orgSlug, wsSlug, projectId, onEnd }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { project } = useProjectData()
  const briefKey = newProjectBriefKey(orgSlug, wsSlug, projectId)
  const [keeper] = useState(() => createBriefKeeper(briefKey))
  useEffect(() => keeper.guard(), [keeper])
  const wizard = useWizard(() => ({
    orgSlug,
    wsSlug,
    projectId,
    async find() {
      const draft = await getProjectDraftByProject(orgSlug, wsSlug, projectId)
      if (draft?.aiProcessing) addNotification({ type: 'info', message: t('wizard.resumingAiAnalysis') })
      if (draft) return { draft }
      const { name, description } = project
      return { brief: readBrief(briefKey) ?? { name, description: description ?? '', contextDocuments: [] } }
    },
    async moreOfDraft() {
      const members = await listProjectMembers(orgSlug, wsSlug, projectId)
      return {
        deadline: project.deadline ?? null,
        teamMembers: members.map(({ name, jobTitle, role }) => ({ name, jobTitle: jobTitle ?? '', role })),
      }
    },
    writesRoadmap: false,
    keepBrief: keeper.keep,
  }))
  const leave = () => onEnd(false)
  return (
    <WizardScreen
      wizard={wizard}
      title={t('wizard.aiAssistant')}
      level={2}
      onLeave={leave}
      onSkip={() => {
        keeper.keep(null)
        leave()
      }}
      onComplete={({ degraded }) => {
        addNotification({ type: 'success', message: t('wizard.projectGenerated') })
        // What is missing is said here, and nowhere else.
        if (!degraded.length) onEnd(true)
      }}
      onOpen={(view) => {
        onEnd(true)
        const address = `${workspacePath({ orgSlug, wsSlug })}/projects/${projectId}`
        void navigate(`${address}${view === 'board' ? '?board=1' : '?view=roadmap'}`)
      }}
    />
  )
}

/** Plans a project that stands already, in place of its content. */
export default function ProjectAiWizard(props: Props) {
  return <Planner key={`${props.orgSlug}/${props.wsSlug}/${props.projectId}`} {...props} />
}
