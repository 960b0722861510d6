/*
 * Loads the panel's data through the bridge and writes it to the store in two parts: what changes
 * by itself, then the slower-changing catalogue. A refresh first hands the page's workspace over
 * if that is still due, since the session read afterwards depends on it. Failed loads are replaced
 * by defaults and their messages collected for a summary. Turn numbers, kept between calls, decide
 * which of several overlapping refreshes may write.
 */
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { Store } from '../../../core/store.ts'
import { warnFailure } from '../../../core/warnings.ts'
import {
  DEFAULT_CODEX_MODEL_CATALOG,
  DEFAULT_CODEX_PLUGIN_CATALOG,
  DEFAULT_CODEX_RUNTIME_SNAPSHOT,
  DEFAULT_LOCAL_EXECUTION_SNAPSHOT,
  DEFAULT_RUNNER_MODEL_CATALOG,
} from '../rules/defaults.ts'
import { refreshFailedSummary, runnerPanelErrorMessage } from '../rules/texts.ts'
import { handOverWorkspace } from '../setup/hand-over.ts'
import { editedWorkspace, type RunnerPanelState } from './state.ts'

export interface RefreshOptions {
  /** Look for the runners and their models anew. */
  forceRefresh?: boolean
  /** Somebody waits for it: say what could not be loaded. */
  reportErrors?: boolean
  /** False reads only what changes by itself. */
  includeCatalog?: boolean
}

/** Reads everything that the panel shows. A call that fails leaves its default and never stops the others. */
export function createRefresh(desktop: QuillonBridge, state: Store<RunnerPanelState>) {
  const { localRunners } = desktop
  // Set once a hand-over has returned a session with a selected workspace. After a failure it
  // stays as it was, so the next refresh tries again.
  let handedOverId: string | undefined
  let begun = 0
  // Counted per part, because a refresh without the catalogue must not block the catalogue of an
  // earlier one that is still under way.
  const stored = { live: 0, catalog: 0 }

  /** Refreshes overlap: an answer that was asked for earlier never replaces a later one. */
  function store(part: keyof typeof stored, turn: number, changes: Partial<RunnerPanelState>) {
    // If turn 2 has stored its live part and turn 1 answers afterwards, 1 < 2 and the older answer
    // is dropped. Turns start at 1, so the first one passes the initial 0.
    if (turn < stored[part]) return
    stored[part] = turn
    state.set((now) => ({ ...now, ...changes }))
  }

  return async ({ forceRefresh = false, reportErrors = false, includeCatalog = true }: RefreshOptions = {}) => {
    const turn = ++begun
    const messages: string[] = []
    // Takes a promise that is already running, so several loads proceed side by side. It turns a
    // rejection into the fallback, which keeps one failure from rejecting the whole Promise.all.
    const load = <Value, Fallback>(what: string, answer: Promise<Value>, fallback: Fallback) =>
      answer.catch((error: unknown) => {
        warnFailure(what, error)
        messages.push(runnerPanelErrorMessage(error))
        return fallback
      })

    const { appWorkspace } = state.get()
    if (appWorkspace && handedOverId !== appWorkspace.id) {
      const session = await load('desktop workspace sync', handOverWorkspace(desktop, appWorkspace.id), null)
      if (session?.selectedWorkspace) handedOverId = appWorkspace.id
    }

    const [session, codexRuntime, localExecution, tools] = await Promise.all([
      load('desktop session load', desktop.session.get(), null),
      load('desktop Codex runtime snapshot load', desktop.codexRuntime.snapshot(), DEFAULT_CODEX_RUNTIME_SNAPSHOT),
      load(
        'desktop local execution snapshot load',
        desktop.localExecution.snapshot(),
        DEFAULT_LOCAL_EXECUTION_SNAPSHOT,
      ),
      load('desktop tools load', desktop.tools.list(), []),
    ])
    // Stored before the catalogue is asked for, so the panel can show these while the rest loads.
    store('live', turn, { session, codexRuntime, localExecution, tools })

    // `forceRefresh` reads the catalogue even where `includeCatalog` is false.
    if (includeCatalog || forceRefresh) {
      // Not awaited: the search for runners holds nothing up, and its failure is logged without
      // entering the summary.
      void localRunners.locations().then(
        (diagnostics) => state.set((now) => ({ ...now, diagnostics })),
        (error: unknown) => warnFailure('desktop runner locations load', error),
      )
      const filter = appWorkspace ? { workspaceId: appWorkspace.id } : undefined
      // Uses the session and execution just read, as `store` may have refused them in favour of a
      // later turn.
      const workspace = editedWorkspace({ ...state.get(), appWorkspace, session, localExecution })
      const [codexModels, codexPlugins, runnerCatalog, repositories, projects, sharedModels] = await Promise.all([
        load('desktop Codex models load', desktop.codexRuntime.models(), DEFAULT_CODEX_MODEL_CATALOG),
        load('desktop Codex plugins load', desktop.codexRuntime.plugins(), DEFAULT_CODEX_PLUGIN_CATALOG),
        load('desktop local runner models load', localRunners.models({ forceRefresh }), DEFAULT_RUNNER_MODEL_CATALOG),
        load('desktop repositories load', desktop.repos.list(), []),
        load('desktop projects load', desktop.projects.list(filter), []),
        workspace
          ? load(
              'desktop shared local runner models load',
              localRunners.getSharedModels({ workspaceId: workspace.id }),
              [],
            )
          : [],
      ])
      // The panel may have entered another workspace meanwhile. Storing now would show projects
      // and shared models of the one it left; the error summary is skipped as well.
      if (state.get().appWorkspace?.id !== appWorkspace?.id) return
      store('catalog', turn, { codexModels, codexPlugins, runnerCatalog, repositories, projects, sharedModels })
    }
    if (reportErrors && messages.length > 0) {
      const errorText = refreshFailedSummary(messages)
      state.set((now) => ({ ...now, errorText }))
    }
  }
}
