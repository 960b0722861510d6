/*
 * Adds one project to each place, named in the place's language, created by Ada and joined by Marc
 * as a member.
 */
import { addProject, addToProject } from '../projects/projects.ts'
import type { Seed } from '../server/seeds.ts'
import { pickIn } from '../server/words.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId } from './plan.ts'

export const needs = ['projects']

/** A project that somebody created and nobody has set up: it has no columns. */
const seed: Seed = (cloud) => {
  for (const [at, { workspaceId, language }] of PLACES.entries()) {
    const say = pickIn(language)
    const createdAt = daysFromNow(-1, 16)
    // The id takes 20 plus the position of the place, so the first gets 20 and the second 21. Both
    // dates share one value: nothing has changed since the creation.
    const fields = {
      id: seedId(1, 20 + at),
      workspaceId,
      name: say(['Autumn trade fair', 'Salon d’automne']),
      description: say(['Our stand, our talks, and who goes.', 'Notre stand, nos conférences, et qui y va.']),
      createdAt,
      updatedAt: createdAt,
    }
    addToProject(cloud, addProject(cloud, fields, PEOPLE.ada, language === 'fr'), PEOPLE.marc, 'member')
  }
}
export default seed
