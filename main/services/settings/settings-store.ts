import { randomUUID } from 'node:crypto'
import type { DesktopLanguage } from '../../../shared/languages.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { SharedLocalRunnerModel } from '../../../shared/runners.ts'
import { Queue, warnUnsaved } from '../stores/files.ts'
import { JsonFileStore } from '../stores/json-file-store.ts'
import { isStaleDesktopDevApiUrl } from './api-url.ts'
import { isWorkspaceKey, normalizeSharedModels, ensureDesktopSettings } from './repair.ts'

/** The last inventory of this computer that a workspace was promised. */
export interface LocalRunnerInventoryClock {
  revision: number
  issuedAt: string
}

export interface DesktopSettings {
  /** Where the next sign-in goes, and every call without a session. */
  apiUrl: string
  language: DesktopLanguage | null
  /** The workspace that this computer serves. */
  selectedWorkspace: DesktopWorkspace | null
  /** This installation, as the cloud knows it. */
  desktopHostId: string
  localRunnerModelShares: Record<string, SharedLocalRunnerModel[]>
  localRunnerInventoryClocks: Record<string, LocalRunnerInventoryClock>
  /** Who signed in last. */
  lastUserId: string | null
}

export const newHostId = () => `desktop_${randomUUID().replaceAll('-', '')}`

/** The program's own settings. Whoever reads them gets them complete and valid, whatever the file holds. */
export class DesktopSettingsStore {
  private readonly store: JsonFileStore<DesktopSettings>
  private readonly defaults: DesktopSettings
  private readonly queue = new Queue()

  constructor(filePath: string, apiUrl: string) {
    this.defaults = {
      apiUrl,
      language: null,
      selectedWorkspace: null,
      desktopHostId: newHostId(),
      localRunnerModelShares: {},
      localRunnerInventoryClocks: {},
      lastUserId: null,
    }
    this.store = new JsonFileStore(filePath, this.defaults)
  }

  load(): Promise<DesktopSettings> {
    return this.queue.run(() => this.loadRepaired())
  }

  update(mutator: (settings: DesktopSettings) => DesktopSettings): Promise<DesktopSettings> {
    return this.queue.run(async () => {
      const settings = ensureDesktopSettings(mutator(await this.loadRepaired()), this.defaults)
      await this.store.save(settings)
      return settings
    })
  }

  setApiUrl(apiUrl: string) {
    return this.update((settings) => ({ ...settings, apiUrl }))
  }

  setLanguage(language: DesktopLanguage | null) {
    return this.update((settings) => ({ ...settings, language }))
  }

  setSelectedWorkspace(selectedWorkspace: DesktopWorkspace | null) {
    return this.update((settings) => ({ ...settings, selectedWorkspace }))
  }

  setLocalRunnerModelShares(workspaceId: string, models: SharedLocalRunnerModel[]) {
    return this.update((settings) => ({
      ...settings,
      localRunnerModelShares: { ...settings.localRunnerModelShares, [workspaceId]: normalizeSharedModels(models) },
    }))
  }

  /** The next inventory of a workspace. It is used up even when the cloud never hears of it. */
  async issueLocalRunnerInventory(workspaceId: string): Promise<LocalRunnerInventoryClock> {
    if (!isWorkspaceKey(workspaceId)) throw new Error('Invalid workspace id.')
    const settings = await this.update((current) => ({
      ...current,
      localRunnerInventoryClocks: {
        ...current.localRunnerInventoryClocks,
        [workspaceId]: nextClock(current.localRunnerInventoryClocks[workspaceId]),
      },
    }))
    return settings.localRunnerInventoryClocks[workspaceId]!
  }

  private async loadRepaired(): Promise<DesktopSettings> {
    const stored = await this.store.load()
    const repaired = ensureDesktopSettings(stored, this.defaults)
    if (isStaleDesktopDevApiUrl(repaired.apiUrl) && !isStaleDesktopDevApiUrl(this.defaults.apiUrl))
      repaired.apiUrl = this.defaults.apiUrl
    if (JSON.stringify(repaired) !== JSON.stringify(stored)) await this.store.save(repaired).catch(warnUnsaved)
    return repaired
  }
}

/** Later than the one before, even when this computer's clock went back. */
function nextClock(previous: LocalRunnerInventoryClock | undefined): LocalRunnerInventoryClock {
  if (previous?.revision === Number.MAX_SAFE_INTEGER) throw new Error('Local runner inventory revision is exhausted.')
  const time = previous ? Math.max(Date.now(), Date.parse(previous.issuedAt) + 1) : Date.now()
  return { revision: (previous?.revision ?? 0) + 1, issuedAt: new Date(time).toISOString() }
}
