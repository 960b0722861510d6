/*
 * Holds one snapshot of the update state and moves it along as electron-updater reports. A check
 * leads to 'available' or 'not-available', a download to 'downloaded', and only then may install()
 * quit the program. The methods start the work, while most changes of status come from the event
 * handlers attached in configureUpdater. Changes after construction go through set(), which
 * replaces the snapshot and tells the listeners. Outside a packaged macOS build the status stays
 * 'unsupported' and the updater is not loaded.
 */
import type { AppUpdater } from 'electron-updater'
import { WEB_APP_ORIGIN } from '../../../shared/addresses.ts'
import type { DesktopUpdateSnapshot, DesktopUpdateStatus } from '../../../shared/bridge/updates.ts'

export const DESKTOP_UPDATE_FEED_URL = `${WEB_APP_ORIGIN}/downloads/desktop`
/**
 * The timer asks every two hours; checkIfStale may ask sooner, once fifteen minutes have passed.
 */
const DEFAULT_UPDATE_CHECK_INTERVAL_MS = 2 * 60 * 60_000
const DEFAULT_STALE_CHECK_MS = 15 * 60_000

/**
 * Undefined leaves the updater on its default channel, so only Intel Macs read a feed of their
 * own.
 */
export const resolveDesktopUpdateChannel = (platform: string, arch: string) =>
  platform === 'darwin' && arch === 'x64' ? 'latest-x64' : undefined

interface Options {
  app: { isPackaged: boolean; getVersion(): string }
  /** The updater loads with the first check: most builds never need it. */
  loadUpdater: () => Promise<AppUpdater>
  platform?: string
  arch?: string
  feedUrl?: string
}

/**
 * What a change of status may bring along. compose() fills in the three omitted fields itself.
 */
type Details = Partial<Omit<DesktopUpdateSnapshot, 'status' | 'currentVersion' | 'feedUrl'>>

const formatUpdateError = (error: unknown) => {
  if (error instanceof Error) return error.message
  return typeof error === 'string' && error ? error : 'Desktop update check failed.'
}
/**
 * NaN, infinities and anything but a number become undefined, which compose() then leaves out.
 */
const finite = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : undefined)

/** Offers newer versions of the program: it asks a feed by itself, and downloads and installs only when told to. */
export class DesktopUpdateService {
  private readonly options: Required<Options>
  private readonly listeners = new Set<(snapshot: DesktopUpdateSnapshot) => void>()
  /**
   * Replaced as a whole by set(), never changed in place.
   */
  private current: DesktopUpdateSnapshot
  /**
   * The promise is kept, not its result, so calls that overlap share one load and the event
   * handlers are attached once.
   */
  private updater: Promise<AppUpdater> | undefined
  /**
   * Also tells checkIfStale whether start() is in force.
   */
  private timer: NodeJS.Timeout | undefined
  private checking: Promise<DesktopUpdateSnapshot> | undefined
  private downloading: Promise<DesktopUpdateSnapshot> | undefined
  private lastCheckAt = 0
  /** The program is about to quit for the update that the user agreed to. */
  isInstalling = false

  constructor(options: Options) {
    this.options = { platform: process.platform, arch: process.arch, feedUrl: DESKTOP_UPDATE_FEED_URL, ...options }
    // Needs the options set above: isSupported() and compose() both read them.
    this.current = this.compose(this.isSupported() ? 'idle' : 'unsupported', {})
  }

  isSupported() {
    return this.options.app.isPackaged && this.options.platform === 'darwin'
  }

  /**
   * A copy, so that a caller cannot alter the state.
   */
  snapshot(): DesktopUpdateSnapshot {
    return { ...this.current }
  }

