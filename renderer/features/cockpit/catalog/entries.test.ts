/*
 * Pins down what the catalog offers in a workspace and in a project, how the search matches, and
 * which entry is previewed.
 */
import { expect, it } from 'vitest'
import { catalogEntries, findEntries, previewed, recommendedOf } from './entries.ts'

const idsOf = (entries: readonly { id: string }[]) => entries.map(({ id }) => id)

it('offers a workspace everything, and a project what is its own', () => {
  const all = catalogEntries(undefined)
  const countOf = (category: string) => all.filter((entry) => entry.category === category).length
  // The numbers below add up to this: 19 + 11 + 10 + 10 + 7.
  expect(all).toHaveLength(57)
  expect(['metric', 'dashboard', 'pilotage', 'action', 'agents'].map(countOf)).toEqual([19, 11, 10, 10, 7])
  expect(idsOf(recommendedOf(all, undefined))).toEqual(['metric-custom', 'dashboardMetrics', 'roadmap'])

  const own = catalogEntries('prism')
  // Two built entries, five metrics, five charts and the five registry types allowed in a project.
  expect(own).toHaveLength(17)
  expect(idsOf(recommendedOf(own, 'prism'))).toEqual(['metric-custom', 'roadmap', 'missions'])
  // The default spec counts missions; scoping it to a project turns the source into cards.
  expect(own.find(({ id }) => id === 'metric-donut')?.config).toMatchObject({
    source: 'cards',
    groupBy: 'status',
    scope: { level: 'project', projectId: 'prism' },
  })
})

it('finds an entry by what it speaks of too, and keeps in sight what somebody chose', () => {
  const all = catalogEntries(undefined)
  // Spaces around it, capitals and the accent must not matter.
  const agents = findEntries(all, '  WÖRK of the agents ', 'all')
  expect(new Set(agents.map(({ category }) => category))).toEqual(new Set(['agents']))
  // The size stands on the card but is not searched.
  expect(findEntries(all, '4 x 3', 'all')).toEqual([])
  expect(previewed(all, 'chat', 'roadmap')?.id).toBe('chat')
  // The chat entry is not among the agents, so pointing decides.
  expect(previewed(agents, 'chat', agents[2]!.id)?.id).toBe(agents[2]!.id)
  // Neither pinned nor found, so the first one is left.
  expect(previewed(agents, null, 'roadmap')?.id).toBe(agents[0]!.id)
})
