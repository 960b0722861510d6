/*
 * Turns whatever a settings file held into settings of the declared shape. Single fields fall back
 * to a default or to null, while the maps by workspace lose just their unusable entries. The
 * result is a new object and the input stays untouched, which lets the settings store compare the
 * two and save only when something changed.
 */
import { normalizeDesktopLanguage } from '../../../shared/languages.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import { isLocalRunnerProvider, type SharedLocalRunnerModel } from '../../../shared/runners.ts'
import { isModelId } from '../runners/model-ids.ts'
import type { DesktopSettings, LocalRunnerInventoryClock } from './settings-store.ts'

/**
 * An id from `newHostId` is `desktop_` plus 32 hex digits, 40 characters, and so fits; one like
 * `abc` is too short and gets replaced.
 */
const HOST_ID = /^[A-Za-z0-9_-]{8,80}$/
const WORKSPACE_KEY = /^[A-Za-z0-9_-]{1,80}$/

export const isWorkspaceKey = (value: string) => WORKSPACE_KEY.test(value)

type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The first of each pair of provider and model, in the given order; whatever is no such pair is left out. */
export function normalizeSharedModels(list: readonly unknown[]): SharedLocalRunnerModel[] {
  const models = new Map<string, SharedLocalRunnerModel>()
  for (const item of list) {
    if (!isRecord(item)) continue
    const { provider, value } = item
    if (!isLocalRunnerProvider(provider) || !isModelId(value)) continue
    const key = `${provider}:${value}`
    // Copies the two fields alone, so extra ones are dropped. A Map keeps the order of insertion,
    // which keeps the list in its given order.
    if (!models.has(key)) models.set(key, { provider, value })
  }
  return [...models.values()]
}

/** The entries of a map by workspace that survive a look at them. */
function repairMap<Value>(map: unknown, repair: (value: unknown) => Value | undefined): Record<string, Value> {
  if (!isRecord(map)) return {}
  return Object.fromEntries(
    Object.entries(map).flatMap(([key, value]) => {
      // Undefined marks an entry to drop. An empty list is not undefined, so a workspace that
      // shares no models keeps its entry.
      const repaired = isWorkspaceKey(key) ? repair(value) : undefined
      return repaired === undefined ? [] : [[key, repaired]]
    }),
  )
}

/**
 * Revisions start at 1. A clock dropped here counts as none, and the next inventory of that
 * workspace is numbered 1 again.
 */
function repairClock(clock: unknown): LocalRunnerInventoryClock | undefined {
  if (!isRecord(clock)) return undefined
  const { revision, issuedAt } = clock
  if (!Number.isSafeInteger(revision) || (revision as number) < 1) return undefined
  // Must come before `toISOString`, which throws on an invalid date. A short form such as
  // `2026-01-01` passes and is stored as `2026-01-01T00:00:00.000Z`.
  if (typeof issuedAt !== 'string' || Number.isNaN(Date.parse(issuedAt))) return undefined
  return { revision: revision as number, issuedAt: new Date(issuedAt).toISOString() }
}

const isWorkspace = (value: unknown) =>
  isRecord(value) && ['id', 'slug', 'orgSlug'].every((field) => typeof value[field] === 'string')

/** Takes the default for each field that cannot be used; fields of later versions stay as they are. */
export function ensureDesktopSettings(settings: DesktopSettings, defaults: DesktopSettings): DesktopSettings {
  // The declared type is only what the file ought to hold, so the fields are read as unknown and
  // each is checked before use.
  const { apiUrl, language, selectedWorkspace, desktopHostId, lastUserId } = settings as unknown as Fields
  return {
    ...settings,
    apiUrl: typeof apiUrl === 'string' && URL.canParse(apiUrl) ? apiUrl : defaults.apiUrl,
    language: (typeof language === 'string' && normalizeDesktopLanguage(language)) || null,
    selectedWorkspace: isWorkspace(selectedWorkspace) ? (selectedWorkspace as DesktopWorkspace) : null,
    desktopHostId:
      typeof desktopHostId === 'string' && HOST_ID.test(desktopHostId) ? desktopHostId : defaults.desktopHostId,
    localRunnerModelShares: repairMap(settings.localRunnerModelShares, (list) =>
      Array.isArray(list) ? normalizeSharedModels(list) : undefined,
    ),
    localRunnerInventoryClocks: repairMap(settings.localRunnerInventoryClocks, repairClock),
    lastUserId: typeof lastUserId === 'string' ? lastUserId : null,
  }
}
