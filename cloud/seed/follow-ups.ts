import type { PellInitiative } from '../../renderer/api/pell-follow-up.ts'
import { followUps, initiatives, settingsOf, watches, type InitiativeRow } from '../chat/follow-ups.ts'
import { newMessage } from '../chat/chat.ts'
import type { Cloud } from '../server/cloud.ts'
import { workspaces } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { pickIn } from '../server/words.ts'
import { agentUserId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'

interface Line
  extends Pick<PellInitiative, 'category' | 'state'>, Partial<Pick<PellInitiative, 'importance' | 'canAct'>> {
  card: 'checkout' | 'search' | 'pricing' | 'crash'
  title: Both
  detail: Both
  reason: Both
  ask?: { kind: 'answer' | 'resume' | 'review'; choices?: Both[] }
  resolution?: Both
}

/** One of each state and of each way to react. */
const LINES: Line[] = [
  {
    card: 'checkout',
    category: 'attention',
    state: 'waiting_user',
    importance: 'urgent',
    title: ['Which payment provider shall the checkout use?', 'Quel prestataire de paiement pour le panier ?'],
    detail: [
      'The work on the checkout stands still until this is decided.\nTwo offers are on the card.',
      "Le travail sur le panier est arrêté tant que ce n'est pas décidé.\nDeux offres sont sur la carte.",
    ],
    reason: ['Open for three days', 'Sans réponse depuis trois jours'],
    ask: {
      kind: 'answer',
      choices: [
        ['The cheaper one', 'Le moins cher'],
        ['The faster one', 'Le plus rapide'],
      ],
    },
  },
  {
    card: 'crash',
    category: 'agents',
    state: 'active',
    canAct: true,
    title: ['The run on the crash was stopped', "L'exécution sur le plantage a été arrêtée"],
    detail: ['An agent can go on where it ended.', "Un agent peut reprendre là où elle s'est arrêtée."],
    reason: ['Stopped without a result', 'Arrêtée sans résultat'],
    ask: { kind: 'resume' },
  },
  {
    card: 'search',
    category: 'delivery',
    state: 'active',
    title: ['The report on the search waits for a review', 'Le rapport sur la recherche attend une relecture'],
    detail: ['It was delivered yesterday.', 'Il a été livré hier.'],
    reason: ['You asked for it', "Vous l'aviez demandé"],
    ask: { kind: 'review' },
  },
  {
    card: 'pricing',
    category: 'planning',
    state: 'snoozed',
    canAct: true,
    title: ['The pricing page is due in two days', 'La page des tarifs est due dans deux jours'],
    detail: ['Nobody has begun.', "Personne n'a commencé."],
    reason: ['Due soon, not begun', 'Échéance proche, rien de commencé'],
  },
  {
    card: 'checkout',
    category: 'collaboration',
    state: 'resolved',
    title: ['Marc asked you something in the general channel', 'Marc vous a posé une question dans le salon général'],
    detail: ['He wanted to know the date.', 'Il voulait connaître la date.'],
    reason: ['A question to you', 'Une question pour vous'],
    resolution: ['You answered in the channel.', 'Vous avez répondu dans le salon.'],
  },
  {
    card: 'pricing',
    category: 'watch',
    state: 'dismissed',
    title: ['The pricing page has a new text', 'La page des tarifs a un nouveau texte'],
    detail: ['Two paragraphs were added.', 'Deux paragraphes ont été ajoutés.'],
    reason: ['You watch this card', 'Vous suivez cette carte'],
  },
]

export const needs = ['directory']

const sowLine = (cloud: Cloud, place: SeedPlace, { card: name, ask, resolution, ...line }: Line, id: string) => {
  const say = pickIn(place.language)
  const card = place.cards[name]
  const { slug } = workspaces(cloud).get(place.workspaceId)!
  return initiatives(cloud).add({
    id,
    workspaceId: place.workspaceId,
    userId: PEOPLE.ada,
    requestKey: null,
    importance: 'normal',
    canAct: false,
    ...line,
    title: say(line.title),
    detail: say(line.detail),
    reason: say(line.reason),
    requiresAnswer: ask?.kind === 'answer',
    ...(ask && { interaction: { kind: ask.kind, choices: (ask.choices ?? []).map(say), version: '1' } }),
    href: `/o/acme/w/${slug}/projects/${card.project.id}?card=${card.id}`,
    ...(resolution && { resolution: say(resolution) }),
    ...(line.state === 'snoozed' && { snoozedUntil: daysFromNow(1) }),
    evidence: [{ type: 'card', id: card.id }],
    confidence: line.category === 'planning' ? 'estimate' : 'verified',
  })
}

/** What Pell follows for Ada, told in their private conversation, and once as it stood before. */
const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = pickIn(place.language)
    const id = (number: number) => seedId(70, number + (place.language === 'fr' ? 100 : 0))
    const person = { workspaceId: place.workspaceId, userId: PEOPLE.ada }
    settingsOf(cloud, person).lastScanAt = daysFromNow(0, 8)
    const rows = LINES.map((line, at) => sowLine(cloud, place, line, id(at)))
    const before: InitiativeRow = { ...rows[4]!, state: 'waiting_user' }
    followUps(cloud).add({ id: id(50), initiative: before })
    const tell = (createdAt: string, more: object) =>
      newMessage(cloud, {
        conversationId: seedId(21, 31 + (place.language === 'fr' ? 100 : 0)),
        senderUserId: agentUserId(place, 'pell'),
        senderType: 'agent',
        contentText: '',
        metadata: { kind: 'pell_proactive', ...more },
        createdAt,
      })
    tell(daysFromNow(-1, 10), { initiativeId: before.id, followUpId: id(50) })
    tell(daysFromNow(-1, 11), { initiativeId: before.id, digest: true })
    // What is urgent is said a second time.
    for (const [at, row] of [...rows.slice(0, 3), rows[0]!].entries())
      tell(daysFromNow(0, 6 + at), { initiativeId: row.id })
    watches(cloud).add({
      ...person,
      id: id(60),
      requestKey: null,
      title: place.cards.pricing.title,
      instruction: say(['Tell me when the text changes.', 'Préviens-moi quand le texte change.']),
      enabled: true,
    })
  }
}
export default seed
