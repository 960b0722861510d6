/*
 * Stores delivered work and open questions on the cards of the places in PLACES. linesOf describes
 * the deliveries as short lines that state what is particular to them, and seed lays those lines
 * over a full set of defaults and turns their age into a date. Building the lines already has an
 * effect: file puts the bytes into the file store and returns the reference that the snapshot
 * carries. sowQuestions works apart from this and writes straight to the attentions of two cards.
 */
import type { DeliveryDocument, DeliveryFile, DeliveryOutcome } from '../../renderer/api/delegation.ts'
import { attentions } from '../projects/card-talk.ts'
import type { Cloud } from '../server/cloud.ts'
import { deliveries, type DeliveryRow } from '../work/deliveries.ts'
import { files } from '../server/files.ts'
import { paint, write } from '../server/pictures.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow } from './ids.ts'
import { PLACES, type SeedCard, type SeedPlace } from './plan.ts'

type Snapshot = DeliveryRow['snapshot']
type Say = (en: string, fr: string) => string

/**
 * Builds the document as nested nodes and returns it as a JSON string, since a document's content
 * is a string in either format. The caller must pass 'tiptap_json' along with it, because document
 * assumes Markdown. The first item is ticked and the others are not: in the timeline, March is
 * complete and April still open.
 */
const rich = (title: string, paragraph: string, items: string[]) =>
  JSON.stringify({
    type: 'doc',
    content: [
      { type: 'heading', attrs: { level: 1 }, content: [{ type: 'text', text: title }] },
      { type: 'paragraph', content: [{ type: 'text', text: paragraph }] },
      {
        type: 'taskList',
        content: items.map((text, at) => ({
          type: 'taskItem',
          attrs: { checked: at === 0 },
          content: [{ type: 'paragraph', content: [{ type: 'text', text }] }],
        })),
      },
    ],
  })

/**
 * The id is random, so it differs from one run to the next and cannot be used to find a document
 * again.
 */
const document = (title: string, content: string, contentFormat = 'markdown'): DeliveryDocument => ({
  id: crypto.randomUUID(),
  title,
  content,
  contentFormat,
})

function file(cloud: Cloud, name: string, type: string, content: string | Buffer): DeliveryFile {
  // Text is encoded as UTF-8 and a Buffer is copied; the cast merely picks one overload for both.
  // size is taken from the bytes and not from the string, because an accented letter such as the ê
  // in “requête” takes two bytes.
  const bytes = Buffer.from(content as string)
  return { id: files(cloud).add({ name, type, bytes }).id, name, mimeType: type, size: bytes.length }
}

interface Line {
  /**
   * What a line leaves out is filled in by seed: version becomes 1, reviews an empty list, and
   * absent parts of the snapshot their empty defaults.
   */
  card: SeedCard
  version?: number
  /** Days ago. */
  ago: number
  snapshot: Partial<Snapshot>
  reviews?: [outcome: DeliveryOutcome, note: string][]
  pendingCorrection?: string
}

