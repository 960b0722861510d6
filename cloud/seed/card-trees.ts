/*
 * Grows card trees of several levels in the app project of each place, adds a mind map view, and
 * fills the archive with 120 cards. The trees hang on cards that the project seed has already
 * made, found by a known id or by title. Subtasks are tied to their parent alone, while the other
 * archived cards are also placed in a column. The large seed does the same kind of cutting up on
 * the first 200 cards of the large project.
 */
import { addCard, cards, cardsOf } from '../projects/cards.ts'
import { columnsOfScope, defaultScopeOf } from '../projects/projects.ts'
import { relations } from '../projects/relations.ts'
import { scopeTasks, scopeViews } from '../projects/scopes.ts'
import type { Cloud } from '../server/cloud.ts'
import type { Seed } from '../server/seeds.ts'
import { pickIn } from '../server/words.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, type SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'
import { LARGE_PROJECT } from './projects.ts'

/** Work that is cut into parts of parts, and what a team has put away: both in the project of the app. */
export const needs = ['projects']

/**
 * The steps are later addressed by their place in one flat list across all parts, 0 to 12. Adding
 * or moving a step therefore changes which cards the relations connect.
 */
const OFFLINE: [part: Both, ...steps: Both[]][] = [
  [
    ['Store drafts on the phone', 'Enregistrer les brouillons sur le téléphone'],
    ['Choose the storage', 'Choisir le stockage'],
    ['Encrypt the drafts', 'Chiffrer les brouillons'],
    ['Clear out after 30 days', 'Vider après 30 jours'],
  ],
  [
    ['Send them once it is back', 'Les envoyer au retour du réseau'],
    ['Queue in order', 'Garder l’ordre d’envoi'],
    ['Try again after errors', 'Réessayer après une erreur'],
    ['Say what was sent', 'Dire ce qui est parti'],
  ],
  [
    ['Two people, one draft', 'Deux personnes, un brouillon'],
    ['Show both versions', 'Montrer les deux versions'],
    ['Keep the newer text', 'Garder le texte le plus récent'],
    ['Undo for a day', 'Annuler pendant un jour'],
  ],
  [
    ['Try it on real trips', 'L’essayer sur de vrais trajets'],
    ['Train with tunnels', 'Train avec tunnels'],
    ['Ferry without signal', 'Ferry sans réseau'],
    ['Old phone, full disk', 'Vieux téléphone, disque plein'],
    ['A week at sea', 'Une semaine en mer'],
  ],
]
const LANGUAGES: Both[] = [
  ['English', 'anglais'],
  ['French', 'français'],
  ['German', 'allemand'],
  ['Spanish', 'espagnol'],
  ['Italian', 'italien'],
  ['Dutch', 'néerlandais'],
  ['Danish', 'danois'],
  ['Polish', 'polonais'],
  ['Greek', 'grec'],
  ['Finnish', 'finnois'],
  ['Czech', 'tchèque'],
  ['Portuguese', 'portugais'],
]
const PUT_AWAY: Both[] = [
  ['Measure the battery on', 'Mesurer la batterie sur'],
  ['Photograph the screens of', 'Photographier les écrans de'],
  ['Write to the testers of', 'Écrire aux testeurs de'],
  ['Check the map on', 'Vérifier la carte sur'],
  ['Collect the crashes of', 'Réunir les plantages de'],
  ['Try the keyboard on', 'Essayer le clavier sur'],
]
/**
 * With every tenth card a subtask, this makes 12 subtasks and 108 cards on the board.
 */
const ARCHIVED = 120
const SUBTASK_EVERY = 10