  /**
   * The listener hears of later changes only; for the present state call snapshot(). The returned
   * function ends the subscription.
   */
  onSnapshot(listener: (snapshot: DesktopUpdateSnapshot) => void) {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  start() {
    if (!this.isSupported() || this.timer) return
    this.timer = setInterval(() => void this.check(), DEFAULT_UPDATE_CHECK_INTERVAL_MS)
    // The interval first fires after two hours, so the first check is made here. A failed one ends
    // as the status 'error'.
    void this.check()
  }

  /** For whoever comes back to the window after a while. */
  async checkIfStale(maximumAgeMs = DEFAULT_STALE_CHECK_MS): Promise<DesktopUpdateSnapshot> {
    // Counted from the start of the last check: after 10 minutes the known snapshot is returned,
    // after 20 the feed is asked.
    const isDue = this.timer !== undefined && Date.now() - this.lastCheckAt >= maximumAgeMs
    return isDue ? this.check() : this.snapshot()
  }

  async check(): Promise<DesktopUpdateSnapshot> {
    // A download that has begun waits for the user; another check would forget it.
    if (!this.isSupported() || ['downloading', 'downloaded'].includes(this.current.status)) return this.snapshot()
    // Calls that come during a check join it. Clearing the field at the end lets the next call ask
    // anew.
    this.checking ??= this.askFeed().finally(() => (this.checking = undefined))
    return this.checking
  }

  private async askFeed() {
    this.lastCheckAt = Date.now()
    this.set('checking', this.offered())
    try {
      const updater = await this.configured()
      // As a rule the events have set the status by now. An empty answer without an event would
      // leave it at 'checking' for good.
      if (!(await updater.checkForUpdates()) && this.snapshot().status === 'checking') this.set('not-available', {})
    } catch (error) {
      // Without offered(), so a failed check forgets the version known before, while a failed
      // download keeps it.
      this.set('error', { error: formatUpdateError(error) })
    }
    return this.snapshot()
  }

  async download(): Promise<DesktopUpdateSnapshot> {
    if (!this.isSupported() || this.current.status === 'downloaded') return this.snapshot()
    // 'error' is let through so that a failed download can be tried again. A running download is
    // joined, although its status is neither of the two.
    if (!this.downloading && !['available', 'error'].includes(this.current.status))
      throw new Error('No desktop update is ready to download.')
    this.downloading ??= this.fetchUpdate().finally(() => (this.downloading = undefined))
    return this.downloading
  }

  private async fetchUpdate() {
    this.set('downloading', { ...this.offered(), percent: 0 })
    try {
      // Success sets nothing here: the 'update-downloaded' event has the say.
      await (await this.configured()).downloadUpdate()
    } catch (error) {
      this.set('error', { ...this.offered(), error: formatUpdateError(error) })
    }
    return this.snapshot()
  }

  async install() {
    if (this.current.status !== 'downloaded') throw new Error('Desktop update is not ready to install.')
    const updater = await this.configured()
    // Set before the call, so that whoever handles the quit already finds it true.
    this.isInstalling = true
    // Asks for an installation that is not silent and for the program to start again afterwards.
    updater.quitAndInstall(false, true)
  }

  /**
   * Ends the timer and the notices. Work under way goes on and still changes the snapshot; start()
   * may be called again.
   */
  dispose() {
    clearInterval(this.timer)
    this.timer = undefined
    this.listeners.clear()
  }

  /**
   * The only way to the updater in this class, so nobody gets it before it is configured.
   */
  private configured(): Promise<AppUpdater> {
    this.updater ??= this.options.loadUpdater().then((updater) => this.configureUpdater(updater))
    return this.updater
  }

  private configureUpdater(updater: AppUpdater) {
    const { platform, arch, feedUrl } = this.options
    // Otherwise a check would start the download by itself, and the next setting would install a
    // finished one at any quit.
    updater.autoDownload = false
    updater.autoInstallOnAppQuit = false
    updater.disableWebInstaller = true
    const channel = resolveDesktopUpdateChannel(platform, arch)
    // Has to come before allowDowngrade is set, because this setter switches it on.
    if (channel) updater.channel = channel
    // Naming a channel would otherwise let the feed lead back to an older version.
    updater.allowDowngrade = false
    updater.setFeedURL({ provider: 'generic', url: feedUrl })
    updater.on('checking-for-update', () => this.set('checking', this.offered()))
    updater.on('update-not-available', () => this.set('not-available', {}))
    updater.on('update-available', ({ version }) => this.set('available', { availableVersion: version.trim() }))
    updater.on('download-progress', ({ percent, transferred, total }) => {
      // Limited to 0 to 100 and rounded to one decimal: 33.333 becomes 33.3, and 100.4 becomes
      // 100.
      const share = finite(percent)
      this.set('downloading', {
        ...this.offered(),
        percent: share === undefined ? share : Math.round(Math.min(100, Math.max(0, share)) * 10) / 10,
        transferredBytes: finite(transferred),
        totalBytes: finite(total),
      })
    })
    updater.on('update-downloaded', ({ version }) =>
      this.set('downloaded', version ? { availableVersion: version } : this.offered()),
    )
    updater.on('error', (error) => {
      // The attempt to install may be what failed, and then the program is no longer about to
      // quit.
      this.isInstalling = false
      this.set('error', { ...this.offered(), error: formatUpdateError(error) })
    })
    return updater
  }

  /**
   * Read from the snapshot that is about to be replaced; what set() is not given again is
   * forgotten.
   */
  private offered(): Details {
    const { availableVersion } = this.current
    return availableVersion ? { availableVersion } : {}
  }

  private compose(status: DesktopUpdateStatus, details: Details): DesktopUpdateSnapshot {
    // Drops undefined and empty text but keeps 0, which a download needs for its first percent.
    const given = Object.entries(details).filter(([, value]) => value !== undefined && value !== '')
    const { app, feedUrl } = this.options
    return { status, currentVersion: app.getVersion(), feedUrl, ...Object.fromEntries(given) }
  }

  private set(status: DesktopUpdateStatus, details: Details) {
    // Replaced first, so a listener that calls snapshot() sees the new state too.
    this.current = this.compose(status, details)
    for (const listener of this.listeners) listener(this.snapshot())
  }
}
