import { createContext, use } from 'react'

/** What some parts of the mail share. Each thing has a context of its own, so that a change redraws only who shows it. */
export function shared<Value>() {
  const Context = createContext<Value | null>(null)
  const useShared = (): Value => {
    const value = use(Context)
    if (value === null) throw new Error('Only parts of the mail know this.')
    return value
  }
  return [Context, useShared] as const
}
