/*
 * Picks the content for the open tab and hands it the panel, which acts, and the state, which is
 * read. Groups, recent runs and model options arrive ready-made from the parent. Since the tabs
 * are different components, switching unmounts the old one, and whatever must last has to live in
 * the panel's state.
 */
import type { LocalExecutionRecord } from '../../../../shared/bridge/localExecution.ts'
import type { SelectOption } from '../../../ui/select/options.ts'
import LocalRunnerAppsTab from './apps/LocalRunnerAppsTab.tsx'
import { ExecutionTab } from './execution/ExecutionTab.tsx'
import { QueueTab } from './execution/QueueTab.tsx'
import { RunsTab } from './execution/RunsTab.tsx'
import type { LocalRunnersTabId } from './LocalRunnersTabs.tsx'
import { providersNeedingSignIn, type ReadyModelGroup } from './models/catalog.ts'
import { WorkspaceSharedModelsSection } from './models/WorkspaceSharedModelsSection.tsx'
import { LocalRunnerReposTab } from './repositories/LocalRunnerReposTab.tsx'
import type { RunnerPanel } from './runner-panel.ts'
import { editedWorkspace, type RunnerPanelState } from './state.ts'

interface Props {
  tab: LocalRunnersTabId
  panel: RunnerPanel
  state: RunnerPanelState
  groups: ReadyModelGroup[]
  recentRuns: LocalExecutionRecord[]
  modelOptions: SelectOption[]
}

function ModelsTab({ panel, state, groups }: Pick<Props, 'panel' | 'state' | 'groups'>) {
  const { runnerCatalog, sharedModels, busyKey } = state
  // Sharing needs a workspace to share with, so the section is disabled without one and also while
  // a share is being saved.
  const workspace = editedWorkspace(state)
  const connectable = providersNeedingSignIn(runnerCatalog)
  // The catalog counts as loading while it has no ready group, no provider to connect and no load
  // time. Once a load time is set, an empty catalog is shown as empty.
  return (
    <WorkspaceSharedModelsSection
      groups={groups}
      connectableProviders={connectable}
      sharedModels={sharedModels}
      workspaceName={workspace?.name}
      disabled={!workspace || busyKey === 'share-models'}
      connectBusy={busyKey}
      catalogLoading={groups.length === 0 && connectable.length === 0 && !runnerCatalog.lastLoadedAt}
      onChange={panel.shareModels}
      onConnect={panel.signIn}
    />
  )
}

export function TabContent({ tab, panel, state, groups, recentRuns, modelOptions }: Props) {
  // There is no default case, so an id added to the type needs a case here or its tab stays blank.
  switch (tab) {
    case 'execution':
      return <ExecutionTab panel={panel} state={state} modelOptions={modelOptions} />
    case 'models':
      return <ModelsTab panel={panel} state={state} groups={groups} />
    case 'apps':
      // The list of apps is handed back to the panel, so that a later visit to this tab can start
      // with it.
      return (
        <LocalRunnerAppsTab
          desktop={panel.desktop}
          initialDiagnostics={state.diagnostics}
          onDiagnosticsChange={(diagnostics) => panel.change({ diagnostics })}
          onChanged={panel.onLocationsChanged}
        />
      )
    case 'repositories':
      return <LocalRunnerReposTab panel={panel} state={state} />
    case 'queue':
      return <QueueTab {...state} />
    case 'runs':
      return <RunsTab panel={panel} state={state} recentRuns={recentRuns} />
  }
}
