import { announcements } from '../people/announcements.ts'
import type { Seed } from '../server/seeds.ts'
import { PEOPLE } from './ids.ts'

/** Nora alone hears of them, so that they stand in nobody's way while other screens are looked at. */
const seed: Seed = (cloud) => {
  const audience = [PEOPLE.nora]
  announcements(cloud).add({
    audience,
    title: 'Quillon on your desktop',
    body: 'Agents can now work in the repositories on your own computer.\n\nNothing leaves it that you did not approve.',
    ctaLabel: 'See how',
    ctaUrl: '/settings',
  })
  announcements(cloud).add({
    audience,
    title: 'Office hours on Thursday',
    body: 'Bring your questions at four o’clock.',
  })
}
export default seed
