import { allAddresses } from '../../core/features.ts'
import type { TextKey } from '../../core/texts.ts'

/** Whether a path is a place or lies below it. */
export function isPathWithin(path: string, base: string): boolean {
  const place = base.replace(/\/$/, '')
  return place !== '' && (path === place || path.startsWith(`${place}/`))
}

/** The part of a workspace that a path belongs to; none for its home. */
export function workspaceSectionFromPath(path: string, wsBase: string): { label: TextKey; to: string } | null {
  if (!isPathWithin(path, wsBase) || isHomePath(path, wsBase)) return null
  const base = wsBase.replace(/\/$/, '')
  const segment = path.slice(base.length + 1).split('/')[0]!
  const label = allAddresses().find((address) => address.guard === 'workspace' && address.path === segment)?.title[0]
  return label ? { label: label as TextKey, to: `${base}/${segment}` } : null
}

/** The home of a workspace has several addresses. */
export const isHomePath = (path: string, wsBase: string) =>
  ['', '/', '/dashboard', '/cockpit'].some((end) => path === wsBase + end)
