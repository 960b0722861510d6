/*
 * Turns the recorded visits into a short list with one entry a project, builds their labels, and
 * keeps a component's copy of the visits current by reading them again at each recording event.
 */
import { useEffect, useState } from 'react'
import type { Project } from '../../api/projects.ts'
import { NAV_RECORDED_EVENT, readRecentNav, recentNavLabel, type RecentNavEntry } from '../../core/recent-nav.ts'

const MOST = 4

/** The last visits of projects that still exist, one a project. */
export function recentPlaces(visits: readonly RecentNavEntry[], projects: readonly Project[]) {
  const left = new Set(projects.map(({ id }) => id))
  // delete is true only the first time an id is met: visits a, b, a with projects a, c leave just
  // the first a.
  return visits.filter(({ projectId }) => left.delete(projectId)).slice(0, MOST)
}

export function recentPlaceLabel(entry: RecentNavEntry) {
  const label = recentNavLabel(entry)
  return [entry.projectName, label && entry.scopeName, label].filter(Boolean).join(' · ')
}

export function useRecentVisits() {
  const [visits, setVisits] = useState(readRecentNav)
  useEffect(() => {
    const read = () => setVisits(readRecentNav())
    window.addEventListener(NAV_RECORDED_EVENT, read)
    return () => window.removeEventListener(NAV_RECORDED_EVENT, read)
  }, [])
  return visits
}
