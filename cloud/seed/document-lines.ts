/*
 * Holds the texts of the seeded documents and the folders that they lie in, as plain data in
 * English and French. A document names its place, folder and card by short keys instead of ids, so
 * the same list can serve a workspace of either language. `FOLDERS` explains the folder keys, and
 * a folder can name another one as its parent. Nothing is computed or stored here: ages are
 * numbers of days, and the rows have yet to be made from these lines.
 */
import type { DocumentRow } from '../documents/documents.ts'
import type { Both } from './project-lines.ts'

/**
 * One document in both languages. The required fields are those that differ from document to
 * document; whatever else a row needs to say goes into `more`. An optional field that is left out
 * means that there is none: 'Meeting notes' has no folder, no tags and no card, and is still a
 * complete line.
 */
export interface DocumentLine {
  /**
   * English first, French second, here as in the text. Swapping the two still compiles, since both
   * are strings, and would show each language to the wrong readers.
   */
  title: Both
  /**
   * Markdown, with \n for the line breaks. Keep the empty line after a table, as in 'Five price
   * pages compared': without it, the closing sentence would be read as one more row. The two
   * halves need not match word for word. The shops in that table have other names in French, but
   * the figures 3, 4, 2, 3, 5 are the same, and so the conclusion below them holds in both.
   */
  text: Both
  /**
   * Chosen by what the document is for, not by its title: 'Meeting notes' is a template, because
   * its text is an empty form with headings and one open box, while 'What the board agreed on' is
   * a note.
   */
  type: 'document' | 'spec' | 'brief' | 'adr' | 'note' | 'meeting' | 'reference' | 'template'
  /**
   * Where the document belongs: to the organization, to a workspace, or to something narrower.
   * 'customers' is also the key under which the seed of ended runs finds a project of a place. A
   * document states this itself, also when it has a folder; it is not taken over from the folder's
   * own `at`.
   */
  at: 'organization' | 'workspace' | 'web' | 'board' | 'app' | 'customers' | 'dispute'
  /**
   * A key of `FOLDERS`. That record is typed with plain string keys, so the compiler won't notice
   * when a name is added here and not there; change both together.
   */
  folder?: 'handbook' | 'hiring' | 'research' | 'interviews' | 'calls' | 'decisions' | 'old'
  /** Days since the last change. */
  age: number
  /**
   * Not translated, unlike title and text: both languages get the same words. A tag is also no
   * link to a card. 'Nine people at the checkout' has the tag 'checkout' and no card, while 'Goals
   * of the relaunch' has the card and no tag.
   */
  tags?: string[]
  /** The card that it is tied to. */
  card?: 'checkout' | 'search' | 'pricing' | 'crash' | 'timeline'
  /**
   * Fields of the row itself, for the documents that need a particular state. Some belong
   * together. 'approved' and 'changes_requested' come with reviewedAt, and 'pending_review' comes
   * without, as nobody has decided yet. 'indexing', 'pending' and 'failed' set lastIndexedAt to
   * null, and 'failed' gives an indexError too. 'restricted' comes with the shares that let
   * somebody else in. The word 'now' stands where a time would go, because this list computes no
   * dates.
   */
  more?: Partial<DocumentRow>
}

/**
 * Uses many kinds of Markdown in one text: headings, bold, a numbered list, a table, a quote,
 * ticked and open boxes, and a block of code. The lines start at the left edge on purpose, since a
 * template string keeps its indentation and Markdown reads four spaces as code. The backticks of
 * the code block are escaped, or they would end the string. Both halves have the same structure,
 * so a section added to one needs its counterpart in the other; even the locale in the code sample
 * differs.
 */
const GUIDE: Both = [
  `# How we write

We write for somebody who has **two minutes** and a telephone.

## Three rules

1. One thought a sentence.
2. The most important thing first.
3. No word that we would not say aloud.

## Words we use

| We write | We don't write |
| --- | --- |
| basket | shopping cart |
| sign in | log on |
| delivery | shipment |

> If a text needs an explanation, the page needs another text.

## Before you publish

- [x] Read it aloud
- [ ] Let somebody else read it
- [ ] Try the links

\`\`\`js
const price = new Intl.NumberFormat('en-GB', { style: 'currency', currency: 'EUR' })
\`\`\`
`,
  `# Comment nous écrivons

Nous écrivons pour quelqu'un qui a **deux minutes** et un téléphone.

## Trois règles

1. Une idée par phrase.
2. Le plus important d'abord.
3. Aucun mot que nous ne dirions pas à voix haute.

## Nos mots

| Nous écrivons | Nous n'écrivons pas |
| --- | --- |
| panier | chariot |
| se connecter | se loguer |
| livraison | expédition |

> Si un texte demande une explication, la page demande un autre texte.

## Avant de publier

- [x] Lire à voix haute
- [ ] Faire relire
- [ ] Essayer les liens

\`\`\`js
const prix = new Intl.NumberFormat('fr-FR', { style: 'currency', currency: 'EUR' })
\`\`\`
`,
]

