/*
 * Fills the chat of the places in PLACES with categories, channels, direct conversations and
 * messages, worded in the place's language. For a place, seed opens a conversation first and hands
 * its row to talk, which plays a scripted exchange; the general channel then goes to addKinds for
 * the rarer kinds of message. Times are counted back from the moment of the run, so the ages in
 * talk, the ages in addKinds and the ten-minute read mark have to stay in step. large adds bulk to
 * the first place and needs nora's account and a default channel, such as the one seed opens, to
 * exist already.
 */
import {
  categories,
  chatAttachments,
  conversations,
  newMessage,
  openConversation,
  type ConversationRow,
} from '../chat/chat.ts'
import { drawFor } from '../documents/media.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { memberships } from '../server/directory.ts'
import { files } from '../server/files.ts'
import { paint } from '../server/pictures.ts'
import { proposals } from '../agents/proposals.ts'
import type { Seed } from '../server/seeds.ts'
import { agentUserId, type SeedAgent } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import { sayIn } from '../server/words.ts'

type Who = keyof typeof PEOPLE | SeedAgent
/**
 * Both wordings travel together, and talk picks the French one where place.language is 'fr' and
 * the English one otherwise. The position of a line in its list matters too, since talk hands out
 * reactions by index.
 */
type Line = [who: Who, en: string, fr: string]

/**
 * A person has one id whichever place is being filled, while an agent's id is worked out from the
 * place. The `in` test decides between the two, so a name present in both would be taken for a
 * person. The casts are there because TypeScript does not narrow `who` from that test.
 */
const idOf = (place: SeedPlace, who: Who) =>
  who in PEOPLE ? PEOPLE[who as keyof typeof PEOPLE] : agentUserId(place, who as SeedAgent)

/**
 * talk repeats this list, and its twelve lines match the twelve in talk's reaction tests: index 1,
 * marc's first line, and index 3, ada's “Sheos”, get the same reactions on each pass. With another
 * length the reactions would wander from line to line. large also divides 3,000 by this length,
 * which gives 250 whole rounds.
 */
const GENERAL: Line[] = [
  [
    'lea',
    'Good morning! The new pictures are in the media library.',
    'Bonjour ! Les nouvelles images sont dans la médiathèque.',
  ],
  ['marc', 'Nice. I put the first two on the product page.', "Super. J'ai mis les deux premières sur la page produit."],
  [
    'nora',
    'The search is live on the test server. Please try odd spellings.',
    'La recherche est sur le serveur de test. Essayez des fautes bizarres.',
  ],
  ['ada', '“Sheos” finds shoes. Lovely.', '« Chausures » trouve les chaussures. Parfait.'],
  [
    'scout',
    'I compared five price pages. The document is in the relaunch.',
    "J'ai comparé cinq pages de tarifs. Le document est dans la refonte.",
  ],
  ['iris', 'Reminder: the audit of the passwords is on Thursday.', "Rappel : l'audit des mots de passe est jeudi."],
  [
    'marc',
    'Does anybody know why the checkout is slow since yesterday?',
    'Quelqu’un sait pourquoi le panier est lent depuis hier ?',
  ],
  [
    'patch',
    'The voucher field asks the server after every key. Once at the end is enough.',
    'Le champ du bon interroge le serveur à chaque touche. Une fois à la fin suffit.',
  ],
  ['marc', 'Thank you! Mending it.', 'Merci ! Je corrige.'],
  ['lea', 'Lunch at half past twelve?', 'On mange à midi et demi ?'],
  ['nora', 'In!', 'Oui !'],
  [
    'ada',
    'I am in too. Let us talk about the pricing page on the way.',
    'Moi aussi. On parlera de la page des tarifs en chemin.',
  ],
]

const DESIGN: Line[] = [
  [
    'lea',
    'Three variants of the basket. Which one reads best?',
    'Trois variantes du panier. Laquelle se lit le mieux ?',
  ],
  ['ada', 'The second. The first hides the total.', 'La deuxième. La première cache le total.'],
  ['lea', 'Then the second it is.', 'Alors la deuxième.'],
]

