import type { Readable } from 'node:stream'
import { StringDecoder } from 'node:string_decoder'

/** A longer line is no record that anybody could use. */
const MAX_LINE_CHARS = 64 * 1024 ** 2

/** Calls back with the whole lines of each piece of output; returns the function that gives what stands after the last. */
export function readLines(stream: Readable, onLines: (lines: string[]) => void): () => string {
  // One decoder a stream: a character may be cut in two by the pipe.
  const decoder = new StringDecoder('utf8')
  let rest = ''
  stream.on('data', (chunk: Buffer) => {
    // A flood of output must leave everything else in the program its turn.
    stream.pause()
    setImmediate(() => stream.resume())
    const text = decoder.write(chunk)
    const end = text.lastIndexOf('\n')
    if (end < 0) {
      rest = rest.length > MAX_LINE_CHARS ? '' : rest + text
      return
    }
    const lines = (rest + text.slice(0, end)).split('\n')
    rest = text.slice(end + 1)
    onLines(lines.map((line) => (line.endsWith('\r') ? line.slice(0, -1) : line)))
  })
  return () => rest
}
