import { createContext, use, useRef, useState } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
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

/** Shows files where the screen can, else over it. */
export function useFileReader(projectId: string) {
  const read = usePlatform()?.desktop?.files.read
  const [shown, setShown] = useState<ShownFile | null>(null)
  const asked = useRef(0)
  const open = async (reference: string) => {
    if (openFileInViewer(reference)) return
    const path = normalizeFileReferencePath(reference)
    const turn = ++asked.current
    if (!read) return setShown({ path, file: { is: 'unavailable' } })
    setShown({ path, file: { is: 'loading' } })
    const file = await read({ path, projectId }).then(
      ({ content, truncated }): FileText => ({ is: 'read', text: content, isCut: truncated }),
      (): FileText => ({ is: 'failed' }),
    )
    if (turn === asked.current) setShown({ path, file })
  }
  const close = () => {
    asked.current++
    setShown(null)
  }
  return { shown, open: (reference: string) => void open(reference), close }
}
