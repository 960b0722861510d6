import './environment.ts'
import { app, BrowserWindow, dialog, Menu } from 'electron'
import { readFileSync } from 'node:fs'
import path from 'node:path'
import { openDoor } from './bridge.ts'
import { resolveDesktopBuildInfo, resolveDesktopUserDataPath, type BuildMetadata } from './build-info.ts'
import { compose, type Services } from './compose.ts'
import { registerDevelopmentMainReload } from './development.ts'
import { instanceLock } from './instance.ts'
import { endAll, guardQuit } from './quit.ts'
import { describeSession } from './services/cloud/records.ts'
import { createWindow, devUrl, focusMainWindow, iconPath, isTrustedPage, registerSessionSecurity } from './window.ts'

function readBuildMetadata(): BuildMetadata {
  try {
    return JSON.parse(readFileSync(path.join(app.getAppPath(), 'package.json'), 'utf8')) as BuildMetadata
  } catch (error) {
    console.warn(`[desktop] Unable to read build metadata: ${(error as Error).message}`)
    return {}
  }
}

const FIRST_SCREEN_MS = 1000

const buildInfo = resolveDesktopBuildInfo(app, readBuildMetadata())
app.setPath('userData', resolveDesktopUserDataPath(buildInfo.channel, app.getPath('appData'), app.getPath('userData')))
if (process.env['QUILLON_DISABLE_HARDWARE_ACCELERATION'] === '1') app.disableHardwareAcceleration()

// It belongs to the data folder, so that folder is chosen first.
const lock = instanceLock(app.getPath('userData'), () => app.requestSingleInstanceLock())

const warn = (what: string) => (error: Error) => console.warn(`[desktop] ${what} failed: ${error.message}`)

/** After the last one was closed. */
function openWindowAgain() {
  if (BrowserWindow.getAllWindows().length === 0) createWindow(buildInfo).catch(warn('Opening the window'))
}

function registerQuit({ quitQuestion, quitSteps, release, execution }: Services) {
  let isEnded = false
  const { onQuit, onClose } = guardQuit({
    question: { ...quitQuestion, isNeeded: () => !isEnded && quitQuestion.isNeeded() },
    steps: [{ name: 'The mark for the next start', end: lock.markEnd }, ...quitSteps],
    stay: openWindowAgain,
    release,
    quit: () => app.quit(),
  })
  app.on('before-quit', onQuit)
  // On macOS the program outlives its window.
  if (process.platform !== 'darwin') app.on('browser-window-created', (_event, window) => window.on('close', onClose))
  const end = () => {
    isEnded = true
    app.quit()
  }
  // Whoever ends the program from outside waits for no answer. The host's own listener would ask, so this one is first.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.prependListener(signal, end)
  // A start script that was killed leaves nothing behind either.
  process.prependListener('disconnect', end)
  if (!devUrl) return
  registerDevelopmentMainReload({
    app,
    folders: [import.meta.dirname, path.join(import.meta.dirname, '..', 'bridge')],
    isBusy: () => execution.hasRunningMissions(),
    cleanUp: () => endAll(quitSteps, 'development reload').then(release),
  })
}

/** Whoever comes back to the window hears of a version that came out meanwhile. */
function registerUpdateChecks({ updates }: Services) {
  const check = () => void updates.checkIfStale().catch(warn('update re-check'))
  app.on('browser-window-focus', check)
  app.on('activate', check)
  updates.start()
}

/** What this computer offers to its workspace. */
function startLocalWork({ execution, runners }: Services) {
  const serve = async () => (await execution.getSettings()).enabled && execution.start()
  serve().catch(warn('Local execution auto-start'))
  connectRunners(runners).catch(warn('Local runner auto-connect'))
}

async function connectRunners(runners: Services['runners']) {
  const { attempts } = await runners.ensureLocalRunnerConnections()
  for (const { provider, action, message } of attempts) {
    const name = `[desktop] Local runner auto-connect ${provider}`
    if (action === 'failed') console.warn(`${name} failed: ${message || 'unknown error'}`)
    else if (action === 'login_started' || action === 'reused_session')
      console.log(`${name}: ${action}${message ? ` (${message})` : ''}`)
  }
}

async function start() {
  await app.whenReady()
  if (process.platform === 'win32') app.setAppUserModelId(buildInfo.appId)
  const dockIcon = app.isPackaged ? undefined : iconPath('icon.png')
  if (dockIcon) app.dock?.setIcon(dockIcon)
  Menu.setApplicationMenu(null)
  registerSessionSecurity()
  const services = compose(buildInfo)
  openDoor(isTrustedPage, services.handlers)
  registerQuit(services)
  // Nothing works without the settings, and a file that cannot be read is the user's to mend.
  await services.settings.load().catch((error: Error) => {
    const advice = app.getLocale().startsWith('fr')
      ? 'Corrige ce fichier ou déplace-le, puis relance Quillon.'
      : 'Mend this file or move it away, then start Quillon again.'
    throw new Error(`${error.message}\n\n${advice}`, { cause: error })
  })
  services.cloud.lookAhead().catch(warn('The first look at the account'))
  if (process.env['QUILLON_DESKTOP_DEBUG'] === '1')
    console.log('[desktop] session', describeSession(await services.sessions.load()))
  await createWindow(buildInfo)
  console.log(`[desktop] The window is up, ${Math.round(performance.now())} ms after the start.`)
  registerUpdateChecks(services)
  app.on('activate', openWindowAgain)
  // Each runner is asked for its state with processes of its own: the first screen gets the processor before them.
  const localWork = setTimeout(() => startLocalWork(services), FIRST_SCREEN_MS)
  app.once('before-quit', () => clearTimeout(localWork))
}

if (lock.take()) {
  app.on('second-instance', focusMainWindow)
  app.on('window-all-closed', () => {
    if (process.platform !== 'darwin') app.quit()
  })
  start().catch((error: Error) => {
    console.error('[desktop] The program could not start.', error)
    dialog.showErrorBox('Quillon', error.message)
    app.exit(1)
  })
} else {
  console.log('[desktop] Quillon is running already: its window comes to the front.')
  app.exit(0)
}
