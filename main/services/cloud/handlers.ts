import type { BrowserLoginInput, LoginInput } from '../../../shared/bridge/session.ts'
import { assertDesktopLanguage } from '../../../shared/languages.ts'
import type { Handlers } from '../../handlers.ts'
import { assertRecord, assertString, assertStringField, optionalStringField } from '../input.ts'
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

export const cloudHandlers = (cloud: CloudConnectionService): Handlers => ({
  'session.get': () => cloud.getSession({ refresh: true }),
  'session.login': ([input]) => cloud.login(assertLoginInput(input)),
  'session.browserLogin': ([input]) => cloud.loginWithBrowser(assertBrowserLoginInput(input)),
  'session.setLanguage': ([input]) => cloud.setLanguage(assertDesktopLanguage(assertRecord(input)['language'])),
  'session.complete2fa': ([input]) => cloud.completeTwoFactor({ code: assertStringField(assertRecord(input), 'code') }),
  'session.logout': () => cloud.logout(),
  'workspaces.list': () => cloud.listWorkspaces(),
  'workspaces.select': ([id]) => cloud.selectWorkspace(assertString(id, 'workspaceId')),
  'projects.list': ([input]) => cloud.listProjects(assertProjectsListInput(input)),
})
