import { CLIENT_STORAGE_REGISTRY, storageEntryMatches } from './kept-keys.ts'

const nameOf = (person: string) => `quillon.left-words:${person}:` as const

const keysOf = (storage: Storage, isMeant: (key: string) => boolean) => Object.keys(storage).filter(isMeant)

function keep(name: string, words: string) {
  try {
    localStorage.setItem(name, words)
  } catch {
    // There is no room for them: better lost than read by somebody else, and the next ones may be shorter.
  }
}

/**
 * Words that were typed and not sent are their writer's alone, also those of code that has not been loaded since. They
 * wait here until that person signs in again; without one they are gone.
 */
export function setWordsAside(person: string | null) {
  for (const entry of CLIENT_STORAGE_REGISTRY) {
    if (entry.category !== 'draft') continue
    try {
      const storage = globalThis[entry.area]
      for (const key of keysOf(storage, (name) => storageEntryMatches(entry, name))) {
        const words = storage.getItem(key)
        // First, since the storage may be full.
        storage.removeItem(key)
        if (person && words) keep(`${nameOf(person)}${entry.area}:${key}`, words)
      }
    } catch {
      // Switched off, it holds nothing.
    }
  }
}

/** A closed window takes its `sessionStorage` along: what `person` has typed there waits for the next one. */
export function copyWords(person: string) {
  for (const entry of CLIENT_STORAGE_REGISTRY) {
    if (entry.category !== 'draft' || entry.area !== 'sessionStorage') continue
    try {
      for (const key of keysOf(sessionStorage, (name) => storageEntryMatches(entry, name)))
        keep(`${nameOf(person)}sessionStorage:${key}`, sessionStorage.getItem(key)!)
    } catch {
      // Switched off, it holds nothing.
    }
  }
}

/** Puts back what somebody left here, and says whether there was any. What they have typed since stays. */
export function giveWordsBack(person: string) {
  try {
    const start = nameOf(person)
    const all = keysOf(localStorage, (name) => name.startsWith(start))
    for (const left of all) {
      const words = localStorage.getItem(left)!
      const [area, ...rest] = left.slice(start.length).split(':')
      const key = rest.join(':')
      const storage = area === 'sessionStorage' ? sessionStorage : localStorage
      localStorage.removeItem(left)
      if (storage.getItem(key) === null) storage.setItem(key, words)
    }
    return all.length > 0
  } catch {
    return false
  }
}

/** For somebody who won't come back. */
export function forgetLeftWords(person: string) {
  try {
    for (const left of keysOf(localStorage, (name) => name.startsWith(nameOf(person)))) localStorage.removeItem(left)
  } catch {
    // Switched off, it holds nothing.
  }
}
