import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { LocalExecutionSettings } from '../../../../shared/bridge/localExecution.ts'
import type { ConnectionAttempt } from '../../../../shared/bridge/localRunners.ts'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { LocalRunnerProvider, SharedLocalRunnerModel } from '../../../../shared/runners.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { warnFailure, warnOnFailure } from '../../../core/warnings.ts'
import { runnerMessage } from '../rules/runner-messages.ts'
import { runnerPanelErrorMessage } from '../rules/texts.ts'
import { createRefresh } from './refresh.ts'
import { editedWorkspace, FIRST_STATE, type NamedWorkspace, type RunnerPanelState } from './state.ts'

const AFTER_SIGN_IN_MS = [8000, 25_000] as const

function textOfAttempt({ provider, action, message }: ConnectionAttempt): string | undefined {
  if (action === 'failed') return runnerMessage(message ?? '', text) || text('desktop.localRunners.autoConnect.failed')
  if (action === 'reused_session' && provider === 'cursor') return text('desktop.localRunners.autoConnect.reusedCursor')
  if (action !== 'login_started') return undefined
  if (provider === 'cursor') return text('desktop.localRunners.autoConnect.openingCursor')
  if (provider === 'claude') return text('desktop.localRunners.autoConnect.openingClaude')
  return provider === 'codex' ? text('desktop.localRunners.autoConnect.openingCodex') : undefined
}
const autoConnectSummary = (attempts: readonly ConnectionAttempt[]) =>
  attempts.map(textOfAttempt).filter(Boolean).join(' ') || null

