/*
 * Keeps initiatives, watches and settings for each pair of person and workspace, and joins them
 * into one snapshot for the client. Settings come into being with their defaults when they are
 * first asked for, so reading a snapshot can also write a row. The two lists are paged apart from
 * each other, and owner ids and request keys are stripped before anything goes out.
 */
import {
  PELL_FOLLOW_UP_CATEGORIES,
  type PellFollowUpSettings,
  type PellInitiative,
  type PellProactivitySnapshot,
  type PellWatch,
} from '../../renderer/api/pell-follow-up.ts'
import type { Cloud } from '../server/cloud.ts'
import { now, rowsAfter } from '../server/input.ts'

/** What the assistant follows for one person in one workspace. */
interface Personal {
  workspaceId: string
  userId: string
}
export interface InitiativeRow extends PellInitiative, Personal {
  /** The last action that was taken: a repeat of it changes nothing. */
  requestKey: string | null
}
export interface WatchRow extends PellWatch, Personal {
  requestKey: string | null
}
interface SettingsRow extends PellFollowUpSettings {
  /** `user workspace`. */
  id: string
  lastScanAt?: string
}

export const initiatives = (cloud: Cloud) => cloud.table<InitiativeRow>('pellInitiatives')
export const watches = (cloud: Cloud) => cloud.table<WatchRow>('pellWatches')
/** Initiatives as they stood in an earlier message. */
export const followUps = (cloud: Cloud) => cloud.table<{ id: string; initiative: InitiativeRow }>('pellFollowUps')

/**
 * Carries only the workspace id, so a client that hears it has to fetch the new state itself.
 */
export const tellFollowUp = (cloud: Cloud, { userId, workspaceId }: Personal) =>
  cloud.realtime.emit('chat', `user:${userId}`, 'pell:follow-up.changed', { workspaceId })

export function settingsOf(cloud: Cloud, { userId, workspaceId }: Personal): SettingsRow {
  const table = cloud.table<SettingsRow>('pellFollowUpSettings')
  // The pair is the key, so one person has separate settings in each workspace. The order of the
  // two ids must stay, or stored settings would no longer be found.
  const id = `${userId} ${workspaceId}`
  // The defaults are added only if nothing is stored yet; later calls find that row and leave its
  // values alone.
  return (
    table.get(id) ??
    table.add({
      id,
      enabled: true,
      categories: [...PELL_FOLLOW_UP_CATEGORIES],
      dailyLimit: 3,
      quietStart: 20,
      quietEnd: 8,
      timezone: 'Europe/Paris',
      urgentDuringQuiet: false,
      digestEnabled: true,
      digestHour: 9,
      email: false,
      desktop: true,
      aiEnabled: false,
      dailyAiLimit: 10,
      dailyBudgetMicroUsd: 500_000,
      projectIds: [],
    })
  )
}

export function toInitiative(row: InitiativeRow): PellInitiative {
  const { workspaceId: _w, userId: _u, requestKey: _k, ...initiative } = row
  // The row itself isn't touched; only the result changes. Put off until 09:00 and read at 09:01,
  // it goes out as active and without snoozedUntil; read at 08:59, it goes out as stored.
  const { snoozedUntil, ...awake } = initiative
  // A reminder that was put off comes back by itself.
  return snoozedUntil && snoozedUntil < now() ? { ...awake, state: 'active' } : initiative
}

const PAGE = 20

export function snapshotOf(
  cloud: Cloud,
  person: Personal,
  { afterInitiative, afterWatch }: { afterInitiative?: string | undefined; afterWatch?: string | undefined } = {},
): PellProactivitySnapshot {
  const isOwn = (row: Personal) => row.userId === person.userId && row.workspaceId === person.workspaceId
  // The record's id stays inside, and lastScanAt is taken out because the snapshot shows it beside
  // the settings, not within them.
  const { id: _, lastScanAt, ...settings } = settingsOf(cloud, person)
  const subjects = rowsAfter(initiatives(cloud).filter(isOwn), afterInitiative, PAGE)
  const watched = rowsAfter(watches(cloud).filter(isOwn), afterWatch, PAGE)
  // A category is ready only if the main switch is on and the person has chosen it; with enabled
  // false, all of them are disabled whatever the list holds.
  const coverage = PELL_FOLLOW_UP_CATEGORIES.map((category) => [
    category,
    { state: settings.enabled && settings.categories.includes(category) ? 'ready' : 'disabled' },
  ])
  // Cursors and lastScanAt are left out altogether when there is none, so a client can take a
  // missing cursor as the end of that list.
  return {
    settings,
    lifecycle: settings.enabled ? 'active' : 'disabled',
    inactivityDays: 14,
    ...(lastScanAt && { lastScanAt }),
    initiatives: subjects.page.map(toInitiative),
    ...(subjects.nextCursor && { nextInitiativesCursor: subjects.nextCursor }),
    watches: watched.page.map(({ id, title, instruction, enabled }) => ({ id, title, instruction, enabled })),
    ...(watched.nextCursor && { nextWatchesCursor: watched.nextCursor }),
    coverage: {
      ...Object.fromEntries(coverage),
      analysis: settings.aiEnabled ? { state: 'ready' } : { state: 'disabled' },
    },
    today: { messages: 1, analyses: 0 },
  }
}