const WITH_PELL: Line[] = [
  [
    'pell',
    'Hello! I am Pell. Ask me anything about this workspace.',
    'Bonjour ! Je suis Pell. Demande-moi ce que tu veux sur cet espace.',
  ],
  ['ada', 'What is waiting for me?', "Qu'est-ce qui m'attend ?"],
  [
    'pell',
    'Two approvals and one question:\n\n1. **Checkout**: Marc asks for your word\n2. **Pricing page**: the text is ready\n3. **Crash**: Patch wants to add two cards',
    'Deux validations et une question :\n\n1. **Panier** : Marc attend ton accord\n2. **Page des tarifs** : le texte est prêt\n3. **Plantage** : Rustine veut ajouter deux cartes',
  ],
]

const WITH_MARC: Line[] = [
  ['marc', 'Do you have five minutes for the checkout?', 'Tu as cinq minutes pour le panier ?'],
  ['ada', 'In ten minutes. Write me what you need to know.', 'Dans dix minutes. Écris-moi ce que tu dois savoir.'],
  [
    'marc',
    'Which payment provider we take. Everything else is ready.',
    'Quel prestataire de paiement on prend. Tout le reste est prêt.',
  ],
]

/** Says the lines one after the other, so many rounds back that there is something to scroll. */
function talk(
  cloud: Cloud,
  place: SeedPlace,
  { id: conversationId }: ConversationRow,
  lines: Line[],
  rounds = 1,
  endedMinutesAgo = 0,
) {
  const count = lines.length * rounds
  for (let at = 0; at < count; at++) {
    const [who, en, fr] = lines[at % lines.length]!
    // The last pass through the lines is spaced six minutes apart, the passes before it 95
    // minutes. With twelve lines and twelve rounds count is 144: message 0 lies 13,680 minutes
    // back, message 131 lies 1,235, message 132 lies 72 and message 143 lies 6. Ages fall as `at`
    // grows, so messages are created from oldest to newest, and endedMinutesAgo shifts the whole
    // exchange further back.
    const minutesAgo = endedMinutesAgo + (at >= count - lines.length ? (count - at) * 6 : (count - at) * 95)
    const isAgent = !(who in PEOPLE)
    const message = newMessage(cloud, {
      conversationId,
      senderUserId: idOf(place, who),
      senderType: isAgent ? 'agent' : 'user',
      contentText: place.language === 'fr' ? fr : en,
      createdAt: new Date(Date.now() - minutesAgo * 60_000).toISOString(),
    })
    // Reactions are set on the message after newMessage has returned it. A three-line exchange
    // played once stops at index 2, so it gets the single thumb of index 1 but not this pair.
    if (at % 12 === 3)
      message.reactions = [
        { emoji: '🎉', userId: PEOPLE.nora },
        { emoji: '🎉', userId: PEOPLE.marc },
      ]
    if (at % 12 === 1) message.reactions = [{ emoji: '👍', userId: PEOPLE.lea }]
  }
}

