/*
 * Opens a channel in each place where agents offer to use tools, with one offer for each outcome,
 * and adds a finished guide to a separate conversation. The messages are dated backwards from now
 * and fit together: a welcome 65 minutes ago, the offers from 60 to 28 minutes ago, and a closing
 * question 15 minutes ago. An offer travels inside its chat message; one that is still pending is
 * also stored as a proposal. Wording is picked by the language of the place, and French ids lie
 * 100 above the English ones.
 */
import type { ToolProposal } from '../../renderer/api/missions.ts'
import { proposals } from '../agents/proposals.ts'
import { newMessage, openConversation } from '../chat/chat.ts'
import type { Cloud } from '../server/cloud.ts'
import type { Seed } from '../server/seeds.ts'
import { pickIn } from '../server/words.ts'
import { agentUserId, type SeedAgent } from './agents.ts'
import { PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'

/**
 * The channel is put into a category, and the guide into a conversation, that are not created
 * here.
 */
export const needs = ['chat']

/**
 * One line of the script: who offers what, in which words, and how it ended. `reason`, `input` and
 * `error` may be missing; the failed mail, for instance, has an error but no input.
 */
interface Offer {
  who: SeedAgent
  says: Both
  toolId: string
  status: ToolProposal['status']
  description: Both
  reason?: Both
  /**
   * A value is either one text in two languages or a list of such texts, which `inputOf` tells
   * apart.
   */
  input?: Record<string, Both | Both[]>
  error?: string
}

/** A tool of each kind, and each way in which an offer can end. */
const OFFERS: Offer[] = [
  {
    who: 'scout',
    says: ['I have the comparison of the prices.', "J'ai la comparaison des tarifs."],
    toolId: 'create_mission_document',
    status: 'approved',
    description: ['Write the document', 'Rédiger le document'],
    input: {
      // One of the seeded documents.
      title: ['Five price pages compared', 'Cinq pages de tarifs comparées'],
      docType: ['report', 'rapport'],
      content: [
        'Those with few plans and open prices are understood fastest.',
        'Peu d’offres et des prix affichés : c’est ce qui se comprend le plus vite.',
      ],
    },
  },
  {
    who: 'patch',
    says: ['This fault returns every month. I would write down how to find it.', 'Ce défaut revient chaque mois.'],
    toolId: 'create_skill',
    status: 'rejected',
    description: ['Create the skill “Voucher checks”', 'Créer la compétence « Contrôle des bons »'],
    input: {
      name: ['Voucher checks', 'Contrôle des bons'],
      slug: ['voucher-checks', 'controle-bons'],
      category: ['Quality', 'Qualité'],
      description: ['Which vouchers to try before each release.', 'Quels bons essayer avant chaque version.'],
    },
  },
  {
    who: 'relay',
    says: ['Somebody should look after the press alone.', "Quelqu'un devrait ne s'occuper que de la presse."],
    toolId: 'create_agent',
    status: 'expired',
    description: ['Create the agent “Press”', "Créer l'agent « Presse »"],
    input: {
      name: ['Press', 'Presse'],
      slug: ['press', 'presse'],
      autonomyMode: ['approval', 'approval'],
      description: ['Answers journalists within a day.', 'Répond aux journalistes dans la journée.'],
    },
  },
  {
    who: 'relay',
    says: ['The customer waits for the date.', 'Le client attend la date.'],
    toolId: 'send_email',
    status: 'failed',
    description: ['Send the date to Northwind', 'Envoyer la date à Marceau'],
    error: 'SMTP 550: mailbox unavailable',
  },
  {
    who: 'patch',
    says: [
      'The call gave three tasks that nobody has written down.',
      "L'appel a donné trois tâches que personne n'a notées.",
    ],
    toolId: 'create_cards_bulk',
    status: 'pending',
    description: ['Create three cards', 'Créer trois cartes'],
    reason: ['They were agreed in the call of this morning', "Elles ont été décidées dans l'appel de ce matin"],
    input: {
      cards: [
        ['Ask the printer for a date', "Demander une date à l'imprimeur"],
        ['Order new labels', 'Commander de nouvelles étiquettes'],
        ['Tell the shop in Lyon', 'Prévenir la boutique de Lyon'],
      ],
    },
  },
]

/**
 * Computed at each call, so the chat looks recent whenever the seed runs.
 */
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

/**
 * Turns one line of OFFERS into a proposal and the message that shows it. `at` is the position in
 * the list and sets both the id and the time, so reordering the lines changes both.
 */
function offer(cloud: Cloud, place: SeedPlace, conversationId: string, line: Offer, at: number) {
  const say = pickIn(place.language)
  // A pair begins with a string, a list begins with another pair. The title “Five price pages
  // compared” thus becomes plain text, and the three cards become a list of objects such as {
  // title: 'Order new labels' }. An empty list would be taken for a pair.
  const inputOf = (value: Both | Both[]) =>
    Array.isArray(value[0]) ? (value as Both[]).map((title) => ({ title: say(title) })) : say(value as Both)
  // Eight minutes apart: 60, 52, 44, 36 and 28 minutes ago. A seventh offer would be dated 12
  // minutes ago, after the closing question of the channel.
  const createdAt = minutesAgo(60 - at * 8)
  // Message and stored proposal are made from this one object, so id, status and time agree. The
  // ids run from 10 to 14 in English and from 110 to 114 in French.
  const proposal = {
    id: seedId(20, 10 + at + (place.language === 'fr' ? 100 : 0)),
    toolId: line.toolId,
    description: say(line.description),
    reasonSummary: line.reason ? say(line.reason) : null,
    status: line.status,
    actorId: agentUserId(place, line.who),
    input: Object.fromEntries(Object.entries(line.input ?? {}).map(([name, value]) => [name, inputOf(value)])),
    ...(line.error && { error: line.error }),
    createdAt,
  }
  // Only what waits can still be decided.
  if (line.status === 'pending') proposals(cloud).add({ ...proposal, workspaceId: place.workspaceId })
  // Sent for any status, so decided offers remain visible in the chat although no proposal is
  // stored for them. The metadata repeats id and status from the proposal inside.
  newMessage(cloud, {
    conversationId,
    senderUserId: proposal.actorId,
    senderType: 'agent',
    contentText: say(line.says),
    contentJson: { proposal },
    metadata: { proposalId: proposal.id, proposalStatus: proposal.status },
    createdAt,
  })
}

/** A guide that somebody followed to its end, with the words that Pell said then. */
function guide(cloud: Cloud, place: SeedPlace) {
  const say = pickIn(place.language)
  // Number 31, or 131 in French. This function writes into the conversation without opening it.
  const conversationId = seedId(21, 31 + (place.language === 'fr' ? 100 : 0))
  // One message from Pell with the fields that both steps of the guide share. `more` is spread
  // last, so it adds the step and its choices and could replace a shared field.
  const ask = (createdAt: string, text: Both, more: object) =>
    newMessage(cloud, {
      conversationId,
      senderUserId: agentUserId(place, 'pell'),
      senderType: 'agent',
      contentText: say(text),
      metadata: { kind: 'pell_guide', flow: 'discover_quillon', waitForText: false, launchWizard: false, ...more },
      createdAt,
    })
  // The label key follows from the id: `home` gives `pell.guide.discover.topic.home`. “Other” is
  // added separately below because its key does not fit that pattern.
  const choices = ['home', 'project', 'agents'].map((id) => ({ id, labelKey: `pell.guide.discover.topic.${id}` }))
  ask(minutesAgo(52), ['What would you like to know more about?', 'Sur quoi veux-tu en savoir plus ?'], {
    step: 'topic',
    choices: [...choices, { id: 'other', labelKey: 'pell.guide.other' }],
    assistChips: [],
    done: false,
    answers: {},
  })
  // The answer of Ada, a minute after the question. It is the label of the choice `agents`, the
  // same id that the last step records under `answers`.
  newMessage(cloud, {
    conversationId,
    senderUserId: PEOPLE.ada,
    contentText: say(['The agents', 'Les agents']),
    createdAt: minutesAgo(51),
  })
  // `done` with no further choices marks the end of the guide; a link to the team is all that is
  // left to press.
  ask(
    minutesAgo(50),
    [
      'Agents are members of the team. You give them a card or write to them here.',
      "Les agents font partie de l'équipe. Tu leur confies une carte ou tu leur écris ici.",
    ],
    {
      step: 'explain_agents',
      choices: [],
      assistChips: [{ id: 'link:team', kind: 'link', dest: 'team', labelKey: 'pell.chip.link.team' }],
      done: true,
      answers: { topic: 'agents' },
    },
  )
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = pickIn(place.language)
    // Shifts a conversation or category number by 100 in French, so number(15) is 15 or 115.
    const number = (kind: number) => seedId(21, kind + (place.language === 'fr' ? 100 : 0))
    const people = [PEOPLE.ada, PEOPLE.lea, PEOPLE.marc, PEOPLE.nora]
    const agents = (['scout', 'patch', 'relay', 'pell'] as const).map((name) => agentUserId(place, name))
    // The four people have read up to now, which lies after all messages below, so the channel
    // does not greet them as unread. The agents take part without such a mark.
    const channel = openConversation(cloud, {
      id: number(15),
      workspaceId: place.workspaceId,
      type: 'channel',
      name: say(['agents', 'agents']),
      description: say(['What they would like to do', "Ce qu'ils voudraient faire"]),
      categoryId: number(1),
      position: 5000,
      participantIds: [...people, ...agents],
      readUntil: Object.fromEntries(people.map((id) => [id, new Date().toISOString()])),
    })
    // Dated before the first offer. The actions mix plain names with an object that holds an id.
    newMessage(cloud, {
      conversationId: channel.id,
      senderUserId: agentUserId(place, 'pell'),
      senderType: 'agent',
      contentText: say([
        'Welcome! There is something to set up first.',
        "Bienvenue ! Il reste quelque chose à régler d'abord.",
      ]),
      metadata: {
        kind: 'pell_welcome',
        actions: ['connect_local_apps', { id: 'resume_brief' }, 'create_first_project'],
      },
      createdAt: minutesAgo(65),
    })
    // The position in OFFERS is passed along because `offer` derives id and time from it.
    for (const [at, line] of OFFERS.entries()) offer(cloud, place, channel.id, line, at)
    // Dated after the last offer, so it stands at the end of the channel. The numbered list and
    // the bracketed link and action are part of the text itself, and both languages must keep the
    // same targets.
    newMessage(cloud, {
      conversationId: channel.id,
      senderUserId: agentUserId(place, 'pell'),
      senderType: 'agent',
      contentText: say([
        'Where shall we go from here?\n\n1. Look at the team\n2. Wait until Monday\n3. Ask Marc\n\n[[link: pipelines]][[action: open_project | Open the relaunch]]',
        'On continue comment ?\n\n1. Regarder l’équipe\n2. Attendre lundi\n3. Demander à Marc\n\n[[link: pipelines]][[action: open_project | Ouvrir la refonte]]',
      ]),
      createdAt: minutesAgo(15),
    })
    guide(cloud, place)
  }
}
export default seed
