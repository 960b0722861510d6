/*
 * Forwards the page's console messages, the end of its process and failed loads to the main
 * process's console.
 */
import type { BrowserWindow } from 'electron'

/** Brings what the page has to say into the program's own log. */
export function registerRendererDiagnostics({ webContents }: BrowserWindow) {
  webContents.on('console-message', ({ level, message, sourceId, lineNumber }) => {
    console.log(`[renderer:${level}] ${message} (${sourceId}:${lineNumber})`)
  })
  webContents.on('render-process-gone', (_event, { reason, exitCode }) => {
    console.error(`[renderer] process gone: ${reason} exitCode=${exitCode}`)
  })
  // A frame inside the page can fail while the page itself stands, so only the main frame's
  // failure is logged.
  webContents.on('did-fail-load', (_event, code, description, url, isMainFrame) => {
    if (isMainFrame) console.error(`[renderer] failed to load ${url}: ${code} ${description}`)
  })
}
