import type { BrowserLoginInput, LoginInput } from '../../../shared/bridge/session.ts'
import { assertDesktopLanguage } from '../../../shared/languages.ts'
import type { Handlers } from '../../handlers.ts'
import { assertRecord, assertString, assertStringField, optionalStringField } from '../input.ts'
import type { MissionSyncService } from '../missions/mission-sync.ts'
import type { CloudConnectionService } from './connection-service.ts'

const optionalApiUrl = (record: Record<string, unknown>) => {
  const apiUrl = optionalStringField(record, 'apiUrl')
  return apiUrl ? { apiUrl } : {}
}

export function assertLoginInput(input: unknown): LoginInput {
  const record = assertRecord(input)
  const email = assertStringField(record, 'email')
  assertStringField(record, 'password')
  // Blanks around a password belong to it.
  return { ...optionalApiUrl(record), email, password: record['password'] as string }
}

export function assertBrowserLoginInput(input: unknown): BrowserLoginInput {
  if (input === undefined || input === null) return {}
  const record = assertRecord(input)
  const { entry } = record
  if (entry === undefined) return optionalApiUrl(record)
  if (entry !== 'login' && entry !== 'register') throw new Error('entry must be "login" or "register"')
  return { ...optionalApiUrl(record), entry }
}

export function assertProjectsListInput(input: unknown): string | undefined {
  if (input === undefined || input === null) return undefined
  const record = assertRecord(input)
  return record['workspaceId'] === undefined ? undefined : assertStringField(record, 'workspaceId')
}

interface Services {
  cloud: CloudConnectionService
  missions: MissionSyncService
  execution: { onWorkspaceChanged(): unknown }
}

export function cloudHandlers({ cloud, missions, execution }: Services) {
  /** What the account runs on this computer ends with its session, and the session ends in any case. */
  async function logout() {
    const [work] = await Promise.allSettled([cloud.account.end(), cloud.account.finishChanges()])
    const session = await cloud.logout()
    if (work.status === 'rejected') throw work.reason
    return session
  }

  return {
    'session.get': () => cloud.getSession({ refresh: true }),
    'session.login': ([input]) => cloud.login(assertLoginInput(input)),
    'session.browserLogin': ([input]) => cloud.loginWithBrowser(assertBrowserLoginInput(input)),
    'session.setLanguage': ([input]) => cloud.setLanguage(assertDesktopLanguage(assertRecord(input)['language'])),
    'session.complete2fa': ([input]) =>
      cloud.completeTwoFactor({ code: assertStringField(assertRecord(input), 'code') }),
    'session.logout': logout,
    'workspaces.list': () => cloud.listWorkspaces(),
    async 'workspaces.select'([id]) {
      const workspaceId = assertString(id, 'workspaceId')
      missions.stop()
      const session = await cloud.selectWorkspace(workspaceId)
      await execution.onWorkspaceChanged()
      return session
    },
    'projects.list': ([input]) => cloud.listProjects(assertProjectsListInput(input)),
  } satisfies Handlers
}