function searchWork(cloud: Cloud, say: Say): Partial<Snapshot> {
  // Lines of text for write, which turns them into the bytes of the PDF; the empty string
  // separates the title from the figures.
  const report = [
    say('Search quality, measured on 2,000 queries', 'Qualité de la recherche, mesurée sur 2 000 requêtes'),
    '',
    say('Found before:  71 %', 'Trouvé avant :  71 %'),
    say('Found now:     94 %', 'Trouvé maintenant : 94 %'),
    say('Slowest answer: 38 ms', 'Réponse la plus lente : 38 ms'),
  ]
  // The Markdown in these templates starts at the left margin on purpose of its syntax: a template
  // literal keeps its leading spaces, and four of them would turn a paragraph into a code block.
  // Backticks inside have to be escaped, or they would end the literal.
  return {
    summary: say(
      `The search now forgives **one wrong letter** in words of five letters or more.

- Suggestions come from the product names, not from earlier searches.
- Short words must still match: \`tee\` no longer finds *tea*.
- The index grows by 6 %.

The rule lives in \`src/search/tolerance.ts:42\`.`,
      `La recherche tolère maintenant **une lettre fausse** dans les mots de cinq lettres ou plus.

- Les suggestions viennent des noms de produits, pas des recherches passées.
- Les mots courts doivent toujours correspondre : \`thé\` ne trouve plus *the*.
- L'index grossit de 6 %.

La règle se trouve dans \`src/search/tolerance.ts:42\`.`,
    ),
    documents: [
      document(
        say('How the tolerance works', 'Comment marche la tolérance'),
        say(
          `# One wrong letter

| word length | letters that may differ |
|---|---|
| 1 to 4 | none |
| 5 to 8 | one |
| 9 and more | two |

\`\`\`ts
export const tolerance = (word: string) => (word.length < 5 ? 0 : word.length < 9 ? 1 : 2)
\`\`\`

> Brand names never change: customers who type them mean them.`,
          `# Une lettre fausse

| longueur du mot | lettres qui peuvent différer |
|---|---|
| 1 à 4 | aucune |
| 5 à 8 | une |
| 9 et plus | deux |

\`\`\`ts
export const tolerance = (word: string) => (word.length < 5 ? 0 : word.length < 9 ? 1 : 2)
\`\`\`

> Les noms de marque ne changent jamais : qui les tape les veut.`,
        ),
      ),
    ],
    files: [
      file(cloud, say('search-quality.pdf', 'qualite-recherche.pdf'), 'application/pdf', write(report)),
      file(
        cloud,
        say('results-page.png', 'page-resultats.png'),
        'image/png',
        paint(960, 540, [24, 32, 52], [96, 165, 250]),
      ),
      file(
        cloud,
        say('queries.csv', 'requetes.csv'),
        'text/csv',
        say(
          'query,before,now\nrainocat,0,14\nsneekers,0,52\nlamp,31,31\n',
          'requête,avant,maintenant\nimpermable,0,14\nbaskettes,0,52\nlampe,31,31\n',
        ),
      ),
    ],
    verification: {
      status: 'passed',
      summary: say('All **212 tests** pass, 9 of them new.', 'Les **212 tests** passent, dont 9 nouveaux.'),
    },
    localHostName: say("Ada's laptop", 'Portable de Léa'),
    filesChanged: ['src/search/tolerance.ts', 'src/search/tolerance.test.ts', 'src/search/index.ts'],
    diffSummary:
      ' src/search/tolerance.ts      | 41 +++++++\n src/search/tolerance.test.ts | 88 ++++++++++++\n src/search/index.ts          | 12 +-',
  }
}

function linesOf(cloud: Cloud, place: SeedPlace): Line[] {
  const say: Say = (en, fr) => (place.language === 'fr' ? fr : en)
  const { search, pricing, checkout, timeline, welcome, offline, crash } = place.cards
  // searchWork runs once for this older version and again for version 2 below, so the two
  // deliveries have their own file rows and document ids. Version 1 then replaces the
  // verification: 203 tests, which fits the 212 of version 2 with 9 of them new.
  const first = searchWork(cloud, say)
  // A finished delivery with one approving review and an empty note. It gives a summary and
  // nothing else, so seed's defaults supply the empty lists and a verification that was not
  // required.
  const approved = (card: SeedCard, version: number, ago: number): Line => ({
    card,
    version,
    ago,
    reviews: [['approved', '']],
    snapshot: { summary: say('Done as described on the card.', 'Fait comme décrit sur la carte.') },
  })
  // Versions of a card must grow older as their number falls. For checkout, version 5 is 6 days
  // old and each earlier one two days older, down to version 1 at 14 days. The single approvals of
  // pricing, offline and crash are 2, 3 and 4 days old.
  return [
    { card: search, version: 2, ago: 0, snapshot: searchWork(cloud, say) },
    {
      card: search,
      version: 1,
      ago: 1,
      snapshot: {
        ...first,
        verification: { status: 'passed', summary: say('All 203 tests pass.', 'Les 203 tests passent.') },
      },
      reviews: [
        [
          'changes_requested',
          say('Brand names must stay as they are typed.', 'Les noms de marque doivent rester tels quels.'),
        ],
      ],
    },
    {
      card: timeline,
      ago: 0,
      snapshot: {
        summary: say(
          'Eleven deliveries are in order of time. For three of them the carrier has no signature.',
          "Onze livraisons sont rangées par date. Pour trois d'entre elles, le transporteur n'a pas de signature.",
        ),
        documents: [
          document(
            say('Timeline', 'Chronologie'),
            rich(
              say('Disputed deliveries', 'Livraisons contestées'),
              say('Every date comes from a delivery note.', 'Chaque date vient d’un bon de livraison.'),
              [
                say('March: complete', 'Mars : complet'),
                say('April: two notes are missing', 'Avril : deux bons manquent'),
              ],
            ),
            'tiptap_json',
          ),
        ],
        files: [
          file(cloud, say('delivery-notes.zip', 'bons-de-livraison.zip'), 'application/zip', Buffer.alloc(48_000)),
          file(cloud, say('mail-archive.txt', 'archive-mails.txt'), 'text/plain', 'x'.repeat(300_000)),
        ],
        remainingWork: [
          say('Ask the carrier for the two missing notes', 'Demander les deux bons manquants au transporteur'),
          say('Have the dates checked by the lawyer', "Faire vérifier les dates par l'avocate"),
        ],
        captureWarnings: [say('One scan could not be read.', "Un scan n'a pas pu être lu.")],
        verification: {
          status: 'failed',
          summary: say('Two dates contradict each other.', 'Deux dates se contredisent.'),
        },
      },
    },
    {
      card: welcome,
      ago: 1,
      snapshot: {
        summary: say(
          'The three e-mails sound like the same person now.',
          'Les trois e-mails parlent maintenant de la même voix.',
        ),
      },
      pendingCorrection: say(
        'Shorter. Nobody reads four paragraphs on the first day.',
        'Plus court. Personne ne lit quatre paragraphes le premier jour.',
      ),
    },
    ...[pricing, offline, crash].map((card, at) => approved(card, 1, 2 + at)),
    ...[5, 4, 3, 2, 1].map((version, at) => approved(checkout, version, 6 + at * 2)),
  ]
}

