/*
 * Leads a workspace to a working local agent by keeping one store of the cloud's activation,
 * projects, folders and choices. `open` introduces this computer and then loads; later actions run
 * through `runPanelAction`, which allows one at a time and reads everything again afterwards.
 * `chosenOf` turns the stored ids into the objects that actions and screens use. Because the
 * desktop's account, workspace or computer may change during a wait, steps on the bridge check it
 * again. `isOpen` and the counter `loads` keep late answers out of the state.
 */
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { LocalRunnerProvider } from '../../../../shared/runners.ts'
import {
  type WorkspaceActivation,
  checkMissionPrerequisites,
  connectLocalApp,
  createLocalAgent,
  fetchActivation,
} from '../../../api/activation.ts'
import { type Agent, listAgents } from '../../../api/agents.ts'
import { createDesktopHostCommand } from '../../../api/local-runners.ts'
import { listWorkspaceProjects, type Project } from '../../../api/projects.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { handOverWorkspace, selectedModelValue } from '../../desktop/public.ts'
import { folderOf, modelKey, modelsOn } from '../logic/activation.ts'
import type { Place } from './drafts.ts'

type MissionPrerequisites = Awaited<ReturnType<typeof checkMissionPrerequisites>>

const FIRST = {
  activation: null as WorkspaceActivation | null,
  /** When it was read: what is pending is so at this moment. */
  readAt: 0,
  projects: [] as Project[],
  repositories: [] as LocalRepository[],
  /** The models of this computer, in the order in which their makers recommend them. */
  recommended: [] as string[],
  /** This computer works for another workspace or account. */
  isElsewhere: false,
  hostId: '',
  model: '',
  projectId: '',
  /** The action in progress. */
  busy: null as string | null,
  error: '',
  created: null as { agentId: string; projectId: string } | null,
  agent: null as Agent | null,
  prerequisites: null as MissionPrerequisites | null,
  isFinderOpen: false,
  isAnythingLlmOpen: false,
}
type LocalSetupState = typeof FIRST
/**
 * Merged into each change of host, model or project, because an agent made for the former choice
 * no longer fits the new one.
 */
const NO_AGENT = { created: null, agent: null, prerequisites: null }

export interface LocalPlace extends Place {
  workspaceId: string
  userId: string
}

/**
 * Resolves the stored ids against the latest reading. An id that is no longer listed gives
 * undefined, so callers have to check before acting.
 */
export function chosenOf(
  { activation, hostId, model, recommended, projectId, projects, repositories }: LocalSetupState,
  workspaceId: string,
) {
  const models = activation ? modelsOn(activation, hostId) : []
  const byKey = new Map(models.map((each) => [modelKey(each), each]))
  // The person's model comes first, then the recommended ones in order, but only if the host
  // offers them. With model `a`, recommended `b`, `c` and a host offering `c`, `d`, the result is
  // `c`; if none match, the host's first model is taken.
  const first = [model, ...recommended].find((key) => byKey.has(key))
  return {
    host: activation?.desktop.hosts.find(({ id }) => id === hostId),
    models,
    model: first ? byKey.get(first) : models[0],
    project: projects.find(({ id }) => id === projectId),
    folder: folderOf(repositories, workspaceId, projectId),
  }
}

