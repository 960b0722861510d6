import { useEffect, useEffectEvent, useState } from 'react'
import { readText, realTypeOf } from './real-type.ts'

export interface ReadFile {
  bytes: Blob
  /** By the bytes; undefined for what can't be shown here. */
  type: string | undefined
  /** The words of a text. */
  text: string | undefined
}

type State = 'loading' | 'failed' | ReadFile

/** Reads a file once, for as long as it is on the screen. */
export function useFile(read: (signal: AbortSignal) => Promise<Blob>, isWanted: boolean) {
  const [file, setFile] = useState<State>('loading')
  const [attempt, setAttempt] = useState(0)
  const load = useEffectEvent(async (signal: AbortSignal): Promise<State> => {
    try {
      const bytes = await read(signal)
      const type = await realTypeOf(bytes)
      return { bytes, type, text: type === 'text/plain' ? await readText(bytes) : undefined }
    } catch {
      return 'failed'
    }
  })
  useEffect(() => {
    if (!isWanted) return
    const leaving = new AbortController()
    const { signal } = leaving
    void load(signal).then((next) => {
      if (!signal.aborted) setFile(next)
    })
    return () => leaving.abort()
  }, [isWanted, attempt])
  const retry = () => {
    setFile('loading')
    setAttempt(attempt + 1)
  }
  return { file, retry }
}