/** Questions that no other seed asks: one with much to read, one that no agent can take. */
function sowQuestions(cloud: Cloud, { language, cards: { checkout, timeline } }: SeedPlace) {
  const say: Say = (en, fr) => (language === 'fr' ? fr : en)
  // Both questions are open and belong to no mission, so these fields are shared. `as const` keeps
  // status as the literal 'open' instead of a plain string.
  const common = { status: 'open', resolutionText: null, lastMissionRunId: null, originMissionRunId: null } as const
  attentions(cloud).add({
    ...common,
    cardId: checkout.id,
    kind: 'question',
    title: say('Which cause should I look into first?', 'Par quelle cause commencer ?'),
    details: say(
      `Paid orders fell by **9 %** since Tuesday. Two causes fit the figures:

1. The card form rejects numbers with spaces (\`src/checkout/card-form.tsx:118\`).
2. The voucher field takes the focus, and the keyboard hides the button.

| | affects | effort |
|---|---|---|
| card form | everybody | an hour |
| voucher field | phones only | a day |`,
      `Les commandes payées ont baissé de **9 %** depuis mardi. Deux causes collent aux chiffres :

1. Le formulaire refuse les numéros avec des espaces (\`src/checkout/card-form.tsx:118\`).
2. Le champ du bon prend le focus, et le clavier cache le bouton.

| | touche | effort |
|---|---|---|
| formulaire | tout le monde | une heure |
| champ du bon | téléphones seulement | une journée |`,
    ),
    proposedAnswers: [
      say('The card form', 'Le formulaire'),
      say('The voucher field', 'Le champ du bon'),
      say('Both, in this order', 'Les deux, dans cet ordre'),
    ],
    createdAt: new Date(Date.now() - 12 * 60_000).toISOString(),
  })
  // The title repeats the code and does not pass through say, so this row reads the same in both
  // languages. There are no details and no proposed answers, unlike the question above.
  attentions(cloud).add({
    ...common,
    cardId: timeline.id,
    kind: 'blocker',
    code: 'no_available_agent',
    title: 'no_available_agent',
    details: '',
    proposedAnswers: [],
    createdAt: daysFromNow(-1, 16),
  })
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    sowQuestions(cloud, place)
    // linesOf stores files while it builds its list, so it is called once per place; a second call
    // would store the same attachments again.
    for (const { card, version = 1, ago, snapshot, reviews = [], pendingCorrection } of linesOf(cloud, place)) {
      // An age of 0 means today and is counted in minutes, 25 for each version: version 2 of the
      // search card is 50 minutes old, and the timeline card, version 1 by default, is 25. Other
      // ages go through daysFromNow.
      const createdAt = ago ? daysFromNow(-ago, 15) : new Date(Date.now() - version * 25 * 60_000).toISOString()
      // The line's snapshot is spread after the defaults and replaces whole fields without merging
      // them, so a line that gives a verification must give both its status and its summary.
      // pendingCorrection is added as a key just where the line has a note, with a fresh
      // requestKey, so other rows lack the key altogether.
      deliveries(cloud).add({
        workspaceId: place.workspaceId,
        cardId: card.id,
        projectId: card.project.id,
        version,
        createdAt,
        feedback: reviews.map(([outcome, note]) => ({ outcome, note, createdAt: daysFromNow(-ago, 17) })),
        ...(pendingCorrection && { pendingCorrection: { requestKey: crypto.randomUUID(), note: pendingCorrection } }),
        snapshot: {
          title: card.title,
          summary: '',
          documents: [],
          files: [],
          remainingWork: [],
          captureWarnings: [],
          verification: { status: 'not_required', summary: '' },
          filesChanged: [],
          ...snapshot,
        },
      })
    }
  }
}
export default seed
