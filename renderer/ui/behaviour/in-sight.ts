import { createContext } from 'react'

/** False inside a screen that stays, hidden, beside the one that shows: nobody reads there what went wrong. */
export const InSight = createContext(true)
