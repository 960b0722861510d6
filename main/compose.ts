/*
 * Builds the main process's services and joins them: one call creates the stores, the cloud
 * connection, the runners, the updates and local execution, and passes each what it needs through
 * its constructor. The request handlers are then made from these same instances, so a request from
 * the page and the entry module act on shared state. Events that cross services are wired here
 * too: the end of an account's session, and the changes that are pushed to open windows. The user
 * data folder must be set before the call, because the file paths are derived from it.
 */
import { app, dialog, Notification, safeStorage, shell } from 'electron'
import path from 'node:path'
import type { DesktopBuildInfo } from '../shared/bridge/app.ts'
import { pushToAll } from './bridge.ts'
import type { AllHandlers } from './handlers.ts'
import { nativeDialogs, nativeNotifier, secretStorage } from './host.ts'
import type { QuitQuestion, QuitStep } from './quit.ts'
import { quitQuestion } from './quit-question.ts'
import { BrowserLoginService } from './services/cloud/browser-login.ts'
import { CloudConnectionService } from './services/cloud/connection-service.ts'
import { cloudHandlers } from './services/cloud/handlers.ts'
import { CloudHttpClient } from './services/cloud/http-client.ts'
import type { StoredCloudSession } from './services/cloud/records.ts'
import { delegationHandlers } from './services/delegation/handlers.ts'
import { DelegationNotificationService } from './services/delegation/notification-service.ts'
import { executionHandlers } from './services/execution/handlers.ts'
import { LocalExecutionService } from './services/execution/service.ts'
import { ToolRegistryService } from './services/execution/tools.ts'
import type { JsonRecord } from './services/json.ts'
import { missionHandlers } from './services/missions/handlers.ts'
import { MissionSyncService } from './services/missions/mission-sync.ts'
import { processHandlers } from './services/processes/handlers.ts'
import { ProcessManagerService } from './services/processes/manager.ts'
import { relayHandlers } from './services/relay/handlers.ts'
import { defaultDiscoveryEnvironment } from './services/repositories/discovery.ts'
import { ProjectFolderService } from './services/repositories/folders.ts'
import { repositoryHandlers } from './services/repositories/handlers.ts'
import { RepositoryRegistryService } from './services/repositories/registry.ts'
import { AdditionalRunnerRuntimeService } from './services/runners/additional/runtime.ts'
import { ClaudeRuntimeService } from './services/runners/claude/runtime.ts'
import { CodexRuntimeService } from './services/runners/codex/runtime.ts'
import { CursorRuntimeService } from './services/runners/cursor/runtime.ts'
import { runnerHandlers } from './services/runners/handlers.ts'
import { LocalApiRunnerSecretStore } from './services/runners/local-api/connection-store.ts'
import { LocalApiRunnerRuntimeService } from './services/runners/local-api/runtime.ts'
import { LocalRunnerLocationStore } from './services/runners/locations/location-store.ts'
import { LocalRunnerRegistryService } from './services/runners/registry/registry.ts'
import { resolveDefaultDesktopApiUrl } from './services/settings/api-url.ts'
import { DesktopSettingsStore } from './services/settings/settings-store.ts'
import { EncryptedJsonStore } from './services/stores/encrypted-json-store.ts'
import { removeHalfWritten, warnUnsaved } from './services/stores/files.ts'
import { updateHandlers } from './services/updates/handlers.ts'
import { DesktopUpdateService } from './services/updates/update-service.ts'
import { createRecordingWatch, windowHandlers } from './services/window/handlers.ts'

/** What the entry module does with the services, once they exist. */
export interface Services {
  /**
   * The entry module binds each key to a request channel, behind its check of the page that asks.
   */
  handlers: AllHandlers
  cloud: CloudConnectionService
  sessions: EncryptedJsonStore<StoredCloudSession>
  settings: DesktopSettingsStore
  updates: DesktopUpdateService
  /**
   * Besides starting it after the first screen, the entry module asks it for running missions, so
   * that a development reload waits while there are any.
   */
  execution: LocalExecutionService
  runners: LocalRunnerRegistryService
  /**
   * Wrapped by the entry module, so that it is no longer needed once a signal from outside has
   * ended the program.
   */
  quitQuestion: QuitQuestion
  /** Local work that must have ended before the program may. */
  quitSteps: QuitStep[]
  /**
   * Kept apart from the steps: a development reload calls it once those have been gone through.
   */
  release(): void
}

