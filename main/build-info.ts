import type { BuildChannel, DesktopBuildInfo } from '../shared/bridge/app.ts'

const APP_ID = 'com.quillon.desktop'

/** What a packaged build carries in its package manifest. */
export interface BuildMetadata {
  buildChannel?: unknown
  buildSourceSha?: unknown
}

export function resolveDesktopBuildChannel(isPackaged: boolean, value: unknown): BuildChannel {
  if (!isPackaged) return 'development'
  return value === 'local' ? 'local' : 'production'
}

export function resolveDesktopBuildInfo(
  host: { isPackaged: boolean; getVersion(): string },
  metadata: BuildMetadata,
): DesktopBuildInfo {
  const channel = resolveDesktopBuildChannel(host.isPackaged, metadata.buildChannel)
  const sha = typeof metadata.buildSourceSha === 'string' ? metadata.buildSourceSha.trim().slice(0, 12) : ''
  return {
    channel,
    version: host.getVersion(),
    ...(sha ? { sourceSha: sha } : {}),
    appId: channel === 'local' ? `${APP_ID}.local` : APP_ID,
  }
}

/** An unpackaged run never shares the settings, session and repositories of the installed program. */
export const resolveDesktopUserDataPath = (channel: BuildChannel, appData: string, defaultPath: string) =>
  channel === 'development' ? `${appData}/quillon-desktop-development` : defaultPath
