import { text } from './i18n.ts'

export interface StreamEvent {
  event: string
  data: unknown
}

/** The lines of a reply as they come in; the last one may lack its end. */
async function* linesOf(body: ReadableStream<Uint8Array>) {
  let unfinished = ''
  for await (const piece of body.pipeThrough(new TextDecoderStream() as TransformStream<Uint8Array, string>)) {
    // Only the new piece is searched: an event may be megabytes long and come in thousands of pieces.
    const [first = '', ...more] = piece.split('\n')
    unfinished += first
    for (const next of more) {
      yield unfinished
      unfinished = next
    }
  }
  yield unfinished
}

function parseData(json: string): { data: unknown } | undefined {
  try {
    return { data: JSON.parse(json) as unknown }
  } catch {
    return undefined
  }
}

/** The server-sent events of a reply, in order: a name, then one line of JSON. Whatever else it says is skipped. */
export async function* parseSseResponse(response: Response): AsyncGenerator<StreamEvent> {
  if (!response.body) throw new Error(text('api.streamingNotSupported'))
  let event = ''
  for await (const line of linesOf(response.body)) {
    if (line.startsWith('event: ')) event = line.slice('event: '.length).trim()
    else if (line.startsWith('data: ') && event) {
      const parsed = parseData(line.slice('data: '.length))
      if (parsed) yield { event, ...parsed }
      event = ''
    }
  }
}
