import { matchPath } from 'react-router'
import { absolutePath, type TitlePart } from './addresses.ts'
import { allAddresses } from './features.ts'
import { text } from './i18n.ts'
import { createStore } from './store.ts'

/** The names of the places that the person is in, as the frame and the screens publish them. */
export interface TitleNames {
  projectName?: string | undefined
  workspaceName?: string | undefined
  orgName?: string | undefined
}

const names = createStore<TitleNames>({})
export const { get: getDocumentTitleParts, subscribe: subscribeDocumentTitleParts } = names
/** Names that are left out stay as they are. */
export const setDocumentTitleParts = (changes: TitleNames) =>
  names.set((before) => {
    const next = { ...before, ...changes }
    const isSame = (['projectName', 'workspaceName', 'orgName'] as const).every((name) => before[name] === next[name])
    return isSame ? before : next
  })

function wordsOf(part: TitlePart, { projectName, workspaceName, orgName }: TitleNames) {
  if (part === 'project') return projectName?.trim() || text('pageTitle.project')
  if (part === 'workspace') return workspaceName?.trim()
  return part === 'organization' ? orgName?.trim() : text(part)
}

const titleOf = (pathname: string): readonly TitlePart[] =>
  allAddresses().find(
    (address) => address.path !== '*' && matchPath({ path: absolutePath(address), caseSensitive: true }, pathname),
  )?.title ?? ['notFound.title']

/** What the window is called on an address: where the person is, most specific first, and the program last. */
export const buildDocumentTitle = (pathname: string, placeNames: TitleNames = {}) =>
  [...titleOf(pathname).map((part) => wordsOf(part, placeNames)), 'Quillon'].filter(Boolean).join(' · ')
