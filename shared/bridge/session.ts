import type { DesktopLanguage } from '../languages.ts'
import type { CloudUser, DesktopProject, DesktopWorkspace } from '../records.ts'

/** What a refused sign-in rejects with, so that the page can say it in the reader's language. */
export const WRONG_CREDENTIALS = 'E-mail or password is wrong.'

export interface DesktopConnection {
  phase: 'signed_out' | 'requires_2fa' | 'connecting' | 'connected' | 'offline' | 'error'
  apiUrl: string
  realtime: 'stopped' | 'connected' | 'polling' | 'disconnected'
  lastConnectedAt?: string
  lastError?: string
}

export interface DesktopSession {
  appName: string
  apiUrl: string
  language: DesktopLanguage
  user: CloudUser | null
  selectedWorkspace: DesktopWorkspace | null
  connection: DesktopConnection
  pendingTwoFactor?: { email: string }
}

export interface LoginInput {
  apiUrl?: string
  email: string
  password: string
}

export interface BrowserLoginInput {
  apiUrl?: string
  entry?: 'login' | 'register'
}

export interface SessionBridge {
  get(): Promise<DesktopSession>
  login(input: LoginInput): Promise<DesktopSession>
  browserLogin(input?: BrowserLoginInput): Promise<DesktopSession>
  setLanguage(input: { language: DesktopLanguage }): Promise<DesktopSession>
  complete2fa(input: { code: string }): Promise<DesktopSession>
  logout(): Promise<DesktopSession>
}

export interface WorkspacesBridge {
  list(): Promise<DesktopWorkspace[]>
  select(workspaceId: string): Promise<DesktopSession>
}

export interface ProjectsBridge {
  list(filter?: { workspaceId?: string }): Promise<DesktopProject[]>
}