/** What the panel knows and does, for one opening of it. `onRefresh` refreshes the button that opened it. */
export function createRunnerPanel(
  desktop: QuillonBridge,
  appWorkspace: NamedWorkspace | null,
  onRefresh: () => Promise<unknown>,
) {
  const { localRunners, workspaces, repos } = desktop
  const state = createStore<RunnerPanelState>({ ...FIRST_STATE, appWorkspace })
  const change = (changes: Partial<RunnerPanelState>) => state.set((now) => ({ ...now, ...changes }))
  const refresh = createRefresh(desktop, state)

  /** Every control that changes something goes through here: one is marked busy, and a failure shows above the tabs. */
  async function runRunnerPanelAction(busyKey: string, action: () => Promise<unknown>, { refreshAfter = true } = {}) {
    change({ busyKey, errorText: null })
    try {
      await action()
      if (refreshAfter) {
        await refresh({ reportErrors: true })
        await onRefresh()
      }
    } catch (error) {
      change({ errorText: runnerPanelErrorMessage(error) })
    } finally {
      state.set((now) => (now.busyKey === busyKey ? { ...now, busyKey: null } : now))
    }
  }

  /** People sign in outside the program: it looks again when they may be done, also after the panel was closed. */
  function scheduleSignInRefreshes() {
    for (const [index, delay] of AFTER_SIGN_IN_MS.entries())
      setTimeout(() => {
        refresh({ forceRefresh: index === 0 })
          .then(onRefresh)
          .catch(warnOnFailure('desktop scheduled runner refresh'))
      }, delay)
  }

  /** What concerns one workspace is synced with it only while this computer serves it. */
  async function serve({ id }: NamedWorkspace) {
    if (state.get().session?.selectedWorkspace?.id !== id) change({ session: await workspaces.select(id) })
  }

  return {
    desktop,
    state,
    change,
    refresh,
    act: runRunnerPanelAction,
    scheduleSignInRefreshes,

    async ensureConnections() {
      try {
        const { attempts } = await localRunners.ensureConnections()
        change({ autoConnectText: autoConnectSummary(attempts) })
        if (attempts.some(({ action }) => action === 'login_started')) scheduleSignInRefreshes()
      } catch (error) {
        warnFailure('desktop local runner auto-connect', error)
      }
    },

    /** What was read for one workspace must not be shared or linked in the name of another. */
    enterWorkspace(next: NamedWorkspace | null) {
      if (next?.id === state.get().appWorkspace?.id) return
      const { runnerCatalog, projects, sharedModels } = FIRST_STATE
      change({ appWorkspace: next, runnerCatalog, projects, sharedModels })
    },

    /** Reads everything anew for somebody who asked for it. */
    reload: () =>
      runRunnerPanelAction(
        'refresh',
        async () => {
          await refresh({ forceRefresh: true, reportErrors: true })
          await onRefresh()
        },
        { refreshAfter: false },
      ),

    /** The runners on this computer may have changed. */
    async onLocationsChanged() {
      await localRunners
        .sync({ forceRefresh: true })
        .catch(warnOnFailure('desktop local runner sync after location change'))
      await refresh({ forceRefresh: true, reportErrors: true })
      await onRefresh()
    },

    /** The new choice shows at once, while the rest is still being read. */
    changeSettings: (busyKey: 'model' | 'reasoning', changes: Partial<LocalExecutionSettings>) =>
      runRunnerPanelAction(busyKey, async () => {
        const settings = await desktop.localExecution.setSettings(changes)
        change({ localExecution: { ...state.get().localExecution, settings } })
      }),

    switchWorkspace: (workspace: NamedWorkspace) => runRunnerPanelAction('serve-workspace', () => serve(workspace)),

    shareModels(models: SharedLocalRunnerModel[]) {
      const workspace = editedWorkspace(state.get())
      if (!workspace) return
      void runRunnerPanelAction('share-models', async () => {
        await serve(workspace)
        // A refusal may come after it was done: what shows is what is shared.
        const sharedModels = await localRunners
          .setSharedModels({ workspaceId: workspace.id, sharedModels: models })
          .catch(async (error: unknown) => {
            await refresh()
            throw error
          })
        change({ sharedModels })
        await localRunners.sync({ forceRefresh: true })
      })
    },

    /** AnythingLLM has no sign-in: it is reached with an address and a key. */
    signIn(provider: LocalRunnerProvider) {
      if (provider === 'anythingllm') return change({ isAnythingLlmOpen: true })
      void runRunnerPanelAction(`login-${provider}`, async () => {
        await localRunners.login({ provider })
        await refresh({ forceRefresh: true, reportErrors: true })
        scheduleSignInRefreshes()
      })
    },

    async connectAnythingLlm(connection: { baseUrl: string; apiKey: string }) {
      change({ busyKey: 'login-anythingllm', errorText: null })
      try {
        await localRunners.configure({ provider: 'anythingllm', ...connection })
        await refresh({ forceRefresh: true, reportErrors: true })
        await onRefresh()
        scheduleSignInRefreshes()
        change({ isAnythingLlmOpen: false })
      } catch (error) {
        change({ errorText: runnerPanelErrorMessage(error) })
        throw error
      } finally {
        change({ busyKey: null })
      }
    },

    addRepository: () =>
      runRunnerPanelAction('repo-add', async () => {
        const added = await repos.add()
        if (!added) return
        const workspace = editedWorkspace(state.get())
        const { projects, repositories } = state.get()
        // Where the only folder of one project is gone, and the new one is like it, it was moved.
        const isLikeAdded = ({ name, git }: LocalRepository) =>
          name === added.name || git.githubFullNames.some((remote) => added.git.githubFullNames.includes(remote))
        const foldersOf = (projectId: string) =>
          repositories.filter(({ projectLinks = [] }) =>
            projectLinks.some((link) => link.workspaceId === workspace?.id && link.projectId === projectId),
          )
        const moved = projects.filter(({ id }) => {
          const folders = foldersOf(id)
          return folders.some(isLikeAdded) && !folders.some(({ exists }) => exists)
        })
        const [only, another] = projects.length === 1 ? projects : moved
        if (workspace && only && !another) {
          await serve(workspace)
          const link = { workspaceId: workspace.id, projectId: only.id, projectName: only.name }
          change({ repositories: await repos.linkProject(added.id, link) })
        } else change({ repositories: await repos.list() })
        await localRunners.sync({ forceRefresh: true })
      }),

    /** Without a project the link goes. */
    linkRepository(repositoryId: string, projectId: string) {
      const workspace = editedWorkspace(state.get())
      const project = state.get().projects.find(({ id }) => id === projectId)
      if (!workspace || (projectId && !project)) return
      const { id: workspaceId } = workspace
      void runRunnerPanelAction(`repo-link-${repositoryId}`, async () => {
        await serve(workspace)
        const repositories = project
          ? await repos.linkProject(repositoryId, { workspaceId, projectId, projectName: project.name })
          : await repos.unlinkProject(repositoryId, { workspaceId })
        change({ repositories })
        await localRunners.sync({ forceRefresh: true })
      })
    },
  }
}

export type RunnerPanel = ReturnType<typeof createRunnerPanel>
