import type { BrowserWindow } from 'electron'

const STEPS: Record<string, number> = { '+': 0.5, '=': 0.5, '-': -0.5 }
/** Half and three times the size. */
const [LEAST, MOST] = [-4, 6]

/** Larger and smaller text, as in any browser: without a menu these keys would do nothing. */
export function registerZoomKeys({ webContents }: Pick<BrowserWindow, 'webContents'>) {
  webContents.on('before-input-event', (event, { type, key, code, control, meta, alt }) => {
    if (type !== 'keyDown' || alt || !(process.platform === 'darwin' ? meta : control)) return
    const step = STEPS[key]
    // A French keyboard gives “à” on the key of the zero.
    if (step === undefined && key !== '0' && code !== 'Digit0') return
    event.preventDefault()
    const level = step === undefined ? 0 : webContents.getZoomLevel() + step
    webContents.setZoomLevel(Math.max(LEAST, Math.min(MOST, level)))
  })
}