/** Pictures that somebody sent, one that an agent made, and an agent that ran into a problem on its way. */
function addPictures(cloud: Cloud, place: SeedPlace, conversationId: string) {
  const say = sayIn(place.language)
  const { workspaceId } = place
  const at = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()
  // `as const` makes each entry a tuple. Without it an entry would be inferred as a mixed array,
  // and name, from and to would share one union type when they are taken apart below.
  const pictures = [
    [say('harbour.png', 'port.png'), [244, 190, 150], [70, 84, 120]],
    [say('shop.png', 'boutique.png'), [170, 210, 220], [60, 92, 84]],
  ] as const
  // The order follows the ids: painted bytes become a file, the file's id goes into an attachment,
  // and the attachment ids go together into one message.
  const attachmentIds = pictures.map(([name, from, to]) => {
    const { id: fileId } = files(cloud).add({ name, type: 'image/png', bytes: paint(480, 320, from, to) })
    return chatAttachments(cloud).add({ workspaceId, fileId, senderId: PEOPLE.lea }).id
  })
  const contentText = say('Two ideas for the home page', 'Deux idées pour l’accueil')
  newMessage(cloud, { conversationId, senderUserId: PEOPLE.lea, contentText, attachmentIds, createdAt: at(2) })

  const input = { title: say('Market square', 'Place du marché') }
  // success is derived from error, so a step cannot claim success and carry an error at once.
  // Without an error the spread adds nothing and the key is absent. Step 1 is the one that fails
  // here, while the run itself still ends as completed.
  const step = (number: number, toolId: string, reason: string, error?: string) => ({
    number,
    toolId,
    success: !error,
    reason,
    at: at(2),
    ...(error && { error }),
  })
  const agentRun = {
    runId: `run-${place.language}`,
    status: 'completed',
    maxSteps: 8,
    steps: [
      step(0, 'search_documents', say('What the brand looks like', 'À quoi ressemble la marque')),
      step(1, 'browser_search', say('Squares in the evening', 'Des places le soir'), 'ETIMEDOUT 10.0.0.4:443'),
      step(2, 'generate_image', say('A picture for the fair', 'Une image pour le salon')),
    ],
  }
  // The drawn picture is embedded in contentJson, unlike lea's two, which hang on the message
  // through attachmentIds.
  newMessage(cloud, {
    conversationId,
    senderUserId: idOf(place, 'quill'),
    senderType: 'agent',
    contentText: say('Here is the picture for the fair.', 'Voici l’image pour le salon.'),
    contentJson: { generatedMediaAssets: [drawFor(cloud, { workspaceId, input })] },
    metadata: { agentRun },
    createdAt: at(2),
  })
}

