import type { FileText } from '../../missions/public.ts'
import { normalizeFileReferencePath } from '../../../ui/markdown/file-references.ts'

interface FileTab {
  /** In its repository, once it was found there; until then as somebody wrote it. */
  path: string
  file: FileText
  /** Tells an answer for this tab from one for a tab of the same name that was closed meanwhile. */
  reading: number
}

export interface OpenFiles {
  /** In the order in which they were opened. */
  tabs: readonly FileTab[]
  activePath: string | null
}

export const NO_FILES: OpenFiles = { tabs: [], activePath: null }

/** A tab that is open already only comes to the front. */
export function openTab(files: OpenFiles, reference: string, reading: number): OpenFiles {
  const path = normalizeFileReferencePath(reference)
  if (!path) return files
  const isOpen = files.tabs.some((tab) => tab.path === path)
  const tabs: OpenFiles['tabs'] = isOpen ? files.tabs : [...files.tabs, { path, file: { is: 'loading' }, reading }]
  return { tabs, activePath: path }
}

/** A bare name may turn out to be a file that has a tab: then there is still one. */
export function fillTab(files: OpenFiles, reading: number, file: FileText, foundPath?: string): OpenFiles {
  const asked = files.tabs.find((tab) => tab.reading === reading)
  if (!asked) return files
  const path = (foundPath && normalizeFileReferencePath(foundPath)) || asked.path
  const activePath = files.activePath === asked.path ? path : files.activePath
  const hasOther = files.tabs.some((tab) => tab !== asked && tab.path === path)
  if (hasOther) return { tabs: files.tabs.filter((tab) => tab !== asked), activePath }
  return { tabs: files.tabs.map((tab) => (tab === asked ? { ...tab, path, file } : tab)), activePath }
}

/** The tab that moves into the place of a closed one comes to the front. */
export function closeTab({ tabs, activePath }: OpenFiles, path: string): OpenFiles {
  const at = tabs.findIndex((tab) => tab.path === path)
  if (at < 0) return { tabs, activePath }
  const left = tabs.toSpliced(at, 1)
  return { tabs: left, activePath: activePath === path ? ((left[at] ?? left.at(-1))?.path ?? null) : activePath }
}
