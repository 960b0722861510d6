/*
 * Restores a minimized window first, then shows and focuses it.
 */
import type { BrowserWindow } from 'electron'

export function bringForward(window: BrowserWindow) {
  if (window.isMinimized()) window.restore()
  window.show()
  window.focus()
}
