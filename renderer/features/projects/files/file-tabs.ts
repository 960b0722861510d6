/*
 * Keeps the open repository files in one module-wide store and fills it from window events. An
 * event opens a tab under a fresh reading number, the desktop platform reads the file, and the
 * result is put in by that number. Changing place within the project hides the active file, and
 * changing project empties the store.
 */
import { useEffect, useEffectEvent } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
import { createStore, useStore } from '../../../core/store.ts'
import { OPEN_FILE_EVENT, registerFileViewer } from '../../../ui/markdown/file-viewer.ts'
import { closeTab, fillTab, NO_FILES, openTab } from '../logic/file-tabs.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'

/** The repository files that are open over the project page, of which there is one. */
const files = createStore(NO_FILES)
/**
 * Numbers each opening, so that a result arriving late is matched to its own reading and not
 * merely to a path.
 */
let readings = 0
const nextReading = () => ++readings

export const useFileTabs = () => useStore(files)

export const selectFile = (path: string) => files.set((now) => ({ ...now, activePath: path }))
export const closeFile = (path: string) => files.set((now) => closeTab(now, path))
/** Shows the page again; the files keep their tabs. */
export const leaveFile = () => files.set((now) => (now.activePath === null ? now : { ...now, activePath: null }))

/** Opens the files that people click anywhere on the page, until they go to another part of the project. */
export function useOpenedFiles() {
  const { projectId } = useProjectData()
  const { module, scope, view } = useProjectPlace()
  const read = usePlatform()?.desktop?.files.read
  const open = useEffectEvent(async (path: string) => {
    const reading = nextReading()
    files.set((now) => openTab(now, path, reading))
    // Looks up whether openTab gave this reading a tab; if none carries its number, nothing is
    // read.
    const tab = files.get().tabs.find((other) => other.reading === reading)
    if (!tab) return
    // Without the desktop's file reader the tab still opens, marked as unavailable.
    if (!read) return files.set((now) => fillTab(now, reading, { is: 'unavailable' }))
    try {
      const { relativePath, content, truncated } = await read({ path: tab.path, projectId })
      const file = { is: 'read', text: content, isCut: truncated } as const
      files.set((now) => fillTab(now, reading, file, relativePath))
    } catch {
      files.set((now) => fillTab(now, reading, { is: 'failed' }))
    }
  })
  useEffect(() => {
    const listener = ({ detail }: WindowEventMap[typeof OPEN_FILE_EVENT]) => void open(detail.path)
    window.addEventListener(OPEN_FILE_EVENT, listener)
    const unregister = registerFileViewer()
    return () => {
      window.removeEventListener(OPEN_FILE_EVENT, listener)
      unregister()
    }
  }, [])
  // leaveFile is the cleanup, not the effect: it runs when module, scope or view changes and at
  // unmount, but not on arrival.
  useEffect(() => leaveFile, [module, scope?.id, view?.id])
  useEffect(() => () => files.set(NO_FILES), [projectId])
}
