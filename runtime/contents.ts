/*
 * Turns the browser's messages about one page into Electron's events, and carries calls between
 * the page's bridge script and the handlers in ipc.ts. `onEvent` is the entrance: it notes script
 * contexts and addresses, has paused requests judged and passes calls from the page to `answer`.
 * Replies and pushes go back as script text that the page evaluates, a reply in the context that
 * asked and a push in `bridgeContext`. Commands leave through the window that owns the page.
 */
import { EventEmitter } from 'node:events'
import { decode, encode } from './clone.ts'
import { ipcHandlers } from './ipc.ts'
import type { Message, Params } from './pipe.ts'
import { isRefused } from './session.ts'
import type { Window } from './window.ts'

export interface Frame {
  id: string
  url: string
}

type OpenHandler = (details: { url: string }) => unknown

/** The page of a window: its addresses, its requests and what is pushed to it. */
export class Contents extends EventEmitter {
  mainFrame: Frame = { id: '', url: '' }
  readonly window: Window
  private openHandler?: OpenHandler
  private destroyed = false
  /** The program's own navigations ask nobody. */
  private isOwnNavigation = false
  /** The frame of each script context, and the context in which the bridge script ran. */
  private readonly frames = new Map<number, string>()
  /**
   * Zero until the page's own context has been reported; `evaluate` sends nothing before that, so
   * earlier pushes are lost.
   */
  private bridgeContext = 0

  constructor(window: Window) {
    super()
    this.window = window
  }

  getURL() {
    return this.mainFrame.url
  }
  isDestroyed() {
    return this.destroyed
  }
  setWindowOpenHandler(handler: OpenHandler) {
    this.openHandler = handler
  }
  navigate(url: string) {
    // Holds until the next document request of the main frame, where `onRequest` uses it up.
    this.isOwnNavigation = true
    return this.window.command('Page.navigate', { url })
  }
  reload(ignoreCache = false) {
    this.isOwnNavigation = true
    void this.window.command('Page.reload', { ignoreCache })
  }
  reloadIgnoringCache() {
    this.reload(true)
  }
  openDevTools() {
    console.log('[runtime] Start with --remote-debugging-port=PORT and open that address in a browser.')
  }
  toggleDevTools() {
    this.openDevTools()
  }
  async executeJavaScript(expression: string): Promise<unknown> {
    const { result } = await this.window.command('Runtime.evaluate', { expression, returnByValue: true })
    return (result as { value?: unknown }).value
  }
  send(channel: string, ...values: unknown[]) {
    // Both parts become literals in the script: `send('a', undefined)` evaluates
    // `__quillonPush("a", [{"$":"undefined"}])`.
    const call = `__quillonPush(${JSON.stringify(channel)}, ${JSON.stringify(values.map(encode))})`
    this.evaluate(call, this.bridgeContext)
  }

  destroy() {
    if (this.destroyed) return
    this.destroyed = true
    this.emit('destroyed')
  }

  onEvent({ method, params = {} }: Message) {
    switch (method) {
      case 'Runtime.executionContextCreated':
        return this.onContext(params['context'] as Context)
      case 'Runtime.bindingCalled':
        return void this.answer(String(params['payload']), Number(params['executionContextId']))
      case 'Page.frameNavigated':
        return this.onNavigated(params['frame'] as Frame & { parentId?: string })
      case 'Page.navigatedWithinDocument':
        // Changes the address in place and emits nothing. `onNavigated` puts a new object here
        // instead, so an event still in a handler keeps the frame of the page that sent it.
        if (params['frameId'] === this.mainFrame.id) this.mainFrame.url = String(params['url'])
        return
      case 'Page.windowOpen':
        // The handler only hears the address; its return value opens no window.
        this.openHandler?.({ url: String(params['url']) })
        return
      case 'Fetch.requestPaused':
        return void this.onRequest(params)
      case 'Runtime.consoleAPICalled':
        return this.onConsole(params)
      case 'Inspector.targetCrashed':
        this.emit('render-process-gone', {}, { reason: 'crashed', exitCode: 1 })
        return
      case undefined:
      default:
    }
  }

