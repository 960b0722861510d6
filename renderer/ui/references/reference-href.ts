/** What a link in a text can name: `#kind:id`. Some kinds are only read, for texts of other programs. */
const KINDS = ['mention', 'task', 'card', 'project', 'scope', 'folder', 'doc', 'pipeline-run'] as const
export type ReferenceKind = (typeof KINDS)[number]

export interface Reference {
  kind: ReferenceKind
  id: string
}

/** The part of a link that names a thing: all of it, or what follows the address of a page. */
function extractReferenceHash(href: string): string | null {
  const target = href.trim()
  if (target.startsWith('#')) return target.split('?', 1)[0]!
  return URL.canParse(target, location.href) ? new URL(target, location.href).hash : null
}

/** What a link names, or null for a link that names nothing of ours. */
export function readReference(href: string): Reference | null {
  const [, kind, id] = /^#([^:]+):(.+)$/s.exec(extractReferenceHash(href) ?? '') ?? []
  const known = KINDS.find((each) => each === kind)
  return known && id ? { kind: known, id } : null
}
