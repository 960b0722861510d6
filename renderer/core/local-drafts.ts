import type { KeptKey } from './kept-keys.ts'

type Area = 'local' | 'session'
type LocalKey = KeptKey<'localStorage'>
type SessionKey = KeptKey<'sessionStorage'>

const storageOf = (area: Area): Storage => (area === 'session' ? sessionStorage : localStorage)

/** A value that outlives a reload, or null: what an older version or a fault left behind counts as nothing. */
export function readLocalDraft<Value>(
  area: 'local',
  key: LocalKey,
  isValid: (value: unknown) => value is Value,
): Value | null
export function readLocalDraft<Value>(
  area: 'session',
  key: SessionKey,
  isValid: (value: unknown) => value is Value,
): Value | null
export function readLocalDraft<Value>(
  area: Area,
  key: string,
  isValid: (value: unknown) => value is Value,
): Value | null {
  try {
    const value: unknown = JSON.parse(storageOf(area).getItem(key) || 'null')
    return isValid(value) ? value : null
  } catch {
    return null
  }
}

/** Null removes it. Says whether it was done: storage can be full or switched off, and no caller fails for that. */
export function writeLocalDraft(area: 'local', key: LocalKey, value: unknown): boolean
export function writeLocalDraft(area: 'session', key: SessionKey, value: unknown): boolean
export function writeLocalDraft(area: Area, key: string, value: unknown): boolean {
  try {
    if (value === null) storageOf(area).removeItem(key)
    else storageOf(area).setItem(key, JSON.stringify(value))
    return true
  } catch {
    return false
  }
}
