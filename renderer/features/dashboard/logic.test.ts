/*
 * Checks the plain functions behind the dashboard without rendering anything: reading an import,
 * freshness, the order of reviews, the target of a mission and the names of panels. Small builders
 * supply valid data, and each case changes just the fields it is about.
 */
import { expect, it } from 'vitest'
import type { DocumentSummary } from '../../api/documents.ts'
import type { CockpitMission } from '../../api/pilotage-records.ts'
import { missionCardTarget } from './data/card-target.ts'
import { contextFreshness } from './horizon/freshness.ts'
import { readProjectFile } from './import/project-file.ts'
import { byReview } from './slides/by-review.ts'
import { isKnownPanel } from './slides/slide-names.ts'

/**
 * Goes through JSON text, as a real file does.
 */
const read = (file: unknown) => readProjectFile(JSON.stringify(file))
/**
 * A file that passes as it is; the given fields replace its own, so each case breaks one thing.
 */
const file = (fields: object) => ({ project: { name: 'Copy' }, columns: [{ name: 'To do' }], cards: [], ...fields })

it('says what is wrong with a file, whatever stands in it', () => {
  // The second case lacks project and columns as well as good cards, and the project is reported
  // because it is checked first.
  const cases: [unknown, string][] = [
    [null, 'dashboard.importMissingProject'],
    [{ cards: [null] }, 'dashboard.importMissingProject'],
    [file({ project: { name: ' ' } }), 'dashboard.importMissingProject'],
    [file({ columns: [null] }), 'dashboard.importMissingProject'],
    [file({ columns: [] }), 'dashboard.importMissingProject'],
    [file({ cards: {} }), 'dashboard.importMissingCards'],
    [file({ cards: [null] }), 'dashboard.importMissingCards'],
  ]
  for (const [given, problem] of cases) expect(read(given)).toEqual({ problem })
  expect(readProjectFile('{')).toEqual({ problem: 'dashboard.importInvalidJson' })
  expect(read(file({ columns: [], version: 3 }))).toHaveProperty('payload')
})

it('sends of a file only what the cloud takes', () => {
  // The priority is not a known one, the date is empty and the id is not a field that is sent, so
  // all three must vanish. The checklist item gets its order, 0, from its place.
  const card = { title: ' One ', priority: 'urgent', dueDate: '', checklist: [{ title: 'a' }], id: 'x' }
  const answer = read(file({ secret: 1, project: { name: ' Copy ', owner: 'tom' }, cards: [card] }))
  expect(JSON.parse(JSON.stringify(answer))).toEqual({
    payload: {
      project: { name: 'Copy' },
      columns: [{ name: 'To do' }],
      cards: [{ title: 'One', checklist: [{ title: 'a', done: false, order: 0 }] }],
    },
  })
})

it('counts how fresh what is written down was', () => {
  const now = Date.parse('2026-06-15T12:00:00')
  const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString()
  const valuesOf = (count: number, last: string | null) => {
    const { days, average } = contextFreshness(count, last, now)
    // Seven days from the oldest to today, then the average as the eighth number.
    return [...days.map(({ value }) => value), average]
  }
  // Changed three days ago: the three days before that are 0, then 100 falls by ten a day to 70.
  // The average leaves out the zeros: 340 / 4 = 85.
  expect(valuesOf(4, daysAgo(3))).toEqual([0, 0, 0, 100, 90, 80, 70, 85])
  // Ten days old: six days back is four days after the change, so 60. The next days would fall
  // below 50 and are held there, which makes 360 / 7, rounded to 51.
  expect(valuesOf(4, daysAgo(10))).toEqual([60, 50, 50, 50, 50, 50, 50, 51])
  // A change dated in the future counts as made today.
  expect(valuesOf(4, daysAgo(-2))).toEqual([0, 0, 0, 0, 0, 0, 100, 100])
  expect(valuesOf(0, daysAgo(3))).toEqual([0, 0, 0, 0, 0, 0, 0, 0])
})

it('lists first what waits for a review', () => {
  const document = (id: string, reviewStatus: string | null, day: number) =>
    ({ id, reviewStatus, updatedAt: `2026-06-0${day}` }) as DocumentSummary
  const all = [
    document('a', 'approved', 9),
    document('b', 'pending_review', 5),
    document('c', 'changes_requested', 7),
    document('d', 'pending_review', 3),
  ]
  // The two pending ones lead although the others changed later, and the approved one comes last.
  expect(byReview(all).map(({ id }) => id)).toEqual(['b', 'd', 'c', 'a'])
})

it('opens a mission as its card where it has one, and there at what waits', () => {
  const target = (fields: object) =>
    missionCardTarget({
      status: 'in_progress',
      openBlockersCount: 0,
      openQuestionsCount: 0,
      pendingProposals: 0,
      linkedCardId: 'card',
      linkedCardProjectId: ' ',
      linkedProjectId: 'project',
      ...fields,
    } as CockpitMission)
  // The card's own project id is blank here, so the linked project has to stand in for it.
  expect(target({})).toEqual({ projectId: 'project', cardId: 'card', panel: null })
  expect(target({ openQuestionsCount: 1 })?.panel).toBe('attention')
  // Without any usable project id there is nothing to open, even though the card is known.
  expect(target({ linkedProjectId: null })).toBeNull()
})

it('knows the panels that an address may name', () => {
  // A name after the colon may hold further colons, but it may not be empty.
  expect(['gates', 'agent:one', 'blocked:todo:1', 'trash'].every(isKnownPanel)).toBe(true)
  expect(['agent:', 'gate', ''].some(isKnownPanel)).toBe(false)
})
