import type * as Electron from 'electron'
import { EventEmitter } from 'node:events'
import { readFileSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import { app, isPrevented } from './app.ts'
import { browser, endBrowser, forgetPage, openPage } from './browser.ts'
import { Contents } from './contents.ts'
import { pageSide } from './page-side.ts'
import type { Message, Params } from './pipe.ts'
import { applyPermissions, requestRule } from './session.ts'

const windows = new Set<Window>()

type State = 'normal' | 'minimized' | 'maximized'

type Offered = Pick<
  Electron.BrowserWindow,
  | 'close'
  | 'destroy'
  | 'focus'
  | 'isDestroyed'
  | 'isFocused'
  | 'isMaximized'
  | 'isMinimized'
  | 'isVisible'
  | 'loadFile'
  | 'loadURL'
  | 'maximize'
  | 'minimize'
  | 'restore'
  | 'show'
  | 'unmaximize'
>

export class Window extends EventEmitter implements Offered {
  static getAllWindows() {
    return [...windows]
  }
  static getFocusedWindow() {
    return [...windows].find((window) => window.isFocused()) ?? null
  }
  static fromWebContents(contents: Contents) {
    return windows.has(contents.window) ? contents.window : null
  }

  readonly webContents = new Contents(this)
  targetId = ''
  private sessionId = ''
  private state: State = 'normal'
  private focused = false
  private visible = false
  private onLoaded: () => void = () => {}
  private readonly options: Electron.BrowserWindowConstructorOptions

  constructor(options: Electron.BrowserWindowConstructorOptions) {
    super()
    this.options = options
    windows.add(this)
    app.emit('browser-window-created', {}, this)
  }

  async command(method: string, params: Params = {}) {
    return (await browser()).send(method, params, this.sessionId)
  }

  loadFile(file: string) {
    return this.loadURL(pathToFileURL(file).href)
  }

  async loadURL(url: string) {
    if (!this.targetId) await this.open(url)
    const loaded = new Promise<void>((done) => (this.onLoaded = done))
    await this.webContents.navigate(url)
    await loaded
    this.emit('ready-to-show')
  }

  private async open(url: string) {
    const { width = 800, height = 600, webPreferences } = this.options
    const page = await openPage(
      { width, height },
      { onEvent: (message) => this.onEvent(message), onGone: () => this.gone() },
    )
    this.targetId = page.targetId
    this.sessionId = page.sessionId
    const bridgeScript = webPreferences?.preload ? readFileSync(webPreferences.preload, 'utf8') : ''
    const source = `(${String(pageSide)})(function (require, exports, module) {${bridgeScript}\n})`
    await Promise.all([
      this.command('Page.enable'),
      this.command('Runtime.enable'),
      this.command('Runtime.addBinding', { name: '__quillonCall' }),
      this.command('Page.addScriptToEvaluateOnNewDocument', { source }),
      this.command('Fetch.enable', {
        patterns: [{ resourceType: 'Document' }, ...requestRule.urls.map((urlPattern) => ({ urlPattern }))],
      }),
      applyPermissions(this.webContents, url),
    ])
    await this.resize(width, height)
  }

  private async resize(width: number, height: number) {
    const { windowId } = await this.command('Browser.getWindowForTarget')
    await this.command('Browser.setContentsSize', { windowId, width, height })
  }

  private onEvent(message: Message) {
    if (message.method === 'Page.loadEventFired') this.onLoaded()
    else this.webContents.onEvent(message)
  }

  onFocus(focused: boolean) {
    this.focused = focused
    if (focused && this.state === 'minimized') this.state = 'normal'
    this.emit(focused ? 'focus' : 'blur')
    app.emit(focused ? 'browser-window-focus' : 'browser-window-blur', {}, this)
  }

  private setState(state: State) {
    this.state = state
    const apply = async () => {
      const { windowId } = await this.command('Browser.getWindowForTarget')
      await this.command('Browser.setWindowBounds', { windowId, bounds: { windowState: state } })
    }
    apply().catch((error: unknown) => console.error(`[runtime] The window cannot be ${state}: ${String(error)}`))
  }

  show() {
    this.visible = true
    this.emit('show')
  }
  focus() {
    // One that is still being opened comes to the front by itself.
    this.command('Page.bringToFront').catch(() => {})
  }
  minimize() {
    this.setState('minimized')
  }
  maximize() {
    this.setState('maximized')
  }
  restore() {
    this.setState('normal')
  }
  unmaximize() {
    this.setState('normal')
  }
  isDestroyed() {
    return !windows.has(this)
  }
  isFocused() {
    return this.focused
  }
  isMaximized() {
    return this.state === 'maximized'
  }
  isMinimized() {
    return this.state === 'minimized'
  }
  isVisible() {
    return this.visible
  }
  close() {
    if (isPrevented(this, 'close')) return
    if (this.targetId) this.command('Page.close').catch(() => this.gone())
    else this.gone()
  }
  destroy() {
    this.gone()
  }

  private gone() {
    if (!windows.delete(this)) return
    forgetPage(this.targetId, this.sessionId)
    this.webContents.destroy()
    this.emit('closed')
    if (windows.size > 0) return
    // As in Electron: without a listener, the last window takes the program with it.
    if (!app.emit('window-all-closed')) app.quit()
  }
}

app.onQuit(() => {
  for (const window of windows) {
    windows.delete(window)
    window.webContents.destroy()
    window.emit('closed')
  }
  return true
}, endBrowser)
