export interface SegmentTranscription {
  text: string
  model: string
  durationMs?: number
}

/**
 * Has the files of a recording written down, one after the other. What the cache knows is not sent again, so that a
 * second try goes on where the first one failed.
 */
export async function joinSegmentTranscriptions(
  files: readonly File[],
  transcribe: (file: File) => Promise<SegmentTranscription>,
  cache = new Map<File, SegmentTranscription>(),
) {
  const texts: string[] = []
  let model = ''
  let durationMs = 0
  for (const file of files) {
    const segment = cache.get(file) ?? (await transcribe(file))
    cache.set(file, segment)
    if (segment.text.trim()) texts.push(segment.text.trim())
    model = segment.model || model
    durationMs += segment.durationMs ?? 0
  }
  return { text: texts.join('\n'), model, durationMs }
}

export function appendTranscriptLine(text: string, addition: string) {
  const line = addition.trim()
  if (!line) return text
  const before = text.trimEnd()
  return before ? `${before}\n${line}` : line
}
