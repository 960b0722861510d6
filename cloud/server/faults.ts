import type { NextFunction, Request, Response } from 'express'

/** Makes coming answers go wrong, so that tests see how the program takes it. */
export interface Fault {
  /** Which calls, by method and the beginning of the path; all when left out. */
  method?: string
  path?: string
  /** `refuse` answers with a status, `hang` never answers, `lose` does the work and drops the answer. */
  kind: 'refuse' | 'hang' | 'lose'
  status?: number
  body?: unknown
  /** How many calls it meets; one when left out. */
  times?: number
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
      ({ left, method, path }) =>
        left > 0 && (!method || method === request.method) && (!path || request.path.startsWith(path)),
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
    // `hang`: the connection stays open until the caller gives up.
  }
}
