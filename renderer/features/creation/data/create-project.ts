/*
 * Carries a filled-in creation form through to a finished project: the project itself, its GitHub
 * repository, imported agent configuration, a repository on this computer and a final sync.
 * createWorkUnit runs these in a fixed order, because later steps need the project id, and a
 * remote address found in the GitHub step is used when a local repository is made. After the
 * project and each later part but the sync, a new progress object goes to the caller, and passing
 * it back makes a later attempt skip what is flagged done. GitHub and import failures become
 * warnings, while a failure on this computer is thrown as a UserFacingError.
 */
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { AgentConfigItemContent, LocalRepository } from '../../../../shared/bridge/repos.ts'
import { createProjectGithubRepository, linkProjectGithubRepository } from '../../../api/github.ts'
import { getProject, type Project, type ProjectInput } from '../../../api/projects.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { CASE_EXPERIENCE_CONFIG } from '../../projects/public.ts'
import { defaultImportSelection, toolLabel } from '../logic/agent-config.ts'
import type { CreationForm } from '../logic/form.ts'
import { githubHttpsCloneUrl } from '../logic/paths.ts'
import type { CreationPlan, LocalPlan } from '../logic/plan.ts'
import { importAgentConfiguration } from './import-config.ts'
import { isParentUnknown, localRepositoryErrorMessage } from './local-errors.ts'
import { rememberLastParentDirectory } from './parent-directory.ts'

/**
 * Maps each step to the key of its label. The const assertion keeps the keys as literal types
 * instead of plain strings.
 */
export const CREATE_PROJECT_STEP_LABELS = {
  project: 'project.create.steps.project',
  githubCreate: 'project.create.steps.githubCreate',
  githubLink: 'project.create.steps.githubLink',
  import: 'project.create.steps.import',
  clone: 'project.create.steps.clone',
  local: 'project.create.steps.local',
  sync: 'project.create.steps.sync',
} as const
/**
 * Taken from the label keys, so a step cannot be reported through onStep unless it has a label
 * here.
 */
export type CreateProjectStep = keyof typeof CREATE_PROJECT_STEP_LABELS

/** Of the files that stayed behind: with sixty of them the message would grow out of the window. */
const MOST_NAMED = 5

/** What is done already: the next attempt goes on from here, and never creates a second project. */
export interface CreateProjectProgress {
  /**
   * Replaced when the GitHub step returns a fresher project, so later steps should read it from
   * here and not keep an older copy.
   */
  project: Project
  /**
   * Set once the GitHub step has run, even if it ended in a warning or the plan had nothing for
   * GitHub. A later attempt does not repeat it.
   */
  isGithubDone: boolean
  /** Read before the project existed; a selected folder may be forgotten later. */
  importItems: readonly AgentConfigItemContent[]
  /** Chosen files that were gone or empty when they were read. */
  unread: readonly string[]
  /**
   * True from the start when there is nothing to import and no unread file to report.
   */
  isImportDone: boolean
  /**
   * Set after the repository was linked but before the sync, so a failed sync is tried again
   * without cloning or creating the folder twice.
   */
  isLocalDone: boolean
  /**
   * Known when GitHub created the repository and its address could be found. A folder created on
   * this computer then gets it as its remote.
   */
  remoteUrl?: string
}

interface Attempt {
  orgSlug: string
  wsSlug: string
  /** The workspace that this computer serves, when that is the open one. */
  workspaceId: string | null
  form: CreationForm
  plan: CreationPlan
  desktop: QuillonBridge | null
  canCreateSkills: boolean
  progress: CreateProjectProgress | null
  /** Aborted when the dialog closes: nothing begins after that. */
  signal: AbortSignal
  /**
   * Handed in by the caller, so how the request is sent, and how repeats are handled, is decided
   * outside this module.
   */
  createProject(input: ProjectInput): Promise<Project>
  onStep(step: CreateProjectStep): void
  onProgress(progress: CreateProjectProgress): void
  tell(type: 'success' | 'warning', message: string): void
  /** Asks for the folder to create in; null when the person gives none. */
  askParent(): Promise<string | null>
}

/**
 * Trims optional text and turns blank input into undefined: " A " gives "A", and "   " gives
 * undefined.
 */
const given = (value: string) => value.trim() || undefined

/**
 * Splits off kind, which decides the shape of the result and is not sent under that name. An empty
 * member list becomes undefined, and a filled one is copied so that the request does not share the
 * form's array.
 */
function toNewProject({ kind, ...form }: CreationForm): ProjectInput {
  const { memberIds } = form
  const project: ProjectInput = {
    name: form.name.trim(),
    description: given(form.description),
    deadline: form.deadline ?? undefined,
    memberIds: memberIds.length ? [...memberIds] : undefined,
  }
  // A plain project ends here, so a reference code left in the form is sent for a case but not for
  // a project.
  if (kind === 'project') return project
  return {
    ...project,
    kindKey: 'case',
    presetKey: 'legal.case.v1',
    accessMode: 'restricted',
    lifecycleState: 'active',
    referenceCode: given(form.referenceCode),
    experienceConfig: CASE_EXPERIENCE_CONFIG,
  }
}

