/*
 * Gives the seeded workspaces a set of agent memories in their own language. The seed writes the
 * same lines for every place, deriving ids, age, use and confidence from a line's position and
 * status, and afterwards links the two memories that contradict each other. That second step finds
 * its rows again through `idOf`, so both must have been added first.
 */
import type { MemoryHorizon, MemoryKind, MemoryStatus } from '../../renderer/api/memory.ts'
import { addMemory, memories } from '../agents/memory.ts'
import type { Seed } from '../server/seeds.ts'
import { agentConfigId, type SeedAgent } from './agents.ts'
import { daysFromNow } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'

/**
 * A null agent stands for a memory that a person entered: it is stored with the source `manual`,
 * without evidence and never as distilled.
 */
type Line = [
  agent: SeedAgent | null,
  status: MemoryStatus,
  kind: MemoryKind,
  horizon: MemoryHorizon,
  en: [title: string, value: string],
  fr: [title: string, value: string],
]

/**
 * Order carries meaning here. The first line is pinned, later ones count as older and more often
 * used, and the line with the status `conflicted` must be followed directly by the one it
 * contradicts. Inserting a line shifts the ids of all that come after it.
 */
const LINES: Line[] = [
  [
    null,
    'confirmed',
    'team_rule',
    'long_term',
    ['No releases on Fridays', 'Whatever is ready on Friday goes out on Monday.'],
    ['Pas de mise en ligne le vendredi', 'Ce qui est prêt le vendredi sort le lundi.'],
  ],
  [
    null,
    'confirmed',
    'preference',
    'long_term',
    ['Short answers first', 'Begin with the answer; reasons follow when somebody asks.'],
    ["La réponse d'abord", 'Commence par la réponse, les raisons viennent si on les demande.'],
  ],
  [
    null,
    'active',
    'project_state',
    'short_term',
    ['The relaunch is planned for next month', 'The date depends on the new payment provider.'],
    ['La refonte est prévue pour le mois prochain', 'La date dépend du nouveau prestataire de paiement.'],
  ],
  [
    'quill',
    'confirmed',
    'code_convention',
    'long_term',
    ['Prices are whole cents', 'Never store a price as a decimal number.'],
    ['Les prix sont en centimes', 'Ne jamais stocker un prix avec une virgule.'],
  ],
  [
    'quill',
    'active',
    'architecture',
    'medium_term',
    ['Search runs in its own service', 'The shop asks it through the gateway, never directly.'],
    ['La recherche est un service à part', 'La boutique passe par la passerelle, jamais en direct.'],
  ],
  [
    'quill',
    'draft',
    'issue_pattern',
    'medium_term',
    ['Flaky test of the basket', 'It fails when the clock changes between two steps.'],
    ['Test instable du panier', "Il échoue quand l'heure change entre deux étapes."],
  ],
  [
    'patch',
    'active',
    'issue_pattern',
    'medium_term',
    ['Crashes follow large photos', 'Photos above 40 megapixels use up the memory of older phones.'],
    ['Les plantages suivent les grandes photos', 'Au-delà de 40 mégapixels, la mémoire des vieux téléphones déborde.'],
  ],
  [
    'patch',
    'draft',
    'fact',
    'short_term',
    ['The staging server restarts at noon', 'Measurements around noon say nothing.'],
    ['Le serveur de test redémarre à midi', 'Les mesures vers midi ne disent rien.'],
  ],
  [
    'scout',
    'confirmed',
    'decision',
    'long_term',
    ['Sources are quoted in full', 'A link alone is not enough: quote the sentence.'],
    ['Les sources sont citées en entier', 'Un lien ne suffit pas : cite la phrase.'],
  ],
  [
    'scout',
    'conflicted',
    'fact',
    'medium_term',
    ['Northwind pays within 30 days', 'So it stands in the contract of last year.'],
    ['Marceau paie sous 30 jours', "C'est écrit dans le contrat de l'an dernier."],
  ],
  [
    'scout',
    'active',
    'fact',
    'medium_term',
    ['Northwind pays within 60 days', 'So it stands in the mail of their accountant.'],
    ['Marceau paie sous 60 jours', "C'est écrit dans l'e-mail de leur comptable."],
  ],
  [
    'relay',
    'active',
    'preference',
    'medium_term',
    ['Customers are addressed by first name', 'Except in the dispute, where it is the last name.'],
    ['On appelle les clients par leur prénom', 'Sauf dans le litige, où on utilise le nom.'],
  ],
  [
    'relay',
    'deprecated',
    'workflow',
    'short_term',
    ['Answer within an hour', 'Was true while the campaign ran.'],
    ["Répondre dans l'heure", "C'était vrai pendant la campagne."],
  ],
  [
    'compass',
    'active',
    'risk',
    'short_term',
    ['The payment provider is late', 'Their test access came two weeks later than promised.'],
    ['Le prestataire de paiement est en retard', "L'accès de test est arrivé deux semaines trop tard."],
  ],
]

