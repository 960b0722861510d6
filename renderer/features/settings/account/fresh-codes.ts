import { useState } from 'react'
import { personEra, registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore } from '../../../core/store.ts'

type Codes = readonly string[] | null

const shown = createStore<Codes>(null)
registerSignOutReset(() => shown.set(null))

/** New backup codes show only once. They stay, in memory alone, until the person says that they have them. */
export function useFreshCodes() {
  const [era] = useState(personEra)
  const codes = useStore(shown)
  /** An answer can come after its person has signed out: it is for nobody else. */
  const keep = (next: Codes) => {
    if (era === personEra()) shown.set(next)
  }
  return [codes, keep] as const
}