/**
 * Reads the chosen files before the project is created. Without a desktop, a source or a chosen
 * item it returns empty lists, which createWorkUnit takes as an import already done.
 */
async function readImport({ form, plan, desktop, canCreateSkills, tell }: Attempt) {
  const { importFrom } = plan
  // Falls back to the default selection only when importIds is null or undefined. A person who
  // unticked everything has an empty choice, and that stays empty.
  const wanted = form.importIds ?? defaultImportSelection(importFrom?.config, canCreateSkills)
  const items = importFrom?.config.items.filter(({ id }) => wanted.has(id)) ?? []
  if (!desktop || !importFrom || !items.length) return { importItems: [], unread: [] }
  try {
    const itemIds = items.map(({ id }) => id)
    const importItems = await desktop.repos.readAgentConfig({ ...importFrom.place, itemIds })
    // A file counts as read when the answer holds its id. If a, b and c were asked for and a and c
    // came back, the path of b lands in unread.
    const isRead = (id: string) => importItems.some((item) => item.id === id)
    return { importItems, unread: items.filter(({ id }) => !isRead(id)).map(({ path }) => path) }
  } catch {
    // A failed read costs the import, not the project: the empty lists below let creation go on,
    // and the import step is then skipped.
    tell('warning', text('project.create.import.readError'))
    return { importItems: [], unread: [] }
  }
}

/**
 * Returns just the fields that changed, for the caller to spread over its progress. An empty
 * object means nothing was connected, either because the plan has no GitHub part or because it
 * failed with a warning.
 */
async function connectGithub(attempt: Attempt, now: CreateProjectProgress): Promise<Partial<CreateProjectProgress>> {
  const { orgSlug, wsSlug, form, plan, onStep, tell } = attempt
  const { github } = plan
  if (github?.does === 'create') {
    onStep('githubCreate')
    try {
      const description = given(form.description)
      const { project, repository } = await createProjectGithubRepository(orgSlug, wsSlug, now.project.id, {
        name: github.name,
        ...(description && { description }),
        private: github.isPrivate,
      })
      return { project, ...(repository.cloneUrl && { remoteUrl: repository.cloneUrl }) }
    } catch (error) {
      // Only the answer may have got lost: then the project knows its repository.
      const project = await lookBriefly(getProject(orgSlug, wsSlug, now.project.id))
      const fullName = project?.githubRepoFullName
      // The project already names a repository, so the failed request is treated as a success and
      // the clone address is built from the full name. No warning is shown.
      if (fullName) return { project, remoteUrl: githubHttpsCloneUrl(fullName) }
      tell('warning', safeErrorMessage(error, text('github.create.error')))
    }
  } else if (github) {
    onStep('githubLink')
    try {
      // Linking returns the project without a remoteUrl. The address matters when a new local
      // repository is made, and here the progress stays without one.
      return { project: await linkProjectGithubRepository(orgSlug, wsSlug, now.project.id, github.repository) }
    } catch (error) {
      tell('warning', safeErrorMessage(error, text('project.create.github.linkError')))
    }
  }
  return {}
}

async function importConfiguration({ orgSlug, wsSlug, onStep, tell }: Attempt, now: CreateProjectProgress) {
  onStep('import')
  // The counts decide the messages below. Failures come back as a list instead of stopping the
  // import.
  const counts = await importAgentConfiguration(orgSlug, wsSlug, now.project.id, now.importItems, {
    folderName: text('project.create.import.folderName'),
    importedFrom: ({ path, tool }) => text('project.create.import.importedFrom', { path, tool: toolLabel(tool) }),
  })
  // A count of zero is falsy and is filtered out, so 2 documents, 0 skills and 1 memory are summed
  // up as two parts.
  const came = [
    counts.documents && text('project.create.import.summaryDocuments', { count: counts.documents }),
    counts.skills && text('project.create.import.summarySkills', { count: counts.skills }),
    counts.memories && text('project.create.import.summaryMemories', { count: counts.memories }),
  ].filter(Boolean)
  if (came.length) tell('success', text('project.create.import.success', { items: came.join(', ') }))
  // Files that could not be read earlier are reported together with those that failed now, so the
  // person gets one warning for both.
  const failures = [...counts.failures, ...now.unread]
  // With 7 failures this names the first five and adds "…", while the count in the message stays
  // 7. With exactly 5 there is no ellipsis, and with none the string is empty and no warning
  // appears.
  const named = [...failures.slice(0, MOST_NAMED), ...(failures.length > MOST_NAMED ? ['…'] : [])].join(', ')
  if (named) tell('warning', `${text('project.create.import.partialError', { count: failures.length })} ${named}`)
}

