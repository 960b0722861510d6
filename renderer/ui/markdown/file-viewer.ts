import { tellPage } from '../../api/page-events.ts'

/** How a click on a file reference reaches whoever shows files on the screen. */
export const OPEN_FILE_EVENT = 'quillon-open-file'
/** The open card gives way, so that the file can be seen. */
export const CLOSE_CARD_FOR_FILE_EVENT = 'quillon-close-card-for-file'

let viewers = 0

/** Says that somebody listens to `OPEN_FILE_EVENT`, until the returned function is called. */
export function registerFileViewer() {
  viewers++
  return () => {
    viewers = Math.max(0, viewers - 1)
  }
}

/** False when nobody can show a file. */
export function openFileInViewer(path: string): boolean {
  if (!viewers) return false
  tellPage(OPEN_FILE_EVENT, { path })
  window.dispatchEvent(new Event(CLOSE_CARD_FOR_FILE_EVENT))
  return true
}