/**
 * English memories are numbered from 1, French ones from 101, so the 14 lines become 1 to 14 and
 * 101 to 114. The ranges stay apart up to 100 lines. Only the language separates them: two places
 * with the same language would get the same ids.
 */
const numberOf = (place: SeedPlace, at: number) => at + (place.language === 'fr' ? 101 : 1)
/**
 * Used for writing and for looking up, so that the links below find exactly the rows that were
 * added.
 */
const idOf = (place: SeedPlace, at: number) => seedId(15, numberOf(place, at))

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    LINES.forEach(([agent, status, kind, horizon, en, fr], at) => {
      const [title, value] = place.language === 'fr' ? fr : en
      const number = numberOf(place, at)
      // Agent memories at even positions count as distilled, which are 4, 6, 8, 10 and 12, and
      // only these get a reason and a trigger. The same condition stands twice and must be changed
      // in both places. Position 4, for instance, was used four times, was updated four days ago
      // and has evidence from the day before that. Confidence depends on status alone: 0.95 when
      // confirmed, 0.55 as a draft, otherwise 0.75.
      addMemory(cloud, {
        id: idOf(place, at),
        workspaceId: place.workspaceId,
        agentConfigId: agent && agentConfigId(place, agent),
        title,
        value,
        kind,
        horizon,
        status,
        pinned: at === 0,
        distilled: agent !== null && at % 2 === 0,
        source: agent ? 'agent' : 'manual',
        confidence: status === 'confirmed' ? 0.95 : status === 'draft' ? 0.55 : 0.75,
        usageCount: at,
        updatedAt: daysFromNow(-at),
        ...(agent &&
          at % 2 === 0 && {
            distillationReason: place.language === 'fr' ? 'Revenu dans deux missions' : 'Came up in two missions',
            distillationTrigger: 'mission_completed',
          }),
        tags: [kind.replace('_', ' ')],
        evidences: agent
          ? [{ id: `${number}-1`, type: 'mission', createdAt: daysFromNow(-at - 1), quote: value, sourceLabel: title }]
          : [],
      })
    })
    // One of the two counts until somebody settles it.
    const contradicted = LINES.findIndex(([, status]) => status === 'conflicted')
    // The conflicted line is at position 9, so its partner is at 10; in English these are the
    // numbers 10 and 11. This needs a conflicted line that is not the last one.
    const [one, other] = [contradicted, contradicted + 1].map((at) => memories(cloud).get(idOf(place, at)))
    // Each side names the other, with opposite directions, so the conflict can be followed from
    // both memories. The links are set on the fetched rows themselves, without a further call to
    // store them.
    one!.links = [{ type: 'conflicts', direction: 'outgoing', memoryId: other!.id }]
    other!.links = [{ type: 'conflicts', direction: 'incoming', memoryId: one!.id }]
  }
}
export default seed
