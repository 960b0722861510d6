import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { app } from './app.ts'
import { launch, type Browser, type Message } from './pipe.ts'

export const hasDisplay = Boolean(process.env['DISPLAY'] || process.env['WAYLAND_DISPLAY'])

interface Target {
  onEvent(message: Message): void
  onGone(): void
}

/** What a window needs to hear, by its session with the browser and by its target. */
const bySession = new Map<string, Target>()
const byTarget = new Map<string, Target>()
let running: Browser | undefined

function profileFolder() {
  const folder = path.join(app.getPath('userData'), 'Chromium')
  const preferences = path.join(folder, 'Default', 'Preferences')
  if (!existsSync(preferences)) {
    mkdirSync(path.dirname(preferences), { recursive: true })
    // Otherwise the browser offers to translate a page in another language than its own.
    writeFileSync(preferences, JSON.stringify({ translate: { enabled: false } }))
  }
  return folder
}

function browserArguments() {
  const isRoot = process.getuid?.() === 0
  return [
    '--remote-debugging-pipe',
    `--user-data-dir=${profileFolder()}`,
    '--no-first-run',
    '--no-default-browser-check',
    // The packaged page is module scripts in files, which the browser refuses to load from files by default.
    '--allow-file-access-from-files',
    // The page would take itself for an automated one and leave things out.
    '--disable-blink-features=AutomationControlled',
    '--disable-features=Translate,OptimizationHints,MediaRouter',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    '--disable-quic',
    '--password-store=basic',
    `--lang=${app.getLocale()}`,
    `--accept-lang=${app.getLocale()}`,
    ...(app.hardwareAcceleration ? [] : ['--disable-gpu']),
    ...(isRoot ? ['--no-sandbox', '--test-type'] : []),
    ...(hasDisplay
      ? ['--app=data:text/html,<title>Quillon</title>']
      : ['--headless=new', '--no-startup-window', '--screen-info={1920x1080}']),
    ...process.argv.slice(2).filter((argument) => argument.startsWith('--')),
  ]
}

function onEvent(message: Message) {
  const { method, params = {}, sessionId } = message
  if (sessionId) bySession.get(sessionId)?.onEvent(message)
  else if (method === 'Target.targetDestroyed') byTarget.get(String(params['targetId']))?.onGone()
  else if (method === 'Target.targetCreated') closeForeign(params['targetInfo'] as { type: string; targetId: string })
}

/** A page may not open windows of its own: its wish is answered by the window's open handler instead. */
let expected = 0
function closeForeign({ type, targetId }: { type: string; targetId: string }) {
  if (type !== 'page' || expected > 0 || byTarget.has(targetId)) return
  running?.send('Target.closeTarget', { targetId }).catch(() => {})
}

export async function browser(): Promise<Browser> {
  if (running) return running
  const command = process.env['QUILLON_BROWSER'] || 'chromium'
  const started = launch(command, browserArguments(), {
    onEvent,
    onExit(reason) {
      running = undefined
      if (byTarget.size === 0) return
      console.error(`[runtime] ${reason}`)
      for (const target of Array.from(byTarget.values())) target.onGone()
    },
  })
  running = started
  await started.send('Target.setDiscoverTargets', { discover: true })
  return started
}

/** A page of our own, which only this call may bring about. */
export async function openPage(size: { width: number; height: number }, target: Target) {
  expected++
  try {
    const { send } = await browser()
    const isFirst = byTarget.size === 0
    const id =
      hasDisplay && isFirst
        ? await firstPage(send)
        : String((await send('Target.createTarget', { url: 'about:blank', newWindow: true, ...size }))['targetId'])
    byTarget.set(id, target)
    const { sessionId } = await send('Target.attachToTarget', { targetId: id, flatten: true })
    bySession.set(String(sessionId), target)
    return { targetId: id, sessionId: String(sessionId) }
  } finally {
    expected--
  }
}

/** With a display the browser starts with the application window, the only kind without tabs and address bar. */
async function firstPage(send: Browser['send']): Promise<string> {
  for (;;) {
    const { targetInfos } = await send('Target.getTargets')
    const page = (targetInfos as { type: string; targetId: string }[]).find(({ type }) => type === 'page')
    if (page) return page.targetId
    await new Promise((done) => setTimeout(done, 10))
  }
}

export function forgetPage(targetId: string, sessionId: string) {
  byTarget.delete(targetId)
  bySession.delete(sessionId)
}

const GONE_WITHIN_MS = 1000
const STORES_WITHIN_MS = 2000
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

/** Each page hears that it goes, as in Electron: it writes down what somebody was still typing. */
async function closePages({ send }: Browser) {
  const gone = [...byTarget.keys()].map(
    (id) =>
      new Promise<void>((done) => {
        const onGone = () => {
          byTarget.delete(id)
          done()
        }
        byTarget.set(id, { onEvent() {}, onGone })
      }),
  )
  for (const sessionId of bySession.keys()) send('Page.close', {}, sessionId).catch(() => {})
  await Promise.race([Promise.all(gone), pause(GONE_WITHIN_MS)])
}

/** Lets the browser write down what pages have kept in their last seconds. `isNow` waits for nothing. */
export async function endBrowser(isNow: boolean) {
  const ending = running
  if (!ending) return
  if (!isNow) {
    const ended = new Promise((done) => ending.child.once('exit', done))
    await closePages(ending)
    // Nobody is told of pages that end with it.
    byTarget.clear()
    ending.send('Browser.close').catch(() => {})
    await Promise.race([ended, pause(STORES_WITHIN_MS)])
  }
  ending.child.kill('SIGKILL')
}
