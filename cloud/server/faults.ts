import type { NextFunction, Request, Response } from 'express'

/** Makes coming answers go wrong, so that tests see how the program takes it. */
export interface Fault {
  /** Which calls, by method and the beginning of the path; all when left out. */
  method?: string
  path?: string
  /**
   * `refuse` answers with a status, `hang` never answers, `lose` does the work and drops the answer, `delay` does the
   * work and answers later, `cut` breaks an event stream off. `fail` and `degrade` let the work behind the answer fail,
   * or leave something out, where a route knows how. `empty` and `reshape` answer `null`, or an object for a list and a
   * list for an object; `newer` puts words that no installed program knows into every short word of the answer. Inside
   * the answer, `blank` puts `null` into every field but ids, and `unlist` an object in the place of every list.
   */
  kind: 'refuse' | 'hang' | 'lose' | 'delay' | 'cut' | 'fail' | 'degrade' | keyof typeof SPOILED
  status?: number
  body?: unknown
  /** How long an answer is held back; a second when left out. */
  delayMs?: number
  /** How many events come through before the stream breaks off; none when left out. */
  events?: number
  /** How many calls it meets; one when left out. */
  times?: number
  /** Spares about half of all addresses, others for each number: so the parts of a screen fail one by one. */
  half?: number
}

function isInHalf(path: string, half: number) {
  let sum = half
  for (const letter of path) sum = (Math.imul(sum, 31) + letter.codePointAt(0)!) | 0
  return ((sum ^ (sum >>> 9)) & 1) === 1
}

/** Lets so many events of a stream out, then ends the connection as a network does: without a last word. */
function cutAfter(response: Response, events: number) {
  const write = response.write.bind(response) as (text: string) => boolean
  let left = events
  const cut = () => {
    response.write = () => false
    response.end = () => response
    response.socket?.end()
    return false
  }
  const writeSome = (text: string) => {
    if (left === 0) return cut()
    const isReady = write(text)
    return text.startsWith('event:') && --left === 0 ? cut() : isReady
  }
  response.write = writeSome as typeof response.write
}

/** States, kinds and types are single lower-case words; ids, names and texts are not. */
const WORD = /^[a-z]+(_[a-z]+)*$/
const newer = (value: unknown, name = '') =>
  typeof value === 'string' && WORD.test(value) && !/id$|slug|email|language/i.test(name) ? 'quite_new' : value
/** Changes what stands in every field, at any depth. */
const inside = (value: unknown, spoil: (value: unknown, name: string) => unknown, name = ''): unknown => {
  if (Array.isArray(value)) return value.map((entry) => inside(entry, spoil, name))
  if (value === null || typeof value !== 'object') return spoil(value, name)
  const entries = Object.entries(value).map(([key, inner]) => [key, inside(spoil(inner, key), spoil, key)] as const)
  return Object.fromEntries(entries)
}
export const SPOILED = {
  empty: () => null,
  reshape: (body: unknown) => (Array.isArray(body) ? {} : []),
  newer: (body: unknown) => inside(body, newer),
  blank: (body: unknown) =>
    inside(body, (value, name) => (!name || /id$/i.test(name) || typeof value === 'object' ? value : null)),
  unlist: (body: unknown) => inside(body, (value) => (Array.isArray(value) ? {} : value)),
}

/** Sends everything so much later, in the same order. */
function holdBack(response: Response, delayMs: number) {
  for (const name of ['write', 'end'] as const) {
    const send = response[name].bind(response) as (...data: unknown[]) => unknown
    Object.assign(response, { [name]: (...data: unknown[]) => setTimeout(send, delayMs, ...data) })
  }
}

export class Faults {
  private faults: (Fault & { left: number })[] = []

  add(fault: Fault) {
    this.faults.push({ ...fault, left: fault.times ?? 1 })
  }
  clear() {
    this.faults = []
  }

  private next(request: Request): Fault | undefined {
    const found = this.faults.find(
      ({ left, method, path, half }) =>
        left > 0 &&
        (!method || method === request.method) &&
        (!path || request.path.startsWith(path)) &&
        (half === undefined || isInHalf(request.path, half)),
    )
    if (found) found.left--
    return found
  }

  readonly middleware = (request: Request, response: Response, next: NextFunction) => {
    const fault = this.next(request)
    if (!fault) return next()
    if (fault.kind === 'refuse') return response.status(fault.status ?? 503).json(fault.body ?? {})
    if (fault.kind === 'lose') {
      response.writeHead = () => response.destroy() as never
      return next()
    }
    if (fault.kind === 'delay') {
      holdBack(response, fault.delayMs ?? 1000)
      return next()
    }
    if (fault.kind in SPOILED) {
      const spoil = SPOILED[fault.kind as keyof typeof SPOILED]
      const answer = response.json.bind(response)
      response.json = (body) => answer(spoil(body))
      return next()
    }
    if (fault.kind === 'cut') {
      cutAfter(response, fault.events ?? 0)
      return next()
    }
    if (fault.kind === 'fail' || fault.kind === 'degrade') {
      response.locals['outcome'] = fault.kind
      return next()
    }
    // `hang`: the connection stays open until the caller gives up.
  }
}
