/*
 * Gives each place three teams of people and agents, and one remembered fact for the first of
 * them. Names and descriptions follow the language of the place. Teams are added before the
 * memory, since the memory refers to its team by id.
 */
import { teamMemories, teams } from '../people/teams.ts'
import type { Seed } from '../server/seeds.ts'
import { sayIn } from '../server/words.ts'
import { agentUserId } from './agents.ts'
import { PEOPLE } from './ids.ts'
import { PLACES, seedId } from './plan.ts'

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const { workspaceId, language } = place
    const say = sayIn(language)
    // English ids run from 1 to 3 and French ones from 101 to 103, so the places stay apart as
    // long as each has its own language.
    const first = language === 'fr' ? 101 : 1
    const agent = (name: Parameters<typeof agentUserId>[1]) => agentUserId(place, name)
    // The array fixes the order in which the teams are added; just the first is kept by name, for
    // the memory below.
    const [product] = [
      teams(cloud).add({
        id: seedId(45, first),
        workspaceId,
        name: say('Product', 'Produit'),
        description: say('Decides what is built next.', 'Décide de ce qui se construit ensuite.'),
        color: '#6366f1',
        memberIds: [PEOPLE.ada, PEOPLE.lea, agent('scout')],
      }),
      teams(cloud).add({
        id: seedId(45, first + 1),
        workspaceId,
        name: say('Engineering', 'Technique'),
        description: say('Builds it, and keeps it running.', 'Le construit et le fait tourner.'),
        color: '#10b981',
        memberIds: [PEOPLE.marc, PEOPLE.nora, agent('quill'), agent('patch')],
      }),
      // From before teams had colours.
      teams(cloud).add({
        id: seedId(45, first + 2),
        workspaceId,
        name: say('Customer care', 'Relation client'),
        description: '',
        color: null,
        memberIds: [PEOPLE.lea, agent('relay')],
      }),
    ]
    teamMemories(cloud).add({
      id: seedId(46, first),
      workspaceId,
      teamId: product.id,
      key: say('Release day', 'Jour de mise en ligne'),
      value: say('Tuesday, never on a Friday.', 'Le mardi, jamais un vendredi.'),
    })
  }
}
export default seed
