/*
 * Runs the wizard for a new project, or for an existing one that wants a roadmap, and decides
 * where it starts. `findStart` turns the route into a draft or a brief, `useWizard` keeps the
 * state from there, and `WizardScreen` draws it. Once the state has a draft id that the address
 * lacks, `openDraft` asks the page to move there. The ways out either go to the project or
 * workspace, or drop the brief and begin again.
 */
import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import {
  deleteProjectDraft,
  getProjectDraft,
  getProjectDraftByProject,
  listProjectDrafts,
  type WizardFraming,
} from '../../../api/project-drafts.ts'
import { getProject } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { createProjectOnce } from '../../../shell/projects/project-once.ts'
import { useWizard } from './data/use-wizard.ts'
import type { Start } from './data/wizard-core.ts'
import { briefOf, EMPTY_BRIEF } from './logic/brief.ts'
import { ResumedDraft } from './ResumedDraft.tsx'
import { WizardScreen } from './WizardScreen.tsx'

interface WizardRoute {
  orgSlug: string
  wsSlug: string
  draftId: string | null
  /** A project that wants a roadmap. */
  projectId: string | null
  /** Begins a new one, whatever drafts there are. */
  isFresh: boolean
}

/** Where the person was: in the named draft, in that of the project, in the newest one, or in a brief of this computer. */
async function findStart(route: WizardRoute, kept: WizardFraming | null): Promise<Start> {
  const { orgSlug, wsSlug, draftId, projectId, isFresh } = route
  // A draft named in the address wins over everything else. If it cannot be fetched the error goes
  // to the caller, and no other start is tried.
  if (draftId) return { draft: await getProjectDraft(orgSlug, wsSlug, draftId) }
  if (projectId) {
    const draft = await getProjectDraftByProject(orgSlug, wsSlug, projectId)
    if (draft) return { draft }
    // The kept brief comes before the project's own data, and the project is requested only when
    // there is none.
    return { brief: kept ?? briefOf(await getProject(orgSlug, wsSlug, projectId)) }
  }
  if (!isFresh) {
    // Drafts that belong to a project are passed over. `find` takes the first of the rest, so
    // getting the newest rests on the order of the list.
    const draft = (await listProjectDrafts(orgSlug, wsSlug)).find((one) => !one.projectId)
    // Marked as resumed only here, where the address did not name the draft that comes up.
    if (draft) return { draft, isResumed: true }
  }
  // A kept brief counts even with `isFresh`, so whoever wants an empty start must forget the brief
  // first, as `startFresh` does.
  return { brief: kept ?? EMPTY_BRIEF }
}

interface Props extends WizardRoute {
  openDraft(draftId: string, projectId: string | null): void
}

export function NewProjectWizard({ openDraft, ...route }: Props) {
  const { orgSlug, wsSlug } = route
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { wizard, forgetBrief } = useWizard(() => ({
    orgSlug,
    wsSlug,
    projectId: route.projectId,
    find: (kept) => findStart(route, kept),
    moreOfDraft: async () => ({}),
    writesRoadmap: true,
  }))
  const { draftId, projectId, brief, resumed, step, isActing, isProcessing } = useStore(wizard.state)

  // Reads the current route and `openDraft` without making them dependencies, so the effect below
  // reruns for a new draft id and not for each render. An address that already names the draft is
  // left alone.
  const showDraft = useEffectEvent(() => {
    if (draftId && draftId !== route.draftId) openDraft(draftId, projectId)
  })
  useEffect(() => showDraft(), [draftId])

  const home = workspacePath({ orgSlug, wsSlug })
  // `query` brings its own question mark, as in `?board=1`.
  const projectAt = (id: string, query = '') => `${home}/projects/${id}${query}`

  // With a project there is nothing to create, so it only drops the brief and goes there.
  // Otherwise it creates a plain project from what the brief holds.
  const skip = () => {
    if (projectId) {
      forgetBrief()
      return navigate(projectAt(projectId))
    }
    return wizard.act({
      fallback: 'wizard.error.creation',
      async work(signal) {
        const description = brief.description.trim()
        const name = brief.name.trim() || t('wizard.defaultProjectName')
        // A name of spaces alone gets the default one, and an empty description is left out of the
        // request altogether.
        const project = await createProjectOnce(orgSlug, wsSlug, { name, ...(description && { description }) })
        // Only after the project exists: if creation fails, what was typed is still there.
        forgetBrief()
        addNotification({ type: 'success', message: t('dashboard.projectCreated') })
        // An abort holds back only the navigation; by now the project exists and the message has
        // been shown.
        if (!signal.aborted) void navigate(projectAt(project.id))
      },
    })
  }
  const startFresh = async (id: string) => {
    try {
      // Deletion comes first. If it fails, the brief and the page stay as they are and the person
      // sees the error.
      await deleteProjectDraft(orgSlug, wsSlug, id)
    } catch (error) {
      return addNotification({ type: 'error', message: safeErrorMessage(error, t('api.drafts.deleteDraftFailed')) })
    }
    forgetBrief()
    // `fresh=1` keeps `findStart` from picking up another draft, and `replace` keeps Back from
    // leading to the deleted one.
    return navigate(`${home}/new-project?fresh=1`, { replace: true })
  }

  return (
    <WizardScreen
      wizard={wizard}
      title={t(projectId ? 'wizard.aiAssistant' : 'wizard.title')}
      onLeave={() => void navigate(projectId ? projectAt(projectId, '?view=tasks') : home)}
      onSkip={() => void skip()}
      onComplete={(id) => void navigate(projectAt(id, '?board=1'), { replace: true })}
      onOpen={(view, id) => void navigate(projectAt(id, view === 'board' ? '?board=1' : '?view=roadmap'))}
      banner={
        resumed &&
        step !== 'execution' && (
          <ResumedDraft
            updatedAt={resumed.updatedAt}
            name={brief.name}
            disabled={isActing || isProcessing}
            onStartFresh={() => startFresh(resumed.id).then(() => {})}
          />
        )
      }
    />
  )
}