/** From a workspace without a usable computer to an agent that works on this one. */
export function createLocalSetup({ orgSlug, wsSlug, workspaceId, userId }: LocalPlace, desktop: QuillonBridge | null) {
  const state = createStore(FIRST)
  const change = (patch: Partial<LocalSetupState>) => state.set((now) => ({ ...now, ...patch }))
  let isOpen = false
  // Number of the newest reading; an older one that ends later is ignored.
  let loads = 0
  /** Why the last reading that nobody asked for failed. */
  let unread = ''
  const said = (error: unknown) => safeErrorMessage(error, text('activation.errors.request'))

  // Without a desktop the session is undefined, so this gives false rather than failing.
  const desktopSessionMatches = async () => {
    const session = await desktop?.session.get()
    return session?.user?.id === userId && session.selectedWorkspace?.id === workspaceId
  }
  const requireSameDesktopSession = async (): Promise<QuillonBridge> => {
    if (!desktop || !isOpen || !(await desktopSessionMatches()))
      throw new UserFacingError(text('activation.wrongSession'))
    return desktop
  }
  // For actions that must happen on the chosen host itself. The session is checked on both sides
  // of `sync`, as the person may switch account or workspace meanwhile; then the computer's id
  // must equal the chosen `hostId`.
  const requireSameComputer = async () => {
    const bridge = await requireSameDesktopSession()
    const { id } = await bridge.localRunners.sync()
    await requireSameDesktopSession()
    if (id !== state.get().hostId) throw new UserFacingError(text('activation.wrongComputer'))
    return bridge
  }
  const readRepositories = async () => {
    if (!desktop || !(await desktopSessionMatches())) return []
    const repositories = await desktop.repos.list()
    // Checked again after the wait, so that folders read under another account or workspace are
    // not shown here.
    return (await desktopSessionMatches()) ? repositories : []
  }
  const readRecommended = async () => {
    // The recommended order is only a help: a failure is logged as a warning and gives an empty
    // list, instead of failing the whole `load`.
    const { models } = (await desktop?.localRunners.models().catch(warnOnFailure('reading the models'))) ?? {
      models: [],
    }
    return models.map(modelKey)
  }

  /** The cloud hears of a new computer before its list is read. People begin with the one before them, and its model. */
  const introduceThisComputer = async () => {
    if (!desktop) return
    await handOverWorkspace(desktop, workspaceId)
    if (!(await desktopSessionMatches())) return change({ isElsewhere: true })
    const [{ id }, settings] = await Promise.all([desktop.localRunners.sync(), desktop.localExecution.getSettings()])
    // A host that is already chosen is kept, together with its model.
    if (isOpen && !state.get().hostId) change({ hostId: id, model: selectedModelValue(settings) })
  }

  // Reads everything in parallel and stores it in one change, so the parts fit together. If the
  // activation, the projects or the folders cannot be read, it rejects and the state stays as it
  // was.
  const load = async () => {
    const asked = (loads += 1)
    const [activation, projects, repositories, recommended] = await Promise.all([
      fetchActivation(orgSlug, wsSlug),
      listWorkspaceProjects(orgSlug, wsSlug),
      readRepositories(),
      readRecommended(),
    ])
    if (!isOpen || asked !== loads) return
    // Choices are read after the wait, so one made meanwhile counts. They survive only while they
    // are listed: `hostId` `b` with hosts `a` and `c` becomes `a`, and with no hosts it becomes
    // empty. A vanished project gives way to the pending brief's project, then to the first one.
    const { hostId, projectId } = state.get()
    const { hosts } = activation.desktop
    const isKnown = projects.some(({ id }) => id === projectId)
    change({
      activation,
      projects,
      repositories,
      recommended,
      readAt: Date.now(),
      hostId: hosts.some(({ id }) => id === hostId) ? hostId : (hosts[0]?.id ?? ''),
      projectId: isKnown ? projectId : activation.pendingBrief?.projectId || (projects[0]?.id ?? ''),
    })
  }
  /** What this computer has now, told to the cloud and read back. */
  const refresh = async () => {
    const bridge = await requireSameDesktopSession()
    await bridge.localRunners.sync({ forceRefresh: true })
    await requireSameDesktopSession()
    await load()
  }
  /** Nobody asked for it. That it failed is said only as long as it is so. */
  const loadQuietly = async () => {
    try {
      await load()
      // Clears only the message that a quiet reading put there itself; an action's error stays
      // until the next action.
      if (unread && state.get().error === unread) change({ error: '' })
      unread = ''
    } catch (error) {
      unread = said(error)
      if (isOpen) change({ error: unread })
    }
  }

  // Does nothing while closed or while another action is busy. A task must report failure by
  // rejecting, as only the promise is caught here; the failure is shown and the returned promise
  // still resolves.
  const runPanelAction = async (name: string, task: () => Promise<unknown>) => {
    if (!isOpen || state.get().busy !== null) return
    change({ busy: name, error: '' })
    const tell = (failure: unknown) => {
      if (isOpen) change({ error: said(failure) })
    }
    await task().catch(tell)
    // Also after a failure: the folder may be linked, and only an answer lost.
    if (isOpen) await load().catch(tell)
    // Reset even when closed in the meantime, or no action could start after reopening.
    change({ busy: null })
  }
  const verify = async ({ agentId, projectId }: { agentId: string; projectId: string }) => {
    const prerequisites = await checkMissionPrerequisites(orgSlug, wsSlug, agentId, projectId)
    // The choice may have changed during the check, which clears `created`; the result then
    // belongs to an agent no longer shown.
    if (isOpen && state.get().created?.agentId === agentId) change({ prerequisites })
  }

  return {
    state: state as Pick<typeof state, 'get' | 'subscribe'>,
    open() {
      isOpen = true
      // If the introduction fails it is only a warning, and the reading follows in either case.
      void introduceThisComputer().catch(warnOnFailure('introducing this computer')).then(loadQuietly)
    },
    // Nothing is aborted and the state is kept; what arrives later is dropped by the checks of
    // `isOpen`.
    close: () => void (isOpen = false),
    poll: loadQuietly,
    refreshActivationPanel: refresh,
    refresh: () => runPanelAction('refresh', refresh),
    // The model is emptied because another host may not offer it; `chosenOf` then proposes one.
    chooseHost: (hostId: string) => change({ hostId, model: '', isFinderOpen: false, ...NO_AGENT }),
    chooseModel: (model: string) => change({ model, ...NO_AGENT }),
    chooseProject: (projectId: string) => change({ projectId, ...NO_AGENT }),
    connect: (provider: LocalRunnerProvider) =>
      runPanelAction(provider, async () => {
        if (provider !== 'anythingllm' || !desktop) await connectLocalApp(orgSlug, wsSlug, state.get().hostId, provider)
        else {
          // It has no sign-in that could be started: it wants an address and a key, on the computer where it runs.
          await requireSameComputer()
          change({ isAnythingLlmOpen: true })
        }
      }),
    closeAnythingLlm: () => change({ isAnythingLlmOpen: false }),
    /** Rejects when it could not be saved. */
    async connectAnythingLlm(connection: { baseUrl: string; apiKey: string }) {
      // Does not use `runPanelAction` here, since that would swallow the rejection which the
      // caller is meant to receive.
      change({ busy: 'anythingllm' })
      try {
        const bridge = await requireSameComputer()
        await bridge.localRunners.configure({ provider: 'anythingllm', ...connection })
        change({ isAnythingLlmOpen: false })
      } finally {
        change({ busy: null })
      }
      // Works only because `busy` was reset just before; otherwise `runPanelAction` would return
      // at once. After a failed save this line is not reached.
      await runPanelAction('refresh', refresh)
    },
    findApps: () =>
      runPanelAction('apps', async () => {
        await requireSameComputer()
        change({ isFinderOpen: !state.get().isFinderOpen })
      }),
    enable: () =>
      runPanelAction('enable', () =>
        createDesktopHostCommand(orgSlug, wsSlug, state.get().hostId, {
          type: 'set_accepts_missions',
          payload: { acceptsMissions: true },
        }),
      ),
    chooseFolder: () =>
      runPanelAction('folder', async () => {
        // The project is fixed before the folder is picked, so a change of choice during the wait
        // does not redirect the link.
        const { project } = chosenOf(state.get(), workspaceId)
        const repository = await (await requireSameComputer()).repos.add()
        if (!repository || !project || !isOpen) return
        // Picking a folder can take long, so the session is checked once more before anything is
        // linked.
        const bridge = await requireSameDesktopSession()
        await bridge.repos.linkProject(repository.id, { workspaceId, projectId: project.id, projectName: project.name })
        await refresh()
      }),
    createAgent: () =>
      runPanelAction('agent', async () => {
        const { host, model, project } = chosenOf(state.get(), workspaceId)
        if (!host || !model || !project) return
        const runner = { hostId: host.id, provider: model.provider, model: model.value }
        // Part of the key below: another host, model or project makes another order, while a
        // repeated click repeats the same one.
        const order = { ...runner, projectId: project.id, name: text('activation.agentName') }
        const { id } = await makeOnce<Pick<Agent, 'id' | 'name' | 'localRunner'>>(
          ['local agent', orgSlug, wsSlug, order],
          async () => {
            const { agentId } = await createLocalAgent(orgSlug, wsSlug, order)
            return { id: agentId, name: order.name, localRunner: runner }
          },
          {
            list: () => listAgents(orgSlug, wsSlug),
            // Recognises the agent in the list by its name and exact runner, for when it was
            // created but the answer with its id was lost.
            isIt: ({ name, localRunner: on }) =>
              name === order.name &&
              on?.hostId === runner.hostId &&
              on.provider === runner.provider &&
              on.model === runner.model,
          },
        )
        if (!isOpen) return
        const created = { agentId: id, projectId: project.id }
        // Stored before the list and the prerequisites are read, so a failure there leaves the
        // agent known and `verify` can be run again.
        change({ created })
        const agents = await listAgents(orgSlug, wsSlug)
        change({ agent: agents.find(({ id }) => id === created.agentId) ?? null })
        await verify(created)
      }),
    // The prerequisites were checked for the agent as it was before, so they are dropped.
    updateAgent: (agent: Agent) => change({ agent, prerequisites: null }),
    verify: () =>
      runPanelAction('verify', async () => {
        const { created } = state.get()
        if (created) await verify(created)
      }),
  }
}
export type LocalSetup = ReturnType<typeof createLocalSetup>
