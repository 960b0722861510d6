import { useSyncExternalStore } from 'react'

function onNewScreen(react: () => void) {
  window.addEventListener('quillon:pell-relire', react)
  return () => window.removeEventListener('quillon:pell-relire', react)
}

/** The dialog over which she flies. It keeps the keyboard inside, so what she offers must stand in it to be reached. */
export const useDialogCard = () =>
  useSyncExternalStore(onNewScreen, () => document.querySelector<HTMLElement>('[data-pell-modal-card]'))