/** Makes or finds the repository on this computer, and gives it to the project. */
async function setUpRepository(
  { desktop, form, askParent, signal }: Attempt,
  plan: LocalPlan,
  { project, remoteUrl }: CreateProjectProgress,
  workspaceId: string,
): Promise<LocalRepository | undefined> {
  // The assertion holds because createWorkUnit returns before the local step when there is no
  // desktop.
  const { repos } = desktop!
  const link = { workspaceId, projectId: project.id, projectName: project.name }
  if (plan.does === 'link') {
    // The answer is a list of repositories, so the one that was meant is picked out by id. If it
    // is not there the result is undefined, which linkRepository reports as a failed link.
    const all = await repos.linkProject(plan.repositoryId, link)
    return all.find(({ id }) => id === plan.repositoryId)
  }
  if (plan.does === 'authorize') {
    const { selectionId, initializeGit } = plan
    return repos.authorizeFolder({ selectionId, initializeGit, ...link })
  }
  // Shared by cloning and creating, so that both can be repeated with another parent folder. The
  // remote of a clone comes from the plan, that of a new folder from the GitHub step.
  const make = async (parentDirectory: string) => {
    const place = { parentDirectory, directoryName: plan.folderName, ...link }
    const made = await (plan.does === 'clone'
      ? repos.clone({ ...place, remoteUrl: plan.remoteUrl })
      : repos.create({ ...place, ...(remoteUrl && { remoteUrl }) }))
    // Remembered after the repository was made, so a folder that did not work is not offered next
    // time.
    rememberLastParentDirectory(parentDirectory)
    return made
  }
  try {
    return await make(form.parentDirectory)
  } catch (error) {
    // Asking again helps only when the parent folder is the problem. Other errors, or a dialog
    // that has closed, go straight to the caller.
    if (!isParentUnknown(error) || signal.aborted) throw error
    const parent = await askParent()
    // If no folder was given, the first error is the one to show. The signal is checked again
    // because the dialog may have closed while the question was open.
    if (!parent || signal.aborted) throw error
    return make(parent)
  }
}

async function linkRepository(attempt: Attempt, plan: LocalPlan, now: CreateProjectProgress) {
  const { workspaceId, onStep } = attempt
  onStep(plan.does === 'clone' ? 'clone' : 'local')
  let repository: LocalRepository | undefined
  try {
    // submit has obtained the served workspace before it starts a plan with a local part, which is
    // what the assertion on workspaceId relies on.
    repository = await setUpRepository(attempt, plan, now, workspaceId!)
  } catch (error) {
    const fallback =
      plan.does === 'clone' ? 'project.create.local.errors.cloneFailed' : 'project.create.repository.folderError'
    throw new UserFacingError(localRepositoryErrorMessage(error, fallback))
  }
  // Checks the returned repository instead of relying on the call having succeeded: the link must
  // match both workspace and project. A missing repository or missing links also count as not
  // linked.
  const isLinked = repository?.projectLinks?.some(
    (link) => link.workspaceId === workspaceId && link.projectId === now.project.id,
  )
  if (!isLinked) throw new UserFacingError(text('project.create.repository.linkError'))
}

/**
 * Creates the project, then everything around it. Only the project itself must succeed: GitHub and the import merely
 * warn, and what fails on this computer can be tried again from where it stopped.
 */
export async function createWorkUnit(attempt: Attempt): Promise<Project> {
  const { form, plan, desktop, signal, onStep, onProgress } = attempt
  let now = attempt.progress
  // Records a finished step. The signal is checked first, so after the dialog has closed no
  // progress is reported and the next step does not begin.
  const keep = (next: CreateProjectProgress) => {
    signal.throwIfAborted()
    onProgress(next)
    now = next
    return next
  }

  if (!now) {
    // Comes before the project is created, and the signal is checked right after it, so closing
    // the dialog during the read creates nothing.
    const read = await readImport(attempt)
    signal.throwIfAborted()
    onStep('project')
    const project = await attempt.createProject(toNewProject(form))
    // Unread files alone keep the import step open: nothing is imported then, but the step still
    // has to name them in its warning.
    const isImportDone = !read.importItems.length && !read.unread.length
    now = keep({ project, ...read, isImportDone, isGithubDone: false, isLocalDone: false })
  }
  // The flag comes last in the spread, and the partial result before it may replace the project
  // and add the remote address.
  if (!now.isGithubDone) now = keep({ ...now, ...(await connectGithub(attempt, now)), isGithubDone: true })
  if (!now.isImportDone) {
    await importConfiguration(attempt, now)
    now = keep({ ...now, isImportDone: true })
  }
  // A project without a local part is complete here. The sync below is for projects that also have
  // a repository on this computer.
  if (!plan.local || !desktop) return now.project
  if (!now.isLocalDone) {
    await linkRepository(attempt, plan.local, now)
    now = keep({ ...now, isLocalDone: true })
  }
  // Has no flag of its own, so it runs again on each attempt that gets this far. After a failed
  // sync the next attempt skips the steps above and comes directly here.
  onStep('sync')
  try {
    await desktop.localRunners.sync({ forceRefresh: true })
  } catch (error) {
    throw new UserFacingError(safeErrorMessage(error, text('project.create.repository.syncError')))
  }
  signal.throwIfAborted()
  return now.project
}
