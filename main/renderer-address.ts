import path from 'node:path'
import { fileURLToPath } from 'node:url'

const sameCase = (file: string) => (process.platform === 'win32' ? file.toLowerCase() : file)

/** Whether a file is part of the program's page. To a page in a file, every other file of the disk counts as its own. */
export function isPageFile(url: string, folder: string) {
  try {
    const way = path.relative(sameCase(folder), sameCase(fileURLToPath(url)))
    return way !== '..' && !way.startsWith(`..${path.sep}`) && !path.isAbsolute(way)
  } catch {
    // a file address of another machine, or with a broken escape
    return false
  }
}

/** Whether an address is the program's own page, the only one that may keep the bridge. */
export function isInternalRendererUrl(rawUrl: string, { devUrl, indexPath }: { devUrl?: string; indexPath: string }) {
  if (!URL.canParse(rawUrl)) return false
  const url = new URL(rawUrl)
  if (devUrl) return URL.canParse(devUrl) && url.origin === new URL(devUrl).origin
  if (url.protocol !== 'file:') return false
  try {
    url.search = ''
    url.hash = ''
    return sameCase(path.resolve(fileURLToPath(url))) === sameCase(path.resolve(indexPath))
  } catch {
    // a file address of another machine, or with a broken escape
    return false
  }
}