function sowTrees(cloud: Cloud, place: SeedPlace) {
  const say = pickIn(place.language)
  const projectId = place.app.id
  const creatorId = PEOPLE.ada
  const scopeId = defaultScopeOf(cloud, projectId)!.id
  // Numbers 0, 3, 6 and so on are done and the rest open. The parts are passed 1 and so stay open,
  // while the first step of each part is done.
  const add = (parentTaskId: string, title: Both, at: number) =>
    addCard(cloud, { projectId, parentTaskId, creatorId, title: say(title), status: at % 3 ? 'open' : 'done' })
  // Creates each part before its steps, which need its id, and returns the steps without the
  // parts.
  const steps = OFFLINE.flatMap(([part, ...titles]) => {
    const { id } = add(place.cards.offline.id, part, 1)
    return titles.map((title, at) => add(id, title, at))
  })
  const relate = (from: number, to: number, type: 'blocks' | 'related_to' | 'duplicates') =>
    relations(cloud).add({ projectId, fromCardId: steps[from]!.id, toCardId: steps[to]!.id, type })
  // “Try again after errors” (4) blocks “Ferry without signal” (10). Below, “Clear out after 30
  // days” (2) is related to 4, and “Train with tunnels” (9) duplicates 10.
  relate(4, 10, 'blocks')
  relate(2, 4, 'related_to')
  relate(9, 10, 'duplicates')

  // Found by its wording in either language. If that title is reworded in the project seed,
  // nothing matches and the next line throws.
  const texts = cardsOf(cloud, projectId).find(({ title }) => /both app stores|les deux boutiques/.test(title))!
  for (const [at, language] of LANGUAGES.entries()) add(texts.id, language, at)
  scopeViews(cloud).add({
    scopeId,
    name: say(['Mind map', 'Carte mentale']),
    type: 'mindmap',
    isDefault: false,
    settings: {},
  })

  const board = columnsOfScope(cloud, scopeId)
  for (let at = 0; at < ARCHIVED; at++) {
    // Tied to the crash card further down and given no column.
    const isSubtask = at % SUBTASK_EVERY === 0
    // Six phrases over 120 cards give the numbers 1 to 20: card 7 becomes “Photograph the screens
    // of Tern 2”. The differing remainders vary which cards have a description, a priority or a
    // due date. The slice keeps the date without the time.
    const { id: taskId } = addCard(cloud, {
      projectId,
      creatorId,
      title: `${say(PUT_AWAY[at % PUT_AWAY.length]!)} Tern ${1 + Math.floor(at / PUT_AWAY.length)}`,
      description: at % 4 ? '' : say(['No longer needed since the beta.', 'Inutile depuis la bêta.']),
      status: at % 5 ? 'cancelled' : 'open',
      archived: true,
      parentTaskId: isSubtask ? place.cards.crash.id : null,
      priority: at % 7 ? null : 'low',
      dueDate: at % 6 ? null : daysFromNow(-30 - at).slice(0, 10),
      createdAt: daysFromNow(-200 - at),
      updatedAt: daysFromNow(-20 - at),
    })
    // Cards are dealt to the columns in turn, which needs a board with at least one column.
    if (!isSubtask) scopeTasks(cloud).add({ scopeId, taskId, columnId: board[at % board.length]!.id, order: 0 })
  }
}

const LARGE_PARENTS = 200
const PARTS = 4

/** A map of thousands of cards, some of which are cut into parts. */
export const large: Seed = (cloud) => {
  const { id: projectId } = LARGE_PROJECT
  // The slice is a list of its own, so the cards added in the loop are not cut up in turn. Each
  // parent gets four parts and one step below the first part, up to 1000 new cards.
  const own = cards(cloud).of('projectId', projectId).slice(0, LARGE_PARENTS)
  for (const [number, { id }] of own.entries()) {
    const add = (parentTaskId: string, title: string) =>
      addCard(cloud, { projectId, parentTaskId, creatorId: PEOPLE.ada, title })
    // The second number is that of the parent, not a total: the third card gets “Part 1 of 3” to
    // “Part 4 of 3”.
    const parts = Array.from({ length: PARTS }, (_, at) => add(id, `Part ${at + 1} of ${number + 1}`))
    add(parts[0]!.id, `First step of ${number + 1}`)
  }
  const scopeId = defaultScopeOf(cloud, projectId)!.id
  scopeViews(cloud).add({ scopeId, name: 'Mind map', type: 'mindmap', isDefault: false, settings: {} })
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) sowTrees(cloud, place)
}
export default seed