/**
 * The ages run from 0, changed today, to 300 days. Several documents can share a card: checkout,
 * search and pricing have two each, crash and timeline one. People in `more` are written as ids
 * such as 'user-lea', which must match accounts of the directory seed; the compiler sees only
 * strings and cannot check them. 'Plan of last year' is archived itself and also lies in an
 * archived folder, while 'Old price list' is archived without any folder, so both cases occur.
 */
export const DOCUMENTS: DocumentLine[] = [
  {
    title: ['How we write', 'Comment nous écrivons'],
    text: GUIDE,
    type: 'document',
    at: 'workspace',
    folder: 'handbook',
    age: 2,
    tags: ['style'],
  },
  {
    title: ['Working hours and holidays', 'Horaires et congés'],
    text: [
      'We start between eight and ten. Enter holidays two weeks ahead.',
      'Nous commençons entre huit et dix heures. Les congés se demandent deux semaines avant.',
    ],
    type: 'document',
    at: 'organization',
    folder: 'handbook',
    age: 40,
  },
  {
    title: ['Who to call when the shop is down', 'Qui appeler quand la boutique est en panne'],
    text: [
      '1. Marc\n2. Nora\n3. The hosting company: the number is in the safe.',
      "1. Marc\n2. Nora\n3. L'hébergeur : le numéro est dans le coffre.",
    ],
    type: 'reference',
    at: 'organization',
    folder: 'handbook',
    age: 12,
    tags: ['emergency'],
  },
  {
    title: ['Questions for an interview', "Questions d'entretien"],
    text: [
      '- What did you last change your mind about?\n- Show us something that you are proud of.',
      "- Sur quoi as-tu changé d'avis récemment ?\n- Montre-nous quelque chose dont tu es fier.",
    ],
    type: 'template',
    at: 'workspace',
    folder: 'hiring',
    age: 25,
    more: { accessMode: 'restricted', shares: [{ granteeUserId: 'user-lea', role: 'editor' }] },
  },
  {
    title: ['Meeting notes', 'Compte rendu'],
    text: ['## Present\n\n## Decided\n\n## To do\n\n- [ ] ', '## Présents\n\n## Décisions\n\n## À faire\n\n- [ ] '],
    type: 'template',
    at: 'workspace',
    age: 90,
  },
  {
    title: ['Ideas for the spring', 'Idées pour le printemps'],
    text: [
      'A gift box, a map of our makers, a voucher that friends can share.',
      'Un coffret cadeau, une carte de nos artisans, un bon à partager entre amis.',
    ],
    type: 'note',
    at: 'workspace',
    age: 1,
  },
  {
    title: ['Goals of the relaunch', 'Objectifs de la refonte'],
    text: [
      '## Why\n\nTwo of three visitors leave the basket.\n\n## What success looks like\n\n- Half as many abandoned baskets\n- Pages in under two seconds\n- One price page that nobody has questions about',
      '## Pourquoi\n\nDeux visiteurs sur trois abandonnent le panier.\n\n## Ce que nous visons\n\n- Deux fois moins de paniers abandonnés\n- Des pages en moins de deux secondes\n- Une page de tarifs qui ne soulève aucune question',
    ],
    type: 'brief',
    at: 'web',
    age: 6,
    card: 'checkout',
    more: { reviewStatus: 'approved', reviewedAt: 'now' },
  },
  {
    title: ['Checkout in three steps', 'Le panier en trois étapes'],
    text: [
      '## Steps\n\n1. Address\n2. Payment\n3. Overview\n\n## What goes wrong today\n\nThe voucher field asks the server after every key.\n\n## Done when\n\n- A guest can buy without an account.\n- Every error says what to do next.',
      '## Étapes\n\n1. Adresse\n2. Paiement\n3. Récapitulatif\n\n## Ce qui ne va pas\n\nLe champ du bon interroge le serveur à chaque touche.\n\n## Terminé quand\n\n- On peut acheter sans compte.\n- Chaque erreur dit quoi faire.',
    ],
    type: 'spec',
    at: 'web',
    age: 0,
    tags: ['checkout'],
    card: 'checkout',
    more: { reviewStatus: 'pending_review' },
  },
  {
    title: ['Five price pages compared', 'Cinq pages de tarifs comparées'],
    text: [
      '| Shop | Plans | Prices visible |\n| --- | --- | --- |\n| Fernwood | 3 | yes |\n| Lumen | 4 | no |\n| Oakline | 2 | yes |\n| Harbor | 3 | yes |\n| Tessel | 5 | no |\n\nThose with few plans and open prices are understood fastest.',
      '| Boutique | Offres | Prix visibles |\n| --- | --- | --- |\n| Verdier | 3 | oui |\n| Lumen | 4 | non |\n| Chênaie | 2 | oui |\n| Le Port | 3 | oui |\n| Tessel | 5 | non |\n\nPeu d’offres et des prix affichés : c’est ce qui se comprend le plus vite.',
    ],
    type: 'reference',
    at: 'web',
    folder: 'research',
    age: 1,
    card: 'pricing',
    more: { reviewStatus: 'pending_review' },
  },
  {
    title: ['Words people type into the search', 'Ce que les gens tapent dans la recherche'],
    text: [
      '“sheos”, “gift 20 euro”, “blue cup big”. One in eight finds nothing.',
      '« chausures », « cadeau 20 euros », « grande tasse bleue ». Une recherche sur huit ne trouve rien.',
    ],
    type: 'reference',
    at: 'web',
    folder: 'research',
    age: 9,
    card: 'search',
  },
  {
    title: ['Search: use the database, no new service', 'Recherche : la base suffit, pas de nouveau service'],
    text: [
      '## Decision\n\nWe search with trigrams in the database.\n\n## Consequences\n\nNothing new to run. Above a million products we look again.',
      '## Décision\n\nNous cherchons par trigrammes dans la base.\n\n## Conséquences\n\nRien de plus à exploiter. Au-delà d’un million de produits, nous y revenons.',
    ],
    type: 'adr',
    at: 'web',
    folder: 'decisions',
    age: 14,
    card: 'search',
    more: { reviewStatus: 'approved', reviewedAt: 'now' },
  },
  {
    title: ['One style sheet a component', 'Une feuille de style par composant'],
    text: ['Styles lie beside their component.', 'Les styles sont à côté de leur composant.'],
    type: 'adr',
    at: 'web',
    folder: 'decisions',
    age: 30,
  },
  {
    title: ['Text of the price page', 'Texte de la page des tarifs'],
    text: [
      '# One price. Everything in it.\n\nDelivery included, and you can send it back for a month.',
      '# Un prix. Tout compris.\n\nLivraison incluse, et un mois pour changer d’avis.',
    ],
    type: 'document',
    at: 'web',
    age: 0,
    card: 'pricing',
    more: { reviewStatus: 'changes_requested', reviewNote: '…', reviewedAt: 'now' },
  },
  {
    title: ['What the board agreed on', 'Ce que le tableau a décidé'],
    text: ['No more than six cards in progress.', 'Pas plus de six cartes en cours.'],
    type: 'note',
    at: 'board',
    age: 5,
  },
  {
    title: ['Definition of done', 'Définition de « terminé »'],
    text: ['Tested on a telephone, read by somebody else, translated.', 'Testé sur un téléphone, relu, traduit.'],
    type: 'reference',
    at: 'board',
    age: 33,
  },
  {
    title: ['Offline drafts', 'Brouillons hors connexion'],
    text: [
      'Drafts stay on the phone and are sent with the next connection.',
      'Les brouillons restent sur le téléphone et partent à la prochaine connexion.',
    ],
    type: 'spec',
    at: 'app',
    age: 3,
    more: { indexStatus: 'indexing', lastIndexedAt: null },
  },
  {
    title: ['Crash reports of this month', 'Plantages du mois'],
    text: ['Eleven of fourteen come from turned photos.', 'Onze sur quatorze viennent de photos tournées.'],
    type: 'reference',
    at: 'app',
    age: 0,
    card: 'crash',
    more: { indexStatus: 'pending', lastIndexedAt: null },
  },
  {
    title: ['Store descriptions', 'Textes des magasins d’applications'],
    text: ['Your shop, in your pocket.', 'Votre boutique, dans votre poche.'],
    type: 'document',
    at: 'app',
    age: 21,
  },
  {
    title: ['Release checklist', 'Liste avant publication'],
    text: [
      '- [ ] Version number\n- [ ] Pictures\n- [ ] Release notes',
      '- [ ] Numéro de version\n- [ ] Images\n- [ ] Notes de version',
    ],
    type: 'template',
    at: 'app',
    age: 260,
  },
  {
    title: ['The first week of a customer', 'La première semaine d’un client'],
    text: [
      'Day 1: welcome. Day 3: the first order. Day 7: a call.',
      'Jour 1 : bienvenue. Jour 3 : la première commande. Jour 7 : un appel.',
    ],
    type: 'brief',
    at: 'customers',
    age: 4,
  },
  {
    title: ['Answers to frequent questions', 'Réponses aux questions fréquentes'],
    text: [
      '**Where is my parcel?** In the mail with the green button.',
      '**Où est mon colis ?** Dans l’e-mail au bouton vert.',
    ],
    type: 'reference',
    at: 'customers',
    age: 210,
    more: { indexStatus: 'failed', lastIndexedAt: null, indexError: 'The text could not be split.' },
  },
  {
    title: ['Northwind: what happened when', 'Marceau : la chronologie'],
    text: [
      '- Delivery 1 came nine days late.\n- Delivery 2 was incomplete.\n- The invoice names both.',
      '- La livraison 1 est arrivée neuf jours trop tard.\n- La livraison 2 était incomplète.\n- La facture cite les deux.',
    ],
    type: 'document',
    at: 'dispute',
    age: 2,
    card: 'timeline',
  },
  {
    title: ['Letter to the lawyer', "Lettre à l'avocate"],
    text: [
      'Dear Ms Hale, please find the timeline attached.',
      'Chère Maître Hale, vous trouverez la chronologie ci-jointe.',
    ],
    type: 'document',
    at: 'dispute',
    age: 1,
    more: { accessMode: 'restricted', ownerId: 'user-marc', shares: [{ granteeUserId: 'user-ada', role: 'viewer' }] },
  },
  {
    title: ['Plan of last year', "Plan de l'an dernier"],
    text: ['Done, mostly.', 'Fait, en grande partie.'],
    type: 'document',
    at: 'workspace',
    folder: 'old',
    age: 300,
    more: { archivedAt: 'now' },
  },
  {
    title: ['Old price list', 'Ancienne liste de prix'],
    text: ['No longer valid.', "N'est plus valable."],
    type: 'reference',
    at: 'web',
    age: 120,
    more: { archivedAt: 'now' },
  },
  {
    title: ['Nine people at the checkout', 'Neuf personnes devant le panier'],
    text: [
      'Six of nine looked for the price of the delivery first.\n\n- Two gave up at the voucher field.\n- One called the shop.',
      'Six sur neuf ont d’abord cherché le prix de la livraison.\n\n- Deux ont renoncé devant le code promo.\n- Une a appelé la boutique.',
    ],
    type: 'note',
    at: 'web',
    folder: 'interviews',
    age: 14,
    tags: ['checkout'],
  },
  {
    title: ['Call with Nora’s neighbour', 'Appel avec la voisine de Nora'],
    text: [
      'She buys by telephone, because the page forgets her address.',
      'Elle achète par téléphone : la page oublie son adresse.',
    ],
    type: 'note',
    at: 'web',
    folder: 'calls',
    age: 9,
  },
]

/**
 * `inside` is the key of the parent, and a folder without it stands at the top. 'calls' lies in
 * 'interviews', which lies in 'research', so its path is Research, Interviews, Calls in December.
 * Parents are listed before their children, and parent and child have the same `at`; keep both
 * when adding one. The chain must not lead back to itself, and the types don't prevent that.
 * `archived` is either true or left out, so there is no false to look for.
 */
export const FOLDERS: Record<string, { name: Both; at: DocumentLine['at']; inside?: string; archived?: true }> = {
  handbook: { name: ['Handbook', 'Manuel'], at: 'workspace' },
  hiring: { name: ['Hiring', 'Recrutement'], at: 'workspace', inside: 'handbook' },
  research: { name: ['Research', 'Recherches'], at: 'web' },
  interviews: { name: ['Interviews', 'Entretiens'], at: 'web', inside: 'research' },
  calls: { name: ['Calls in December', 'Appels de décembre'], at: 'web', inside: 'interviews' },
  decisions: { name: ['Decisions', 'Décisions'], at: 'web' },
  old: { name: ['Last year', "L'an dernier"], at: 'workspace', archived: true },
}
