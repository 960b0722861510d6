/*
 * Holds the state of the creation dialog and turns it into one call of createWorkUnit. The form
 * and what surrounds it (GitHub status, repositories on this computer, clone configuration) are
 * combined into a plan on each render, and submit checks that plan before it starts. Progress and
 * the running flag also live in a ref, because submit must see them before the next render. Each
 * opening has its own abort controller, and closing aborts it, which stops further steps and
 * silences errors. If the person has left while creation goes on, the outcome arrives as a
 * notification.
 */
import { useEffect, useRef, useState, type SetStateAction } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import type { Slots } from '../../../core/features.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createProjectOnce } from '../../../shell/projects/project-once.ts'
import { defaultImportSelection } from '../logic/agent-config.ts'
import { emptyForm, type CreationForm } from '../logic/form.ts'
import { parentDirectoryOf } from '../logic/paths.ts'
import { existingCloneOf, obstacleTo, planOf, type Surroundings } from '../logic/plan.ts'
import { createWorkUnit, type CreateProjectProgress, type CreateProjectStep } from './create-project.ts'
import { useGithubWorkspaceConnection } from './github-connection.ts'
import { localRepositoryErrorMessage } from './local-errors.ts'
import { readLastParentDirectory } from './parent-directory.ts'
import { useRemoteCheck } from './repositories.ts'
import { servedWorkspace, useCloneConfig, useThisComputer, type Place } from './this-computer.ts'

type Opening = Slots['createProject'] & {
  /** The project is being created, and everything around it. */
  isSubmitting: boolean
  setSubmitting(isSubmitting: boolean): void
  /** Somebody has left the dialog while it creates: what comes of it is told by a message. */
  isLeft: boolean
  /** It failed meanwhile: what was filled in waits for the next opening. */
  onFailedAway(): void
}

/** A repository of this computer belongs to the workspace that the computer serves. */
async function servedForSure(desktop: QuillonBridge, place: Place, signal: AbortSignal) {
  // The answer may take a while, so the signal is checked before anything is made of it. With no
  // served workspace the person is told which panel to look in.
  const served = await servedWorkspace(desktop, place)
  signal.throwIfAborted()
  if (served) return served
  const panel = text('desktop.localRunners.panel.title')
  throw new UserFacingError(text('project.create.repository.workspaceError', { panel }))
}

