/*
 * Opens a file that a conversation names and keeps the result in a store, which the hook hands out
 * as `shown`. A reader is made once for each mounted hook, and an effect hands it the present
 * project and `read`, so `open` can stay the same function and still use the newest place.
 */
import { createContext, use, useEffect, useState } from 'react'
import type { FilesBridge } from '../../../../shared/bridge/files.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { createStore, useStore } from '../../../core/store.ts'
import { normalizeFileReferencePath } from '../../../ui/markdown/file-references.ts'
import { openFileInViewer } from '../../../ui/markdown/file-viewer.ts'
import type { FileText } from '../files/CodeFileViewer.tsx'

/** Opens a file that somebody names in a conversation. */
export const FileLinkContext = createContext<(path: string) => void>(() => {})
export const useFileLink = () => use(FileLinkContext)

interface ShownFile {
  path: string
  file: FileText
}

interface Place {
  projectId: string
  /** On the desktop only. */
  read: FilesBridge['read'] | undefined
}

function createFileReader(first: Place) {
  const place = createStore(first)
  const shown = createStore<ShownFile | null>(null)
  let asked = 0
  async function open(reference: string) {
    if (openFileInViewer(reference)) return
    const path = normalizeFileReferencePath(reference)
    // Of several reads the last one asked for wins: open A (1), then B (2), and A's late text is
    // dropped because 1 is no longer `asked`. The number is taken before the check for `read`, so
    // an older read can't overwrite 'unavailable' either.
    const turn = ++asked
    const { read, projectId } = place.get()
    if (!read) return shown.set({ path, file: { is: 'unavailable' } })
    shown.set({ path, file: { is: 'loading' } })
    const file = await read({ path, projectId }).then(
      ({ content, truncated }): FileText => ({ is: 'read', text: content, isCut: truncated }),
      (): FileText => ({ is: 'failed' }),
    )
    if (turn === asked) shown.set({ path, file })
  }
  return {
    place,
    shown,
    open: (reference: string) => void open(reference),
    close() {
      // Counting on makes a read that is still under way outdated; without it, its answer would
      // open the file again after closing.
      asked++
      shown.set(null)
    },
  }
}

/**
 * Shows files where the screen can, else over it. `open` stays the same function: with another one everything that was
 * written would be drawn anew.
 */
export function useFileReader(projectId: string) {
  const read = usePlatform()?.desktop?.files.read
  const [reader] = useState(() => createFileReader({ projectId, read }))
  useEffect(() => reader.place.set({ projectId, read }), [reader, projectId, read])
  return { shown: useStore(reader.shown), open: reader.open, close: reader.close }
}