/** One message of every other kind: with a file, edited, deleted, of the system, and with an open proposal. */
function addKinds(cloud: Cloud, place: SeedPlace, { id: conversationId }: ConversationRow) {
  const say = sayIn(place.language)
  const { workspaceId } = place
  const at = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()
  const file = files(cloud).add({ name: say('notes.txt', 'notes.txt'), type: 'text/plain', bytes: Buffer.from('…') })
  const { id } = chatAttachments(cloud).add({ workspaceId, fileId: file.id, senderId: PEOPLE.nora })
  // more is spread last, so it can add fields or replace those before it. A null who passes
  // through `who &&` as a null senderUserId, which is how the system message below goes without a
  // sender.
  const add = (createdAt: string, who: Who | null, contentText: string, more: object = {}) =>
    newMessage(cloud, { conversationId, senderUserId: who && idOf(place, who), contentText, createdAt, ...more })
  add(at(5), 'nora', say('My notes of the call', "Mes notes de l'appel"), { attachmentIds: [id] })
  // The row is kept because the next message replies to its id. The edit is dated one minute after
  // the message, and the reply falls in that same minute.
  const asked = add(at(4), 'marc', say('The date is the 14th.', 'La date est le 14.'), { editedAt: at(3) })
  add(at(3), 'lea', say('Then we have two weeks.', 'On a donc deux semaines.'), { replyToId: asked.id })
  const { id: cardId, title } = place.cards.checkout
  // Built once for both the text and the references entry, so that the two cannot drift apart.
  const token = `#task:${cardId}`
  add(at(3), 'nora', say(`It hangs on ${token}.`, `Tout dépend de ${token}.`), {
    references: [{ id: cardId, category: 'task', label: title, token }],
  })
  add(at(3), 'marc', '', { deletedAt: at(2) })
  add(at(2), null, say('Iris joined the channel.', 'Iris a rejoint le salon.'), { senderType: 'system' })
  add(at(2), 'marc', say('Please check the stock of the red jacket.', 'Vérifie le stock de la veste rouge.'), {
    contentJson: {
      appContext: { inputMode: 'voice', capturedAt: at(2) },
      voiceCommand: { source: 'microphone', model: 'quillon-ear', durationMs: 3400 },
    },
  })
  // The four strings are taken by position: message text, description, reason, title. A different
  // order would still compile, since they are all strings. The numbers 1 and 2 become 101 and 102
  // in a French place, which keeps the proposal ids of the two languages apart.
  const offer = (number: number, who: Who, toolId: string, [text, description, reasonSummary, title]: string[]) => {
    // The proposal is stored before its message, because the message carries its id and status.
    // The message gets a shallow copy, so a later status set on the stored proposal does not show
    // up in contentJson.
    const proposal = proposals(cloud).add({
      id: seedId(20, number + (place.language === 'fr' ? 100 : 0)),
      workspaceId,
      toolId,
      description: description!,
      reasonSummary: reasonSummary!,
      status: 'pending',
      actorId: idOf(place, who),
      input: { title },
      createdAt: at(1),
    })
    add(at(1), who, text!, {
      senderType: 'agent',
      contentJson: { proposal: { ...proposal } },
      metadata: { proposalId: proposal.id, proposalStatus: proposal.status },
    })
  }
  // Stands between the messages aged two minutes and the offers aged one, so that the order of
  // creation agrees with createdAt.
  addPictures(cloud, place, conversationId)
  offer(1, 'patch', 'create_card', [
    say('I would add a card for this.', "J'ajouterais une carte pour cela."),
    say('Create the card “Slow voucher field”', 'Créer la carte « Champ du bon trop lent »'),
    say('Nobody has it on their list yet', "Personne ne l'a encore sur sa liste"),
    say('Slow voucher field', 'Champ du bon trop lent'),
  ])
  offer(2, 'quill', 'generate_image', [
    say('Shall I draw a banner for the relaunch?', 'Je dessine une bannière pour le lancement ?'),
    say('Generate the picture “Harbour at dawn”', "Générer l'image « Port à l'aube »"),
    say('The home page still shows the old one', "L'accueil montre encore l'ancienne"),
    say('Harbour at dawn', "Port à l'aube"),
  ])
}

/** How much there is to measure the chat with. */
export const LARGE_CHAT = { messages: 3000, conversations: 300, members: 200 }