/** One opening of the dialog: what was chosen, what that meets, and the way to the project. */
export function useCreation({
  isOpen,
  orgSlug,
  wsSlug,
  onCreated,
  isSubmitting,
  setSubmitting,
  isLeft,
  onFailedAway,
  ...first
}: Opening) {
  // Null when the platform offers no desktop bridge; the local steps are then skipped.
  const desktop = usePlatform()?.desktop ?? null
  const { can } = useOptionalPermissions()
  const { addNotification } = useNotifications()
  const place = { orgSlug, wsSlug, workspaceId: useOptionalOrgWorkspace()?.currentWorkspace?.id }

  // The initializer runs once per mount. Later changes to the initial values do not touch a form
  // that is already being filled in.
  const [form, setForm] = useState(() =>
    emptyForm({
      kind: first.initialKind,
      name: first.initialName,
      description: first.initialDescription,
      parentDirectory: readLastParentDirectory(),
    }),
  )
  const [step, setStep] = useState<CreateProjectStep | null>(null)
  /** The way to the new project's page has begun: nothing more is created while that loads. */
  const [isDone, setDone] = useState(false)
  const [error, setError] = useState('')
  const [progress, setProgress] = useState<CreateProjectProgress | null>(null)
  /** Read at once by the next attempt, which may come before the screen is drawn again. */
  const now = useRef<{ isRunning: boolean; progress: CreateProjectProgress | null }>({
    isRunning: false,
    progress: null,
  })
  const opening = useRef<AbortController>(null)
  // A ref lets a running submit learn that the person has left after it began. The isLeft it
  // closed over would still be the old value.
  const away = useRef(isLeft)
  useEffect(() => void (away.current = isLeft), [isLeft])
  // The cleanup aborts on closing and on unmounting. Reopening makes a new controller, so an
  // aborted signal does not block the next opening.
  useEffect(() => {
    if (!isOpen) return
    const controller = new AbortController()
    opening.current = controller
    return () => controller.abort()
  }, [isOpen])

  // The status is fetched while the dialog is open and a plain project is being made; a case does
  // not ask for it.
  const connection = useGithubWorkspaceConnection(orgSlug, wsSlug, isOpen && form.kind === 'project')
  const { repositories, workspaceId } = useThisComputer(desktop, place)
  // The remote check uses the first GitHub name of a chosen local folder. With another source or
  // no folder it gets undefined.
  const folderRemote = form.source === 'local' ? form.folder?.folder.githubFullNames[0] : undefined
  const remote = useRemoteCheck(orgSlug, wsSlug, folderRemote, {
    isConnected: connection.status?.workspaceConnected ?? false,
    isLoading: connection.isLoading,
  })
  const clone = existingCloneOf(form, repositories)
  const around: Surroundings = {
    isDesktop: desktop !== null,
    github: connection.status,
    repositories,
    cloneConfig: useCloneConfig(desktop, clone?.id),
    remote: remote.is === 'accessible' ? remote.repository : undefined,
  }
  const plan = planOf(form, around)
  const canCreateSkills = can('skill.create')

  // Where the newest repository lies, the next one may lie too.
  const newest = repositories
    .filter(({ exists }) => exists)
    .toSorted((a, b) => b.authorizedAt.localeCompare(a.authorizedAt))[0]
  // A folder in the form wins, then the parent of the most recently authorized repository that
  // still exists, then nothing. This is derived on each render and not written to the form, so
  // submit has to pass it along.
  const parentDirectory = form.parentDirectory || (newest && parentDirectoryOf(newest.path)) || ''

  // An edit clears the last error, which may no longer apply to the new values.
  const change = (next: SetStateAction<CreationForm>) => {
    setForm(next)
    setError('')
  }
  // Stores the folder for the screen and also returns it. A running submit works with the form it
  // captured, so it needs the returned value to go on. Cancelling leaves the form as it was.
  const askParent = async () => {
    const parent = (await desktop?.repos.selectParent()) ?? null
    if (parent) setForm((before) => ({ ...before, parentDirectory: parent }))
    return parent
  }
  const chooseParent = async () => {
    // The ref guards against opening a folder question while creation runs, since creation may ask
    // one itself.
    if (now.current.isRunning) return
    setError('')
    try {
      await askParent()
    } catch (failure) {
      setError(localRepositoryErrorMessage(failure, 'project.create.repository.folderError'))
    }
  }

  const submit = async () => {
    const { signal } = opening.current ?? {}
    // Read from the ref, not from state: a second click before the next render would still find
    // the old state.
    const { isRunning, progress: done } = now.current
    if (!signal || signal.aborted || isRunning) return
    // Needed only while there is no project. Once it exists its name and source are settled, and a
    // retry must not be held up by them.
    if (!done && (!form.name.trim() || plan.isSourceOpen)) return
    // Parts already done can no longer stand in the way. If GitHub is done and the local step
    // failed, just the local part is checked.
    const left = {
      github: done?.isGithubDone ? null : plan.github,
      local: done?.isLocalDone ? null : plan.local,
    }
    const obstacle = obstacleTo(left, parentDirectory)
    if (obstacle) return setError(text(obstacle))

    now.current.isRunning = true
    setSubmitting(true)
    setError('')
    try {
      // Asked for when there is local work to do, so a project without a folder can be created
      // even if this computer serves another workspace.
      const served = desktop && plan.local ? await servedForSure(desktop, place, signal) : null
      const project = await createWorkUnit({
        orgSlug,
        wsSlug,
        workspaceId: served,
        form: { ...form, parentDirectory },
        plan,
        desktop,
        canCreateSkills,
        progress: done,
        signal,
        // Both requests and retries go through createProjectOnce with the same organization and
        // workspace as the rest of the attempt.
        createProject: (input) => createProjectOnce(orgSlug, wsSlug, input),
        onStep: setStep,
        // The ref is for the next attempt, the state for the screen. Both must be set, or a retry
        // and the locks on the form would disagree.
        onProgress(next) {
          now.current.progress = next
          setProgress(next)
        },
        // Warnings stay on screen until dealt with, as creation itself goes on past them.
        tell: (type, message) => addNotification({ type, message, stays: type === 'warning' }),
        askParent,
      })
      // Clearing progress would unlock the form, but isDone is set in the same go and keeps it
      // locked. The running flag in the ref also stays true after a success, so another submit is
      // refused while the page loads.
      setProgress(null)
      setDone(true)
      // Someone still in the dialog goes on to the project at once. Someone who left is not pulled
      // away but gets a message with a button that leads there.
      if (!away.current) onCreated(project)
      else {
        const action = { label: text('forms.open'), onAction: () => onCreated(project) }
        addNotification({ type: 'success', message: text('forms.endedWell', { title: project.name }), action })
      }
    } catch (failure) {
      // Released even when the signal was aborted, so that the next opening can submit again.
      now.current.isRunning = false
      // An abort means the dialog was closed, and the error it causes is not shown.
      if (!signal.aborted) {
        const message = safeErrorMessage(failure, text('project.create.errorDefault'))
        setError(message)
        if (away.current) {
          onFailedAway()
          addNotification({ type: 'error', message: text('forms.endedBadly', { title: form.name, message }) })
        }
      }
    }
    // Reached after success and failure alike, because the catch block does not rethrow.
    setSubmitting(false)
    setStep(null)
  }

  return {
    orgSlug,
    wsSlug,
    desktop,
    form,
    change,
    connection,
    around,
    plan,
    remote,
    clone,
    parentDirectory,
    chooseParent: () => void chooseParent(),
    /** The workspace that this computer serves, when that is the open one. */
    workspaceId,
    canCreateSkills,
    importIds: form.importIds ?? defaultImportSelection(plan.importFrom?.config, canCreateSkills),
    step,
    error,
    progress,
    isSubmitting,
    isDone,
    /** Once the project exists, what it began from stays. */
    isLocked: isSubmitting || isDone || progress !== null,
    isLocalLocked: isSubmitting || (progress?.isLocalDone ?? false),
    isGithubLocked: isSubmitting || (progress?.isGithubDone ?? false),
    canSubmit: !isSubmitting && !isDone && (progress !== null || (form.name.trim() !== '' && !plan.isSourceOpen)),
    // Drops the promise, as submit handles the failures of creation itself.
    submit: () => void submit(),
  }
}
/**
 * Follows the hook's return value, so components that take it as a prop need no separate
 * declaration.
 */
export type Creation = ReturnType<typeof useCreation>
