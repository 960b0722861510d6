/**
 * Runs in the page before its own scripts. It gives the bridge script its `electron` module and takes the binding
 * to the main process out of the page's reach. The function is sent to the page as text, so it uses nothing from
 * outside itself.
 */
export function pageSide(bridgeScript: (require: (name: string) => unknown, exports: object, module: object) => void) {
  type Listener = (event: object, ...values: unknown[]) => void
  const scope = globalThis as unknown as Record<string, unknown>
  const call = scope['__quillonCall'] as (text: string) => void
  // Taken away before the check for the top window, so that subframes lose the binding as well;
  // from here on only `call` holds it.
  delete scope['__quillonCall']
  if (window.top !== window) return

  /** The browser's own way, which the language's types do not know yet. */
  interface Base64 {
    toBase64(): string
  }
  const Base64 = Uint8Array as unknown as { fromBase64(text: string): Uint8Array }

  const encode = (value: unknown): unknown => {
    if (value === undefined) return { $: 'undefined' }
    if (value instanceof Uint8Array) return { $: 'bytes', base64: (value as unknown as Base64).toBase64() }
    if (Array.isArray(value)) return value.map(encode)
    if (value === null || typeof value !== 'object') return value
    const record: Record<string, unknown> = {}
    for (const [name, field] of Object.entries(value)) {
      // Electron's cloning refuses functions too; `encode` in clone.ts leaves such fields out
      // instead.
      if (typeof field === 'function') throw new Error('An object could not be cloned.')
      if (field !== undefined) record[name] = encode(field)
    }
    return record
  }
  const decode = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(decode)
    if (value === null || typeof value !== 'object') return value
    const record = value as Record<string, unknown>
    if (record['$'] === 'undefined') return undefined
    if (record['$'] === 'bytes') return Base64.fromBase64(String(record['base64']))
    return Object.fromEntries(Object.entries(record).map(([name, field]) => [name, decode(field)]))
  }
  const freeze = (value: unknown): unknown => {
    // Goes down through nested objects but not into functions, which are returned as they are.
    if (value !== null && typeof value === 'object') Object.values(Object.freeze(value)).forEach(freeze)
    return value
  }
  // Properties defined this way are neither writable nor configurable, so page scripts cannot
  // replace or delete them.
  const hide = (name: string, value: unknown) => Object.defineProperty(scope, name, { value, enumerable: false })

  const waiting = new Map<number, { done: (value: unknown) => void; fail: (error: Error) => void }>()
  const listeners = new Map<string, Set<Listener>>()
  let lastId = 0

  hide('__quillonReply', (id: number, good: boolean, value: unknown) => {
    // An unknown or already answered id finds nothing here and is ignored.
    const request = waiting.get(id)
    waiting.delete(id)
    if (good) request?.done(decode(value))
    else request?.fail(new Error(String(value)))
  })
  hide('__quillonPush', (channel: string, values: unknown[]) => {
    // Decoded anew for each listener, so none sees what another has changed in the values.
    for (const listener of listeners.get(channel) ?? []) listener({}, ...values.map(decode))
  })

  const ipcRenderer = {
    invoke: (channel: string, ...values: unknown[]) =>
      new Promise((done, fail) => {
        // A value that cannot be encoded throws here, which rejects the promise before anything is
        // waiting or sent.
        const text = JSON.stringify({ id: ++lastId, channel, values: values.map(encode) })
        // Entered before the call, so that the reply finds its request.
        waiting.set(lastId, { done, fail })
        call(text)
      }),
    on: (channel: string, listener: Listener) => {
      // A set keeps a listener once, however often it is added; removing it takes the same
      // function.
      listeners.set(channel, (listeners.get(channel) ?? new Set()).add(listener))
    },
    removeListener: (channel: string, listener: Listener) => {
      listeners.get(channel)?.delete(listener)
    },
  }
  const contextBridge = {
    exposeInMainWorld: (name: string, api: unknown) => {
      // The bridge script shares the page's world, so the API is handed over itself and not as a
      // copy; freezing keeps the page from changing it.
      Object.defineProperty(scope, name, { value: freeze(api), enumerable: true })
    },
  }
  const require = (name: string) => {
    if (name !== 'electron') throw new Error(`module not found: ${name}`)
    return { contextBridge, ipcRenderer }
  }
  // Requests start at 1, so 0 belongs to none of them; `answer` in contents.ts returns before it
  // would reply.
  const tellFocus = (focused: boolean) => call(JSON.stringify({ id: 0, channel: 'runtime:focus', values: [focused] }))
  window.addEventListener('focus', () => tellFocus(true))
  window.addEventListener('blur', () => tellFocus(false))

  const module = { exports: {} }
  bridgeScript(require, module.exports, module)
}
