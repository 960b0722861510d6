import type { Response } from 'express'
import { answered } from './api.ts'

/** HTTP clients and proxies give a silent connection up after a few minutes. */
const SIGN_OF_LIFE_MS = 60_000

export interface LoggedEvent {
  event: string
  data: unknown
}

/** What a running piece of work has to say. It is kept, so whoever reads late or comes back misses nothing. */
export class EventLog {
  readonly events: LoggedEvent[] = []
  private ended = false
  private readonly readers = new Set<() => void>()

  add(event: string, data: unknown = {}) {
    this.events.push({ event, data })
    for (const read of this.readers) read()
  }
  end() {
    this.ended = true
    for (const read of this.readers) read()
  }

  /** Answers as an event stream: first the kept events from an index on, then the coming ones, as this reader may see them. */
  serve(response: Response, from = 0, toReader = (data: unknown) => data) {
    let next = from
    const read = () => {
      for (; next < this.events.length; next++) {
        const { event, data } = this.events[next]!
        response.write(`event: ${event}\ndata: ${JSON.stringify(toReader(data))}\n\n`)
      }
      if (this.ended) response.end()
    }
    response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' })
    response.flushHeaders()
    this.readers.add(read)
    const sign = setInterval(() => response.write(': still here\n\n'), SIGN_OF_LIFE_MS)
    response.on('close', () => {
      clearInterval(sign)
      this.readers.delete(read)
    })
    read()
    return answered
  }
}
