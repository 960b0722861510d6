/*
 * Holds the texts and states from which the cockpit of each place is sown, in English and French.
 * The tables refer to one another by position: to-dos, insights and blocked missions name a
 * mission by its index in MISSIONS, so a line put in the middle shifts those references. People,
 * agents, cards and projects appear as short keys that are resolved per place when sowing. HISTORY
 * is a pattern that is gone through several times, and the first word of an event type decides
 * what kind of record the event is about.
 */
import type {
  CockpitMissionStatus,
  PilotageDecision,
  PilotageInsight,
  PilotageTodo,
} from '../../renderer/api/pilotage-records.ts'
import type { SeedAgent } from './agents.ts'
import type { SeedPlace } from './plan.ts'
import type { Both, Who } from './project-lines.ts'

/** What the seeded cockpits speak of, in both languages. */
interface MissionLine {
  /**
   * Becomes the objective of the mission, and is repeated in the metadata of the events about it.
   */
  text: Both
  /**
   * Has side effects when sown: a done mission also gets a closing text, and a blocked one counts
   * as last changed two days ago.
   */
  status: CockpitMissionStatus
  /**
   * The first one becomes the lead, the others contributors. An empty list gives a mission without
   * assignees.
   */
  who: Who[]
  module?: Both
  /**
   * Links the card and also the project of that card, so a line with a card needs no project.
   */
  card?: keyof SeedPlace['cards']
  /**
   * Read when there is no card; with both set, the project of the card wins.
   */
  project?: 'web' | 'app' | 'customers' | 'dispute'
  /**
   * Switches the status mode from manual to projected. The status above is stored in either case.
   */
  isProjected?: true
  reason?: Both
  /**
   * Positions in MISSIONS, which become mission ids. The relaunch has [0, 2] and so waits for the
   * checkout and the price page.
   */
  blockedBy?: number[]
  /**
   * Left out means that the mission belongs to the sprint; the one value it can take, false, takes
   * it out.
   */
  isInSprint?: false
  /** The cards whose agent runs it was the reason for. */
  runsOn?: (keyof SeedPlace['cards'])[]
  /**
   * Give at least 1: a zero counts as not trashed, since the value is tested for truth before it
   * becomes a date.
   */
  trashedDaysAgo?: number
  /**
   * The two texts at the end are gathered into one title pair. A resolved entry also receives a
   * short answer; open and dismissed ones have none.
   */
  asks?: [kind: 'blocker' | 'question', status: 'open' | 'resolved' | 'dismissed', ...title: Both][]
}

