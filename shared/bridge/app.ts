export type BuildChannel = 'production' | 'local' | 'development'

export interface DesktopBuildInfo {
  channel: BuildChannel
  version: string
  sourceSha?: string
  appId: string
}

export interface AppBridge {
  buildInfo(): Promise<DesktopBuildInfo>
}