export const large: Seed = (cloud) => {
  const [place] = PLACES
  const { workspaceId } = place
  // nora's account is the template that fills in the remaining fields of the measured members; id,
  // name and email come after the spread so that they differ per member. The `!` relies on her
  // account being there already.
  const model = accounts(cloud).get(PEOPLE.nora)!
  const members = Array.from({ length: LARGE_CHAT.members }, (_, at) => {
    const id = `user-measured-${at}`
    accounts(cloud).add({ ...model, id, name: `Member ${at + 1}`, email: `measured-${at}@acme.test` })
    memberships(cloud).add({ workspaceId, userId: id, roleSlug: 'member' })
    return id
  })
  // One conversation in three is a dm: 0, 3, 6 and so on up to 297, paired with members 0 to 99.
  // The rest are channels with ada and eight consecutive members. The remainder by 190 keeps the
  // end of the slice at 197 or lower, inside the 200 members, so no channel comes up short.
  // Positions start at 10,000, past the 9,000 that seed reaches.
  for (let at = 0; at < LARGE_CHAT.conversations; at++)
    openConversation(cloud, {
      workspaceId,
      type: at % 3 ? 'channel' : 'dm',
      name: `topic-${at}`,
      position: (at + 10) * 1000,
      participantIds:
        at % 3 ? [PEOPLE.ada, ...members.slice(at % 190, (at % 190) + 8)] : [PEOPLE.ada, members[at / 3]!],
    })
  const general = conversations(cloud).find((row) => row.workspaceId === workspaceId && Boolean(row.workspaceDefault))!
  // The extra day makes the newest of these 3,000 messages 1,446 minutes old, so the recent end of
  // the channel still belongs to what seed wrote. The oldest lies about 199 days back.
  talk(cloud, place, general, GENERAL, LARGE_CHAT.messages / GENERAL.length, 60 * 24)
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    const { workspaceId } = place
    // Offsets keep the ids apart: categories take 1 and 2, channels fall between 11 and 19, dms
    // take 31 to 33, and a French place adds 100, so its general channel is 111. Language alone
    // separates the places here, so a second place in the same language would repeat these ids.
    const number = (kind: number) => seedId(21, kind + (place.language === 'fr' ? 100 : 0))
    const work = categories(cloud).add({ id: number(1), workspaceId, name: say('Projects', 'Projets') })
    const around = categories(cloud).add({ id: number(2), workspaceId, name: say('Around it', 'À côté') })
    // tom is left out of both the channel participants and the read marks. The mark lies ten
    // minutes back: in the general channel talk's message aged 12 minutes counts as read, while
    // the one aged 6 and those of addKinds come after it.
    const people = Object.entries(PEOPLE).flatMap(([name, id]) => (name === 'tom' ? [] : [id]))
    // The last few messages are new to everybody.
    const read = Object.fromEntries(people.map((id) => [id, new Date(Date.now() - 10 * 60_000).toISOString()]))
    // `at` sets id and position together, so channels are placed by number and not by order of the
    // calls: number 4 is opened last, yet its position is 4,000. more comes last and may replace
    // defaults, as design does with its participants. read is copied so that the conversations do
    // not share one object of marks.
    const channel = (at: number, name: string, description: string, more: Partial<ConversationRow> = {}) =>
      openConversation(cloud, {
        id: number(10 + at),
        workspaceId,
        type: 'channel',
        name,
        description,
        position: at * 1000,
        participantIds: people,
        readUntil: { ...read },
        ...more,
      })
    const dm = (at: number, one: Who, other: Who) =>
      openConversation(cloud, {
        id: number(30 + at),
        workspaceId,
        type: 'dm',
        participantIds: [idOf(place, one), idOf(place, other)],
        readUntil: { ...read },
      })

    const general = channel(1, say('general', 'général'), say('For everybody', 'Pour tout le monde'), {
      workspaceDefault: true,
      categoryId: work.id,
    })
    talk(cloud, place, general, GENERAL, 12)
    // Has to follow talk: the newest scripted message is six minutes old and the first one added
    // here is five, so the special kinds end up at the bottom of the channel.
    addKinds(cloud, place, general)
    const design = { categoryId: work.id, participantIds: [PEOPLE.ada, PEOPLE.lea, idOf(place, 'scout')] }
    talk(cloud, place, channel(2, say('design', 'design'), say('Pictures and words', 'Images et mots'), design), DESIGN)
    channel(3, say('support', 'support'), say('Questions of customers', 'Questions des clients'), {
      categoryId: work.id,
    })
    channel(8, say('lunch', 'déjeuner'), say('Who eats where', 'Qui mange où'), { categoryId: around.id })
    channel(9, say('releases', 'versions'), '', { categoryId: around.id })
    channel(4, say('summer party', 'fête-été'), '', { archivedAt: daysFromNow(-120) })
    const withPell = dm(1, 'ada', 'pell')
    // Three lines in one round are aged 18, 12 and 6 minutes, so the ten-minute mark leaves just
    // the last of them unread.
    talk(cloud, place, withPell, WITH_PELL)
    newMessage(cloud, {
      conversationId: withPell.id,
      senderUserId: idOf(place, 'pell'),
      senderType: 'agent',
      contentText: say('Where shall we begin?', 'Par où commence-t-on ?'),
      metadata: {
        kind: 'pell_welcome',
        actions: ['start_work', 'open_project', 'refine_configuration', 'discover_quillon'],
        projectId: place.web.id,
      },
    })
    talk(cloud, place, dm(2, 'ada', 'marc'), WITH_MARC)
    dm(3, 'lea', 'pell')
  }
}
export default seed