const SHOP: Both = ['Shop', 'Boutique']
export const MISSIONS: MissionLine[] = [
  {
    text: ['Bring the checkout down to three steps', 'Ramener le panier à trois étapes'],
    status: 'blocked',
    who: ['marc', 'lea'],
    module: SHOP,
    card: 'checkout',
    reason: ['Nobody has chosen the payment provider.', "Personne n'a choisi le prestataire de paiement."],
    asks: [
      ['question', 'open', 'Which payment provider do we take?', 'Quel prestataire de paiement prenons-nous ?'],
      ['blocker', 'open', 'The contract is not signed', "Le contrat n'est pas signé"],
      ['question', 'resolved', 'May guests buy without an account?', 'Peut-on acheter sans compte ?'],
    ],
  },
  {
    text: ['Let the search forgive typos', 'Une recherche qui tolère les fautes'],
    status: 'in_progress',
    who: ['nora', 'quill'],
    module: SHOP,
    card: 'search',
  },
  {
    text: ['Open the new price page', 'Ouvrir la nouvelle page des tarifs'],
    status: 'in_progress',
    who: ['ada', 'scribe'],
    module: SHOP,
    card: 'pricing',
    blockedBy: [0],
  },
  {
    text: ['Relaunch the website before the spring', 'Refondre le site avant le printemps'],
    status: 'in_progress',
    who: ['ada'],
    project: 'web',
    runsOn: ['pricing'],
    isProjected: true,
    blockedBy: [0, 2],
  },
  {
    text: ['Stop the crash with turned photos', 'Réparer le plantage des photos tournées'],
    status: 'in_progress',
    who: ['patch'],
    module: ['App', 'Application'],
    card: 'crash',
  },
  {
    text: ['Bring out version 2.0 of the app', "Publier la version 2.0 de l'application"],
    status: 'to_launch',
    who: [],
    project: 'app',
    runsOn: ['crash'],
  },
  {
    text: ['Keep drafts without a connection', 'Garder les brouillons hors connexion'],
    status: 'to_launch',
    who: ['marc'],
    module: ['App', 'Application'],
    card: 'offline',
  },
  {
    text: ['Make the first week of a customer easy', "Faciliter la première semaine d'un client"],
    status: 'in_progress',
    who: ['lea', 'relay'],
    project: 'customers',
    asks: [
      ['question', 'open', 'Who calls a customer who stays silent?', 'Qui appelle un client silencieux ?'],
      ['blocker', 'open', 'The old e-mails can’t be switched off', 'Les anciens e-mails ne s’arrêtent pas'],
      ['question', 'resolved', 'Does the checklist need a date?', 'Faut-il une date à la liste ?'],
    ],
  },
  {
    text: ['Settle the dispute about the deliveries', 'Régler le litige des livraisons'],
    status: 'blocked',
    who: ['marc'],
    project: 'dispute',
    reason: ['The lawyer is on holiday until Monday.', "L'avocate est en congé jusqu'à lundi."],
    asks: [['question', 'dismissed', 'Do we offer a discount?', 'Proposons-nous une remise ?']],
  },
  {
    text: ['Show what the makers do', 'Montrer le travail des artisans'],
    status: 'to_launch',
    who: ['lea'],
    isInSprint: false,
  },
  {
    text: ['Move the pictures to the new library', 'Déplacer les images dans la nouvelle médiathèque'],
    status: 'done',
    who: ['lea', 'scout'],
  },
  {
    text: ['Two factors for everybody', 'Deux facteurs pour tout le monde'],
    status: 'done',
    who: ['iris'],
    isInSprint: false,
  },
  { text: ['A newsletter every day', 'Une lettre chaque jour'], status: 'to_launch', who: [], trashedDaysAgo: 3 },
  {
    text: ['Print a catalogue', 'Imprimer un catalogue'],
    status: 'in_progress',
    who: ['lea'],
    project: 'web',
    trashedDaysAgo: 26,
  },
  {
    text: ['Send a gift to new customers', 'Envoyer un cadeau aux nouveaux clients'],
    status: 'to_launch',
    who: [],
    project: 'customers',
    trashedDaysAgo: 1,
  },
]

/**
 * The second entry is a position in MISSIONS, or null for a to-do that stands alone; 7 is the
 * first week of a customer. The own position sets the age in days and the assignee: multiples of
 * three have nobody, the rest go to Marc or Lea in turn. Blocked lines receive a reason when sown.
 */
export const TODOS: [status: PilotageTodo['status'], mission: number | null, ...label: Both][] = [
  ['todo', 0, 'Compare the fees of the three providers', 'Comparer les frais des trois prestataires'],
  ['blocked', 0, 'Sign the contract', 'Signer le contrat'],
  ['done', 0, 'Draw the three steps', 'Dessiner les trois étapes'],
  ['in_progress', 1, 'Try the search with real words', 'Essayer la recherche avec de vrais mots'],
  ['done', 1, 'Collect words with typos', 'Rassembler des mots mal écrits'],
  ['todo', 2, 'Let Lea read the text', 'Faire relire le texte par Lea'],
  ['todo', 2, 'Ask two customers', 'Interroger deux clients'],
  ['in_progress', 4, 'Find a telephone that crashes', 'Trouver un téléphone qui plante'],
  ['todo', 7, 'Count the questions of the first week', 'Compter les questions de la première semaine'],
  ['done', 7, 'Rewrite the first e-mail', 'Réécrire le premier e-mail'],
  ['todo', null, 'Book the room for the retrospective', 'Réserver la salle pour la rétrospective'],
  ['todo', null, 'Renew the certificate of the shop', 'Renouveler le certificat de la boutique'],
  ['blocked', null, 'Order new business cards', 'Commander de nouvelles cartes de visite'],
  ['done', null, 'Water the plants', 'Arroser les plantes'],
]

/**
 * Whatever is no longer proposed is recorded as decided by Ada, as many days ago as its position
 * says, and created two days before that. The newsletter decision at position 3 was thus made
 * three days ago and proposed five days ago. A null impact stays null.
 */
