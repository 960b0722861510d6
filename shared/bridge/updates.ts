import type { Listen } from './contract.ts'

export type DesktopUpdateStatus =
  | 'idle'
  | 'unsupported'
  | 'checking'
  | 'not-available'
  | 'available'
  | 'downloading'
  | 'downloaded'
  | 'error'

export interface DesktopUpdateSnapshot {
  status: DesktopUpdateStatus
  currentVersion: string
  feedUrl: string
  availableVersion?: string
  /** From 0 to 100, with one decimal. */
  percent?: number
  transferredBytes?: number
  totalBytes?: number
  error?: string
}

export interface UpdatesBridge {
  snapshot(): Promise<DesktopUpdateSnapshot>
  check(): Promise<DesktopUpdateSnapshot>
  download(): Promise<DesktopUpdateSnapshot>
  /** Quits and starts the new version. */
  install(): Promise<void>
  onSnapshot: Listen<DesktopUpdateSnapshot>
}
