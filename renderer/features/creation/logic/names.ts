import { withoutAccents } from '../../../core/slug.ts'
import { toIsoDate } from '../../../ui/dates/iso-date.ts'

const LONGEST_REFERENCE = 80

/** What a new case is filed under until somebody says otherwise: the day, then its name. */
export function caseReferenceCode(name: string, today = new Date()): string {
  const code = withoutAccents(name)
    .toUpperCase()
    .replace(/[^A-Z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
  return code && `${toIsoDate(today)}-${code}`.slice(0, LONGEST_REFERENCE).replace(/-$/, '')
}

/** How people would write the name of a repository or folder: `my-cool_app` is "My cool app". */
export function displayNameFromSlug(slug: string): string {
  const name = slug.trim().replace(/\.git$/i, '')
  if (!/[-_.]/.test(name) && name !== name.toLowerCase()) return name
  const words = name
    .replace(/[-_.]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

const NAMES = String.raw`(?<owner>[\w.-]+)\/(?<name>[\w.-]+?)(?:\.git)?`
const REFERENCES = [
  new RegExp(String.raw`^(?:https?:\/\/)?(?:www\.)?github\.com\/${NAMES}(?:[/?#].*)?$`, 'i'),
  new RegExp(String.raw`^git@github\.com:${NAMES}$`, 'i'),
  new RegExp(`^${NAMES}$`),
]

/** The repository that a pasted address names, as owner and name; null for any other text. */
export function parseGithubRepositoryReference(text: string): string | null {
  for (const reference of REFERENCES) {
    const { owner, name } = reference.exec(text.trim())?.groups ?? {}
    if (owner && name) return `${owner}/${name}`
  }
  return null
}
