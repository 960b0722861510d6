const PULSES_MS = { light: 10, medium: 20 }

/** A short tremble of the phone, where it can. */
export const triggerHaptic = (kind: keyof typeof PULSES_MS = 'light') => void navigator.vibrate?.(PULSES_MS[kind])

/** What else takes room from a page (a browser's bars) takes less. */
const LEAST_KEYBOARD = 120

/** Tells when the keyboard on the screen comes and goes. */
export function subscribeMobileKeyboard(tell: (isShown: boolean) => void) {
  const view = window.visualViewport
  const look = () => tell(view !== null && window.innerHeight - view.height > LEAST_KEYBOARD)
  view?.addEventListener('resize', look)
  return () => view?.removeEventListener('resize', look)
}