export const DECISIONS: [status: PilotageDecision['status'], title: Both, impact: Both | null][] = [
  [
    'proposed',
    ['Take the payment provider that Marc tested', 'Prendre le prestataire que Marc a testé'],
    [
      'Frees the checkout and the price page. 0.4 % more per sale.',
      'Débloque le panier et les tarifs. 0,4 % de plus par vente.',
    ],
  ],
  [
    'proposed',
    ['Give up the old app in June', "Abandonner l'ancienne application en juin"],
    ['Forty customers still use it.', "Quarante clients l'utilisent encore."],
  ],
  ['proposed', ['Answer customers within a day', 'Répondre aux clients sous un jour'], null],
  ['validated', ['No newsletter on Sundays', 'Pas de lettre le dimanche'], null],
  [
    'validated',
    ['Search runs in the database', 'La recherche tourne dans la base'],
    ['No new service.', 'Aucun nouveau service.'],
  ],
  ['rejected', ['Print a catalogue', 'Imprimer un catalogue'], ['Too dear.', 'Trop cher.']],
  ['superseded', ['Five steps in the checkout', 'Cinq étapes dans le panier'], null],
]

/**
 * Names its target by a mission position or by an agent, never both in the lines below. With
 * neither, no target id is stored, as for the sprint. These two keys are resolved and don't reach
 * the stored row.
 */
type InsightLine = [
  Pick<PilotageInsight, 'type' | 'severity' | 'targetType' | 'action'> & { at?: number; agent?: SeedAgent },
  title: Both,
  text: Both,
  impact?: Both,
]
/**
 * The severity is used a second time as the confidence. The label of an action is replaced by a
 * translated one when the insight is sown, so the one written here isn't shown.
 */
export const INSIGHTS: InsightLine[] = [
  [
    { type: 'risk', severity: 'high', targetType: 'mission', at: 0 },
    ['The checkout has stood still for two days', 'Le panier est à l’arrêt depuis deux jours'],
    [
      'Two objectives wait for it, and the sprint ends next week.',
      'Deux objectifs en dépendent, et le sprint finit la semaine prochaine.',
    ],
    ['The relaunch moves by as many days as this one.', 'La refonte recule d’autant de jours.'],
  ],
  [
    { type: 'warning', severity: 'medium', targetType: 'agent', agent: 'patch' },
    ['Patch needs several tries', 'Rustine s’y reprend à plusieurs fois'],
    ['A third of its last runs did not reach their objective.', 'Un tiers de ses dernières missions n’a pas abouti.'],
  ],
  [
    { type: 'prediction', severity: 'medium', targetType: 'sprint' },
    [
      'The sprint will probably end with two open objectives',
      'Le sprint finira sans doute avec deux objectifs ouverts',
    ],
    [
      'At the pace of this week, six of eight will be done.',
      'Au rythme de cette semaine, six sur huit seront terminés.',
    ],
  ],
  [
    { type: 'suggestion', severity: 'low', action: { type: 'generate_briefing', label: '', payload: {} } },
    ['Nobody has read a briefing this week', 'Personne n’a lu de synthèse cette semaine'],
    ['It takes a minute and names what waits for you.', 'Cela prend une minute et dit ce qui t’attend.'],
  ],
]

/**
 * The schedules are cron expressions: minute, hour, day of the month, month, weekday. Compass runs
 * at eight from Monday to Friday, Scout on Mondays at seven, and Relay would run each half hour
 * from 8:00 to 18:30 on weekdays if it were enabled.
 */
export const ORDERS: [agent: SeedAgent, schedule: string, enabled: boolean, ...text: Both][] = [
  ['compass', '0 8 * * 1-5', true, 'Say each morning what is late', 'Dire chaque matin ce qui est en retard'],
  ['scout', '0 7 * * 1', true, 'Look at the prices of the others on Mondays', 'Regarder les prix des autres le lundi'],
  ['relay', '*/30 8-18 * * 1-5', false, 'Sort the inbox', 'Trier la boîte de réception'],
]

/** What happened again and again over the last weeks, by whom and to which objective. */
export const HISTORY: [eventType: string, who: Who, metadata?: Record<string, string>][] = [
  ['mission_status_changed', 'marc', { fromStatus: 'in_progress', toStatus: 'blocked' }],
  ['agent_mission_completed', 'scout'],
  ['todo_completed', 'nora'],
  ['mission_updated', 'ada'],
  ['agent_mission_needs_input', 'patch', { runtimeStatus: 'awaiting_approval' }],
  ['decision_validated', 'ada'],
  ['assignee_added', 'ada'],
  ['agent_launched', 'lea'],
  ['mission_status_changed', 'nora', { fromStatus: 'to_launch', toStatus: 'in_progress' }],
  ['agent_mission_failed', 'patch'],
  ['todo_created', 'lea'],
  ['proposal_created', 'relay'],
  ['standing_order_triggered', 'compass'],
  ['mission_created', 'ada'],
]
