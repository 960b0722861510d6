/*
 * Keeps a list of project ids in localStorage. Changes go through write, which stores the list and
 * fires an event on the window, upon which useFavoriteProjects reads it again.
 */
import { useSyncExternalStore } from 'react'

const KEY = 'quillon-favorites'
const CHANGED = 'quillon-favorites-changed'

/**
 * Returns the raw text because useSyncExternalStore compares snapshots by identity: a freshly
 * parsed array would differ each time and render without end.
 */
const read = () => {
  try {
    return localStorage.getItem(KEY) ?? '[]'
  } catch {
    return '[]'
  }
}

function parse(stored: string): string[] {
  try {
    const ids: unknown = JSON.parse(stored)
    // Valid JSON that is no list, such as {}, counts as no favourites.
    return Array.isArray(ids) ? (ids as string[]) : []
  } catch {
    return []
  }
}

function write(ids: string[]) {
  try {
    localStorage.setItem(KEY, JSON.stringify(ids))
  } catch {
    // they stay as they were
  }
  window.dispatchEvent(new Event(CHANGED))
  return ids
}

/** The projects that the person marked, the newest mark first. */
export const readFavoriteProjects = () => parse(read())

export const removeFavoriteProject = (id: string) => write(readFavoriteProjects().filter((other) => other !== id))

export function toggleFavoriteProject(id: string) {
  const ids = readFavoriteProjects()
  return ids.includes(id) ? removeFavoriteProject(id) : write([id, ...ids])
}

function subscribe(changed: () => void) {
  window.addEventListener(CHANGED, changed)
  return () => window.removeEventListener(CHANGED, changed)
}

export const useFavoriteProjects = (): ReadonlySet<string> => new Set(parse(useSyncExternalStore(subscribe, read)))