  private evaluate(expression: string, contextId: number) {
    // A page that has just gone away needs no answer.
    if (contextId) this.window.command('Runtime.evaluate', { expression, contextId }).catch(() => {})
  }

  private onContext({ id, auxData }: Context) {
    this.frames.set(id, auxData.frameId)
    // Subframes and isolated worlds have contexts too. The main frame's id equals the target's,
    // which picks out the one that pushes must reach.
    if (auxData.isDefault && auxData.frameId === this.window.targetId) this.bridgeContext = id
  }

  private onNavigated({ id, url, parentId }: Frame & { parentId?: string }) {
    if (parentId) return
    this.mainFrame = { id, url }
    this.emit('did-navigate', {}, url)
  }

  /** Documents, and what the program wants to judge, wait here until it has had its say. */
  private async onRequest(params: Params) {
    const { url } = params['request'] as { url: string }
    const refused = await isRefused(url)
    let prevented = false
    // Subframes load documents too, and those neither emit `will-navigate` nor use up the flag.
    if (params['resourceType'] === 'Document' && params['frameId'] === this.window.targetId) {
      if (!this.isOwnNavigation) this.emit('will-navigate', { url, preventDefault: () => (prevented = true) }, url)
      this.isOwnNavigation = false
    }
    const requestId = params['requestId']
    // The browser holds the request until one of the two commands below answers it. Refusal wins
    // over prevention.
    const errorReason = refused ? 'BlockedByClient' : prevented ? 'Aborted' : undefined
    const answer = errorReason
      ? this.window.command('Fetch.failRequest', { requestId, errorReason })
      : this.window.command('Fetch.continueRequest', { requestId })
    answer.catch(() => {})
  }

  private onConsole(params: Params) {
    const values = params['args'] as { value?: unknown; description?: string }[]
    const top = (params['stackTrace'] as { callFrames: { url: string; lineNumber: number }[] } | undefined)
      ?.callFrames[0]
    // Strings carry no description and appear in quotes, while numbers carry one:
    // `console.log('a', 1)` gives `"a" 1`. Types other than warning and error count as info.
    this.emit('console-message', {
      level: params['type'] === 'warning' ? 'warning' : params['type'] === 'error' ? 'error' : 'info',
      message: values.map(({ value, description }) => description ?? JSON.stringify(value)).join(' '),
      sourceId: top?.url ?? '',
      lineNumber: top?.lineNumber ?? 0,
    })
  }

  private async answer(payload: string, contextId: number) {
    const { id, channel, values } = JSON.parse(payload) as { id: number; channel: string; values: unknown[] }
    // Focus is a one-way notice from page-side.ts and gets no reply.
    if (channel === 'runtime:focus') return this.window.onFocus(Boolean(values[0]))
    const frame = this.frames.get(contextId)
    const event = {
      sender: this,
      senderFrame: frame === this.mainFrame.id ? this.mainFrame : { id: frame, url: '' },
    }
    let reply: unknown[]
    // A missing handler, a throw and a rejected promise all end as a failed reply, so the page's
    // promise does not hang.
    try {
      const handler = ipcHandlers.get(channel)
      if (!handler) throw new Error(`No handler registered for '${channel}'`)
      reply = [id, true, encode(await handler(event, ...values.map(decode)))]
    } catch (error) {
      // Electron's own wording, so that the bridge script is tried against it.
      reply = [id, false, `Error invoking remote method '${channel}': ${String(error)}`]
    }
    // Request ids are counted anew in each page, so the reply must go to the context that asked,
    // not to the current `bridgeContext`.
    this.evaluate(`__quillonReply(...${JSON.stringify(reply)})`, contextId)
  }
}

interface Context {
  id: number
  auxData: { frameId: string; isDefault: boolean }
}