/** Creates every service once, in the order in which they need each other. */
export function compose(buildInfo: DesktopBuildInfo): Services {
  const { version } = buildInfo
  // Reads the folder at each call. In a development run, 'settings.json' therefore lands in
  // quillon-desktop-development below the application data, not beside the installed program's
  // files.
  const file = (name: string) => path.join(app.getPath('userData'), name)
  const secrets = secretStorage(safeStorage)
  const dialogs = nativeDialogs(dialog)
  // Not awaited, so the services are created meanwhile; a failure goes to warnUnsaved and does not
  // stop the start.
  removeHalfWritten(app.getPath('userData')).catch(warnUnsaved)

  const client = new CloudHttpClient()
  // The cloud connection and the entry module share this one store; the latter loads it just to
  // describe the session in debug output.
  const sessions = new EncryptedJsonStore<StoredCloudSession>(file('cloud-session.v1.json'), secrets)
  // The entry module loads these settings after this function has returned, and gives up the start
  // if that fails. Code here must not count on loaded values.
  const settings = new DesktopSettingsStore(file('settings.json'), resolveDefaultDesktopApiUrl(buildInfo.channel))
  const browserLogin = new BrowserLoginService((url) => shell.openExternal(url))
  const cloud = new CloudConnectionService(sessions, settings, client, browserLogin, app.getLocale())
  const missions = new MissionSyncService(cloud, client)
  const delegation = new DelegationNotificationService(cloud, nativeNotifier(Notification))
  const repos = new RepositoryRegistryService(file('repositories.json'))
  const folders = new ProjectFolderService(repos, defaultDiscoveryEnvironment())

  // Every runner looks first where the user located it by hand.
  const locations = new LocalRunnerLocationStore(file('local-runner-locations.v1.json'))
  // This runtime goes both into the registry and to the runner handlers below, so both work with
  // the same instance.
  const codex = new CodexRuntimeService({ locations })
  const claude = new ClaudeRuntimeService({ locations })
  const cursor = new CursorRuntimeService({ locations })
  const additional = new AdditionalRunnerRuntimeService({ locations })
  // Encrypted through the same host storage as the session, but in a file of its own.
  const connections = new EncryptedJsonStore<JsonRecord>(file('local-api-runners.v1.json'), secrets)
  const localApi = new LocalApiRunnerRuntimeService({ secrets: new LocalApiRunnerSecretStore(connections) })
  // Takes the runtimes made above instead of creating its own, and shares their location store, so
  // a place that the user sets applies to both.
  const runners = new LocalRunnerRegistryService({
    codex,
    claude,
    cursor,
    additional,
    localApi,
    locations,
    privateFolder: app.getPath('userData'),
  })
  const tools = new ToolRegistryService(runners)
  // The updater library is imported inside loadUpdater, so creating the service does not load it
  // yet.
  const updates = new DesktopUpdateService({
    app,
    // The library's own choice by platform is no named export of a module; updates exist on macOS alone anyway.
    loadUpdater: async () => new (await import('electron-updater')).MacUpdater(),
  })
  // Created before local execution, which takes it, and shared with the process handlers and the
  // quit steps.
  const processes = new ProcessManagerService(repos)
  const execution = new LocalExecutionService({
    cloud,
    client,
    repos,
    runners,
    processes,
    filePath: file('local-execution.json'),
    desktopVersion: version,
  })
  // What an account runs on this computer ends with its session.
  cloud.account.endsWith(
    () => execution.signOut(),
    () => processes.stopAgentProcesses(),
    () => missions.signOut(),
  )
  // One watch for two users: the window handlers receive it, and the quit question gets the same
  // object.
  const recordings = createRecordingWatch()
  // These two channels are pushed by the main process and have no handler below; AllHandlers
  // excludes them.
  processes.onChange((list) => pushToAll('processes.changed', list))
  updates.onSnapshot((snapshot) => pushToAll('updates.changed', snapshot))

  // The groups are spread in turn: if two answered the same channel, the later would replace the
  // earlier without a compile error. The type only makes sure that no channel is left out.
  return {
    handlers: {
      'app.buildInfo': () => buildInfo,
      ...cloudHandlers({ cloud, missions, execution }),
      ...relayHandlers(cloud),
      ...delegationHandlers(delegation),
      ...missionHandlers(missions),
      ...repositoryHandlers({ cloud, repos, folders, dialogs }),
      ...runnerHandlers({ cloud, repos, execution, runners, codex, locations, dialogs, version }),
      ...executionHandlers({ execution, tools }),
      ...processHandlers(processes),
      ...updateHandlers(updates),
      ...windowHandlers(recordings),
    },
    cloud,
    sessions,
    settings,
    updates,
    execution,
    runners,
    quitQuestion: quitQuestion({ execution, recordings, updates, cloud, dialogs }),
    quitSteps: [
      { name: 'Local execution', end: () => execution.dispose() },
      { name: 'The process manager', end: () => processes.dispose() },
      { name: 'What was changed last', end: () => cloud.account.finishChanges() },
    ],
    release: () => updates.dispose(),
  }
}
