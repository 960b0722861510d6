import { matchPath } from 'react-router'
import { absolutePath, ADDRESSES, type TitlePart } from './addresses.ts'
import { offered } from './features.ts'
import { text } from './i18n.ts'

/** The names of the places that the person is in, as the frame publishes them. */
export interface TitleNames {
  projectName?: string | undefined
  workspaceName?: string | undefined
  orgName?: string | undefined
}

let names: TitleNames = {}
const listeners = new Set<() => void>()

export const getDocumentTitleParts = () => names
export function subscribeDocumentTitleParts(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
export function setDocumentTitleParts(next: TitleNames) {
  const isSame = (['projectName', 'workspaceName', 'orgName'] as const).every((name) => names[name] === next[name])
  if (isSame) return
  names = next
  for (const listener of listeners) listener()
}

function wordsOf(part: TitlePart, { projectName, workspaceName, orgName }: TitleNames) {
  if (part === 'project') return projectName?.trim() || text('pageTitle.project')
  if (part === 'workspace') return workspaceName?.trim()
  return part === 'organization' ? orgName?.trim() : text(part)
}

function titleOf(pathname: string): readonly TitlePart[] {
  const isHere = (path: string) => matchPath({ path, caseSensitive: true }, pathname) !== null
  const named = ADDRESSES.find((address) => isHere(absolutePath(address)))
  if (named) return named.title
  const added = offered('screens').find(
    ({ guard = 'framed', path }) => path !== '*' && isHere(absolutePath({ guard, path })),
  )
  return added ? (added.title ?? []) : ['notFound.title']
}

/** What the window is called on an address: where the person is, most specific first, and the program last. */
export const buildDocumentTitle = (pathname: string, placeNames: TitleNames = {}) =>
  [...titleOf(pathname).map((part) => wordsOf(part, placeNames)), 'Quillon'].filter(Boolean).join(' · ')
