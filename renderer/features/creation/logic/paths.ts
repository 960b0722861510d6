import { withoutAccents } from '../../../core/slug.ts'

/** A text as the name of a folder, and of a repository. */
export const slugifyFolderName = (text: string) =>
  withoutAccents(text)
    .toLowerCase()
    .replace(/[^a-z0-9._-]+/g, '-')
    .replace(/^[.-]+|[.-]+$/g, '')
    .replace(/-+/g, '-')
    .slice(0, 100)

export const githubHttpsCloneUrl = (fullName: string) => `https://github.com/${fullName}.git`

/** Paths come from this computer, which may be a Windows one. */
const separatorOf = (path: string) => (path.includes('\\') && !path.includes('/') ? '\\' : '/')
const withoutEnd = (path: string) => path.replace(/[\\/]+$/, '')

/** The folder around another; null at the top. */
export function parentDirectoryOf(path: string): string | null {
  const folder = withoutEnd(path)
  const end = folder.lastIndexOf(separatorOf(folder))
  return end > 0 ? folder.slice(0, end) : null
}

export const joinDirectoryPath = (parent: string, name: string) => withoutEnd(parent) + separatorOf(parent) + name

/** The last folders of a path, which tell it apart. */
export function shortenPath(path: string, kept: number): string {
  const parts = path.split(/[\\/]/).filter(Boolean)
  return parts.length <= kept ? path : ['…', ...parts.slice(-kept)].join(separatorOf(path))
}
