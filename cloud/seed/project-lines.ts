/*
 * Holds the demonstration content as plain data in two languages: four projects with their labels,
 * knowledge, phases and cards, and the types that give them their shape. The function sowProject
 * in projects.ts walks a ProjectLines value from top to bottom and turns each entry into stored
 * rows, picking one language per place. Entries refer to one another by position (labels,
 * deliverables) or by English title (the card to finish first), so reordering or rewording one
 * entry can break another. Dates are written as offsets in days, which keeps the content fresh
 * whenever it is sown.
 */
import type { CardPriority, CardStatus } from '../../renderer/api/cards.ts'
import type { SeedAgent } from './agents.ts'
import type { PEOPLE } from './ids.ts'
import type { ProgressStep } from '../projects/progress-statuses.ts'

/** English and French. */
export type Both = readonly [en: string, fr: string]
/**
 * A person or an agent, by key. The lookup in idOf tries PEOPLE first and treats every other key
 * as an agent of the place, so a key found in both would mean the person.
 */
export type Who = keyof typeof PEOPLE | SeedAgent

/**
 * Only the title and the step are required. For the rest sowCard fills in a default: an empty
 * description, the status open, false for the two flags, null for dates and priority, and empty
 * lists.
 */
export interface CardLine {
  /**
   * The English title is also the key under which sowProject remembers the card, so it has to be
   * unique within a project; with two alike, the later card would win. The title in the place's
   * language is compared with the titles in CARDS as well, and a match gives the card its fixed
   * id. Changing the wording here therefore means changing it in both `after` and CARDS.
   */
  title: Both
  /**
   * Chooses the column on the board. The status is not derived from it in sowCard, so a finished
   * card names both the step done and the status done.
   */
  step: ProgressStep
  /**
   * The description, with Markdown headings and lists where it is longer. Blank lines are written
   * as \n\n inside one string.
   */
  text?: Both
  /**
   * Leaving this out is not quite the same as writing open: both store open, but a status that is
   * written out also records a task_status_changed event in the card's history.
   */
  status?: CardStatus
  /**
   * Typed as true rather than boolean, so a card either carries the flag or omits it. An archived
   * card still gets a row on the board, but it does not use up a position in its column.
   */
  archived?: true
  /**
   * Separate from being done. Here it appears only on cards whose step and status are both done,
   * while some finished cards go without it, so that both cases can be seen.
   */
  accepted?: true
  /**
   * Cards without one are stored with null, which is different from low.
   */
  priority?: CardPriority
  /** Days from today. */
  due?: number
  /**
   * Counted from today like `due`, and negative for the past. A start of -5 with a due date of 2
   * gives a card that began five days ago and runs for seven days in all.
   */
  start?: number
  /**
   * The order matters: the first one named is recorded as the person or agent who changed the
   * status. A card with nobody assigned gets PEOPLE.ada for that event.
   */
  who?: Who[]
  /** Places in the project's labels. */
  labels?: number[]
  /** The first `checked` of them are done. */
  checklist?: Both[]
  /**
   * Missing counts as 0. With 2 of four items, the items at places 0 and 1 are done and those at 2
   * and 3 are open, because the test is place < checked. The finished items therefore have to come
   * first in the list.
   */
  checked?: number
  /**
   * Each becomes a card of its own that points to this one as its parent. The first is stored as
   * done and the others as open, so a list of three shows one finished subtask.
   */
  subtasks?: Both[]
  /**
   * Written oldest first. Their dates are worked out backwards from the length of the list, so the
   * last one is always from yesterday and adding one moves the earlier ones back by a day. The
   * first comment also receives two reactions.
   */
  comments?: [who: Who, ...text: Both][]
  /**
   * One open request for help at most. Proposed answers suit a question; without them an empty
   * list is stored, as for the blocker about the photo archive.
   */
  attention?: { kind: 'blocker' | 'question'; title: Both; details: Both; answers?: Both[] }
  /** The title of a card that has to be finished first. */
  after?: string
  /** The deliverable that it serves, by its place: phase, then deliverable. */
  serves?: [number, number]
}

/**
 * A phase has no id of its own in the data. Its id and those of its deliverables are built from
 * their places, so moving a phase changes the ids and the meaning of every `serves` that points
 * past it.
 */
export interface PhaseLine {
  name: Both
  text: Both
  /**
   * Only turned into words, such as "3 weeks" or "3 semaines". No date is calculated from it, and
   * the project's deadline is set separately.
   */
  weeks: number
  /**
   * The first of a phase gets high priority and the others medium, so the most important one
   * belongs at the top.
   */
  deliverables: Both[]
}

/**
 * Everything needed to sow one project except its id, name and workspace, which come from the
 * place. The same lines serve both languages and can be sown for several places.
 */
export interface ProjectLines {
  text: Both
  /**
   * Days from today. Null has to be written out for a project without a deadline, whereas a card
   * simply leaves out its due date.
   */
  deadline: number | null
  /**
   * An owner and a repository name, joined by a slash. Projects that are not about software leave
   * it out, and null is stored.
   */
  repository?: string
  /**
   * Cards refer to these by place, starting at 0. A new label belongs at the end, because
   * inserting one earlier would shift every number after it onto the wrong label.
   */
  labels: [color: string, ...name: Both][]
  /**
   * Everybody who is assigned to a card or writes a comment in the projects below is listed here.
   * Nothing in sowProject compares the two, so keep them in step when a name is added to a card.
   */
  members: Who[]
  /**
   * The place in the list decides more than the order. Entries at even places are stored as coming
   * from the wizard and those at odd places as entered by hand, and each is dated one day later
   * than the one before, from 20 days ago.
   */
  knowledge: [axis: string, ...insight: Both][]
  /**
   * May be empty. With at least one phase, the first is recorded as carried out; without any, the
   * list of carried-out phases stays empty too. Cards of a project without phases must not use
   * `serves`.
   */
  phases: PhaseLine[]
  /**
   * The order is visible in the result. The first card is dated 40 days ago and each following one
   * a day later, and cards that share a step stand in their column in this order.
   */
  cards: CardLine[]
}

/**
 * Shared by WEB and APP, whose cards count on these places: 0 is design, 1 content, 2 engineering,
 * 3 bug and 4 research. Sowing adds separate label rows for each project, so the two do not share
 * ids. The large project spreads its cards over labels 0 to 4 as well and needs all five entries.
 */
const PRODUCT_LABELS: ProjectLines['labels'] = [
  ['#2563eb', 'Design', 'Design'],
  ['#16a34a', 'Content', 'Contenu'],
  ['#d97706', 'Engineering', 'Technique'],
  ['#dc2626', 'Bug', 'Anomalie'],
  ['#7c3aed', 'Research', 'Recherche'],
]

/**
 * The fullest example, with three phases, a chain of cards that wait for one another, a question
 * and a blocker. The function sowExtras builds on it: it attaches a file to the first card and
 * links the cards at places 0 to 2 with those at 4 to 6, so at least seven cards have to stay. The
 * large project borrows all of it except the phases and cards. As an example of the numbering,
 * `serves: [1, 0]` on the first card means the second phase and its first deliverable, the
 * three-step checkout.
 */
export const WEB: ProjectLines = {
  text: [
    'A faster site that answers the three questions customers ask before they buy.',
    "Un site plus rapide, qui répond aux trois questions que les clients posent avant d'acheter.",
  ],
  deadline: 38,
  repository: 'acme/website',
  labels: PRODUCT_LABELS,
  members: ['ada', 'lea', 'marc', 'nora', 'scout', 'quill'],
  knowledge: [
    ['scope', 'Shop, prices and help. The blog stays where it is.', 'Boutique, tarifs et aide. Le blog ne bouge pas.'],
    ['target', 'People who compare three offers in one evening.', 'Des gens qui comparent trois offres en une soirée.'],
    [
      'priorities',
      'Speed before looks, checkout before search.',
      "La vitesse avant l'allure, le panier avant la recherche.",
    ],
    [
      'constraints',
      'No new payment provider before spring.',
      'Pas de nouveau prestataire de paiement avant le printemps.',
    ],
    ['risks', 'The old product data has gaps.', 'Les anciennes fiches produit sont incomplètes.'],
  ],
  phases: [
    {
      name: ['Foundations', 'Fondations'],
      text: ['What everything else stands on.', 'Ce sur quoi repose tout le reste.'],
      weeks: 3,
      deliverables: [
        ['Design system', 'Système de design'],
        ['Product data without gaps', 'Fiches produit complètes'],
      ],
    },
    {
      name: ['Buying', 'Achat'],
      text: ['From the first look to the receipt.', 'Du premier regard au reçu.'],
      weeks: 4,
      deliverables: [
        ['Three-step checkout', 'Panier en trois étapes'],
        ['Search that helps', 'Une recherche qui aide'],
        ['Pricing page', 'Page des tarifs'],
      ],
    },
    {
      name: ['Launch', 'Lancement'],
      text: ['Switch over without losing a visitor.', 'Basculer sans perdre un visiteur.'],
      weeks: 2,
      deliverables: [
        ['Redirects', 'Redirections'],
        ['Launch announcement', 'Annonce du lancement'],
      ],
    },
  ],
  cards: [
    {
      title: ['Shorten the checkout to three steps', 'Réduire le panier à trois étapes'],
      step: 'doing',
      status: 'in_progress',
      priority: 'high',
      due: 2,
      start: -5,
      who: ['marc', 'quill'],
      labels: [0, 2],
      serves: [1, 0],
      text: [
        '## Why\n\nOne visitor in three leaves between the address and the payment.\n\n## What\n\n- Address and payment on one page\n- The order stays in view\n- Guests pay without an account',
        "## Pourquoi\n\nUn visiteur sur trois part entre l'adresse et le paiement.\n\n## Quoi\n\n- Adresse et paiement sur une seule page\n- La commande reste visible\n- Les invités paient sans compte",
      ],
      checklist: [
        ['Merge address and payment', 'Réunir adresse et paiement'],
        ['Keep the order in view', 'Garder la commande visible'],
        ['Guest checkout', 'Achat sans compte'],
        ['Measure for a week', 'Mesurer pendant une semaine'],
      ],
      checked: 2,
      subtasks: [
        ['Draw the three steps', 'Dessiner les trois étapes'],
        ['Connect the payment form', 'Brancher le formulaire de paiement'],
        ['Write the error texts', "Rédiger les messages d'erreur"],
      ],
      comments: [
        [
          'lea',
          'The summary jumps on small screens. See the picture.',
          "Le récapitulatif saute sur petit écran. Voir l'image.",
        ],
        ['marc', 'Got it, I can see it below 380 px.', 'Vu, ça arrive sous 380 px.'],
        [
          'quill',
          'I merged the two forms. All checkout tests pass.',
          "J'ai réuni les deux formulaires. Tous les tests du panier passent.",
        ],
        [
          'ada',
          'Lovely. Let us try it with ten customers on Thursday.',
          'Superbe. Essayons-le jeudi avec dix clients.',
        ],
      ],
    },
    {
      title: ['Make the product search forgive typos', 'Tolérer les fautes de frappe dans la recherche'],
      step: 'review',
      priority: 'medium',
      due: 1,
      who: ['nora', 'quill'],
      labels: [2],
      serves: [1, 1],
      comments: [
        [
          'nora',
          '"trainres" now finds trainers. What about two wrong letters?',
          '« basktes » trouve maintenant les baskets. Et avec deux fautes ?',
        ],
      ],
    },
    {
      title: [
        'Load product images only when they come into view',
        'Charger les images quand elles deviennent visibles',
      ],
      step: 'doing',
      status: 'in_progress',
      priority: 'medium',
      due: 4,
      who: ['nora'],
      labels: [2],
      serves: [1, 1],
    },
    {
      title: ['Write the new pricing page', 'Rédiger la nouvelle page des tarifs'],
      step: 'doing',
      status: 'in_progress',
      priority: 'high',
      due: -2,
      who: ['lea', 'scout'],
      labels: [1],
      serves: [1, 2],
      attention: {
        kind: 'question',
        title: ['Show prices with or without tax?', 'Afficher les prix avec ou sans taxes ?'],
        details: [
          'Two of the five competitors show both. Companies expect prices without tax.',
          'Deux concurrents sur cinq affichent les deux. Les entreprises attendent des prix hors taxes.',
        ],
        answers: [
          ['Both, with tax first', 'Les deux, taxes comprises en premier'],
          ['Without tax, with a switch', 'Hors taxes, avec un bouton'],
        ],
      },
      comments: [
        [
          'ada',
          'Three plans are enough. The fourth only confuses.',
          'Trois formules suffisent. La quatrième embrouille.',
        ],
      ],
    },
    {
      title: ['Fill the gaps in the product data', 'Compléter les fiches produit'],
      step: 'doing',
      status: 'in_progress',
      priority: 'high',
      due: 6,
      who: ['scout'],
      labels: [1],
      serves: [0, 1],
      checklist: [
        ['Sizes', 'Tailles'],
        ['Materials', 'Matières'],
        ['Care instructions', "Conseils d'entretien"],
      ],
      checked: 1,
    },
    {
      title: ['Publish the product pages', 'Publier les fiches produit'],
      step: 'todo',
      priority: 'medium',
      due: 12,
      who: ['marc'],
      labels: [2],
      serves: [1, 1],
      after: 'Fill the gaps in the product data',
    },
    {
      title: ['Choose the photographs for the home page', "Choisir les photos de la page d'accueil"],
      step: 'todo',
      priority: 'low',
      due: 9,
      who: ['lea'],
      labels: [0],
      attention: {
        kind: 'blocker',
        title: ['The photo archive asks for a password', 'La photothèque demande un mot de passe'],
        details: [
          'The account that I was given has expired. Somebody with the right to renew it has to sign in once.',
          "Le compte que j'ai reçu a expiré. Quelqu'un qui peut le renouveler doit se connecter une fois.",
        ],
      },
    },
    {
      title: ['Redirect the old addresses', 'Rediriger les anciennes adresses'],
      step: 'todo',
      priority: 'high',
      due: 30,
      who: ['nora'],
      labels: [2],
      serves: [2, 0],
      after: 'Publish the product pages',
    },
    {
      title: ['Write the launch announcement', "Écrire l'annonce du lancement"],
      step: 'todo',
      due: 34,
      who: ['ada', 'lea'],
      labels: [1],
      serves: [2, 1],
    },
    {
      title: ['Ask ten customers to try the new checkout', 'Faire essayer le panier à dix clients'],
      step: 'todo',
      due: 5,
      who: ['ada'],
      labels: [4],
    },
    { title: ['Cookie notice in one sentence', 'Bandeau cookies en une phrase'], step: 'todo', labels: [1] },
    {
      title: ['Let visitors compare two products', 'Permettre de comparer deux produits'],
      step: 'todo',
      priority: 'low',
      labels: [0, 4],
    },
    { title: ['Make the help pages printable', "Rendre les pages d'aide imprimables"], step: 'todo', priority: 'low' },
    {
      title: ['Check every page with a keyboard only', 'Vérifier chaque page au clavier seul'],
      step: 'todo',
      priority: 'medium',
      due: 20,
      labels: [2, 4],
    },
    { title: ['Newsletter sign-up on the receipt', 'Inscription à la lettre sur le reçu'], step: 'todo' },
    {
      title: ['Delivery times per country', 'Délais de livraison par pays'],
      step: 'review',
      due: 0,
      who: ['marc'],
      labels: [1],
    },
    {
      title: ['Choose a typeface that reads well on phones', 'Choisir une police lisible sur téléphone'],
      step: 'done',
      status: 'done',
      accepted: true,
      due: -12,
      who: ['lea'],
      labels: [0],
      serves: [0, 0],
    },
    {
      title: ['One button style for the whole site', 'Un seul style de bouton pour tout le site'],
      step: 'done',
      status: 'done',
      accepted: true,
      due: -9,
      who: ['lea'],
      labels: [0],
      serves: [0, 0],
    },
    {
      title: ['Move the images to a faster server', 'Déplacer les images sur un serveur plus rapide'],
      step: 'done',
      status: 'done',
      due: -6,
      who: ['nora'],
      labels: [2],
      serves: [0, 1],
    },
    {
      title: ['Interview five former customers', 'Interroger cinq anciens clients'],
      step: 'done',
      status: 'done',
      accepted: true,
      due: -20,
      who: ['ada'],
      labels: [4],
    },
    {
      title: ['Chat window on every page', 'Fenêtre de discussion sur chaque page'],
      step: 'todo',
      status: 'cancelled',
      labels: [0],
    },
    {
      title: ['Countdown to the launch', 'Compte à rebours du lancement'],
      step: 'todo',
      archived: true,
      who: ['marc'],
    },
    {
      title: ['Snow on the home page', "De la neige sur la page d'accueil"],
      step: 'done',
      status: 'done',
      archived: true,
      who: ['lea'],
    },
  ],
}

/**
 * Uses the same labels as WEB but has two phases, so the first number of `serves` can be 0 or 1
 * here. PEOPLE.ada is not among the members, although sowProject passes her to addProject and
 * names her as the creator of each card. The crash is due at -1, which makes it a day late.
 */
export const APP: ProjectLines = {
  text: [
    'The app that people can rely on in the underground.',
    "L'application sur laquelle on peut compter dans le métro.",
  ],
  deadline: 70,
  repository: 'acme/mobile',
  labels: PRODUCT_LABELS,
  members: ['nora', 'marc', 'iris', 'patch', 'quill'],
  knowledge: [
    ['quality', 'No draft is ever lost.', 'Aucun brouillon ne se perd, jamais.'],
    ['target', 'Field staff with one hand free.', 'Des équipes de terrain avec une seule main libre.'],
  ],
  phases: [
    {
      name: ['Works offline', 'Fonctionne hors connexion'],
      text: ['Everything that was seen can be read again.', 'Tout ce qui a été vu peut être relu.'],
      weeks: 5,
      deliverables: [
        ['Drafts that survive', 'Des brouillons qui survivent'],
        ['Calm notifications', 'Des notifications discrètes'],
      ],
    },
    {
      name: ['Public beta', 'Bêta publique'],
      text: ['A hundred customers try it.', "Cent clients l'essaient."],
      weeks: 4,
      deliverables: [['Beta in both stores', 'Bêta dans les deux boutiques']],
    },
  ],
  cards: [
    {
      title: ['Keep drafts while the phone is offline', 'Garder les brouillons hors connexion'],
      step: 'doing',
      status: 'in_progress',
      priority: 'high',
      due: 3,
      start: -8,
      who: ['quill', 'nora'],
      labels: [2],
      serves: [0, 0],
      text: [
        'A draft is saved on the phone first and sent when there is a connection.',
        "Un brouillon est d'abord enregistré sur le téléphone, puis envoyé dès qu'il y a du réseau.",
      ],
      checklist: [
        ['Store drafts on the phone', 'Enregistrer les brouillons sur le téléphone'],
        ['Send them when the connection is back', 'Les envoyer au retour du réseau'],
        ['Show what still waits', 'Montrer ce qui attend encore'],
      ],
      checked: 1,
    },
    {
      title: ['Bundle push notifications into one a morning', 'Regrouper les notifications en une par matin'],
      step: 'todo',
      priority: 'medium',
      due: 10,
      who: ['marc'],
      labels: [0],
      serves: [0, 1],
    },
    {
      title: ['Crash when a photo is rotated twice', 'Plantage quand une photo est tournée deux fois'],
      step: 'doing',
      status: 'in_progress',
      priority: 'high',
      due: -1,
      who: ['patch', 'iris'],
      labels: [3],
      text: [
        '1. Take a photo\n2. Rotate it\n3. Rotate it again\n\nThe app closes.',
        "1. Prendre une photo\n2. La tourner\n3. La tourner encore\n\nL'application se ferme.",
      ],
      comments: [
        [
          'iris',
          'Happens on every phone with less than 4 GB of memory.',
          'Ça arrive sur tous les téléphones de moins de 4 Go de mémoire.',
        ],
        [
          'patch',
          'The picture is decoded a second time before the first copy is released.',
          "L'image est décodée une deuxième fois avant que la première copie ne soit libérée.",
        ],
      ],
    },
    {
      title: ['Dark colours that follow the phone', 'Des couleurs sombres qui suivent le téléphone'],
      step: 'review',
      due: 2,
      who: ['marc'],
      labels: [0],
    },
    {
      title: ['Scan a barcode in low light', 'Lire un code-barres en faible lumière'],
      step: 'todo',
      priority: 'medium',
      labels: [2, 4],
    },
    {
      title: ['Bigger tap areas in the delivery list', 'Zones plus grandes dans la liste des livraisons'],
      step: 'todo',
      due: 7,
      who: ['marc'],
      labels: [0],
    },
    { title: ['Sign in with a fingerprint', 'Connexion par empreinte'], step: 'todo', priority: 'low', who: ['iris'] },
    {
      title: ['Ask for the location only when it is needed', 'Demander la position seulement quand il la faut'],
      step: 'review',
      due: 1,
      who: ['iris'],
      labels: [2],
    },
    {
      title: ['Start within two seconds on old phones', 'Démarrer en deux secondes sur un vieux téléphone'],
      step: 'todo',
      priority: 'high',
      due: 21,
      who: ['nora'],
      labels: [2],
    },
    {
      title: ['Invite the first hundred testers', 'Inviter les cent premiers testeurs'],
      step: 'todo',
      due: 45,
      serves: [1, 0],
    },
    {
      title: ['Texts for both app stores', 'Textes pour les deux boutiques'],
      step: 'todo',
      due: 40,
      labels: [1],
      serves: [1, 0],
    },
    {
      title: ['Remove the old login screen', "Retirer l'ancien écran de connexion"],
      step: 'done',
      status: 'done',
      accepted: true,
      due: -4,
      who: ['nora'],
      labels: [2],
    },
    {
      title: ['Translate the error messages', "Traduire les messages d'erreur"],
      step: 'done',
      status: 'done',
      due: -3,
      who: ['marc'],
      labels: [1],
    },
    { title: ['Widget for the home screen', "Widget pour l'écran d'accueil"], step: 'todo', status: 'cancelled' },
  ],
}

/**
 * Brings three labels of its own, so label numbers run from 0 to 2 and mean something else than in
 * WEB. There are no phases, and therefore no card names a deliverable. The first card is due at 0,
 * which is today and not a missing date.
 */
export const CUSTOMERS: ProjectLines = {
  text: [
    'New customers see a result in their first week.',
    'Les nouveaux clients voient un résultat dès la première semaine.',
  ],
  deadline: 25,
  labels: [
    ['#0d9488', 'E-mail', 'E-mail'],
    ['#db2777', 'Call', 'Appel'],
    ['#64748b', 'Guide', 'Guide'],
  ],
  members: ['lea', 'ada', 'relay'],
  knowledge: [['team', 'Léa writes, Ada calls.', 'Léa écrit, Ada appelle.']],
  phases: [],
  cards: [
    {
      title: ['Rewrite the welcome e-mails', 'Réécrire les e-mails de bienvenue'],
      step: 'doing',
      status: 'in_progress',
      priority: 'medium',
      due: 0,
      who: ['lea', 'relay'],
      labels: [0],
      comments: [['ada', 'Shorter. One question an e-mail.', 'Plus court. Une question par e-mail.']],
    },
    {
      title: ['First-week checklist for new customers', 'Liste de la première semaine pour les nouveaux clients'],
      step: 'todo',
      priority: 'high',
      due: 3,
      who: ['ada'],
      labels: [2],
    },
    {
      title: [
        'Call everybody who has not signed in for a week',
        'Appeler ceux qui ne se sont pas connectés depuis une semaine',
      ],
      step: 'todo',
      due: 4,
      who: ['ada'],
      labels: [1],
    },
    {
      title: ['Film the two-minute tour', 'Filmer la visite en deux minutes'],
      step: 'review',
      due: 2,
      who: ['lea'],
      labels: [2],
    },
    { title: ['Ask why people leave', 'Demander pourquoi les gens partent'], step: 'todo', labels: [1] },
    {
      title: ['Template for the hand-over from sales', 'Modèle pour le passage de relais commercial'],
      step: 'done',
      status: 'done',
      accepted: true,
      due: -7,
      who: ['ada'],
    },
    {
      title: ['Collect the twenty most asked questions', 'Réunir les vingt questions les plus posées'],
      step: 'done',
      status: 'done',
      due: -2,
      who: ['relay'],
      labels: [2],
    },
  ],
}

/**
 * The smallest of the four, without knowledge, phases or a repository, which exercises the empty
 * case of each. Only labels 0 and 1 exist. The offer for a settlement waits for the timeline, and
 * its `after` repeats that card's English title letter for letter. Two of the members have no card
 * assigned to them.
 */
export const DISPUTE: ProjectLines = {
  text: [
    'Three late deliveries, one open invoice. The hearing is in five weeks.',
    "Trois livraisons en retard, une facture impayée. L'audience est dans cinq semaines.",
  ],
  deadline: 35,
  labels: [
    ['#b45309', 'Evidence', 'Preuve'],
    ['#4338ca', 'Letter', 'Courrier'],
  ],
  members: ['ada', 'victor', 'compass'],
  knowledge: [],
  phases: [],
  cards: [
    {
      title: ['Timeline of the disputed deliveries', 'Chronologie des livraisons contestées'],
      step: 'doing',
      status: 'in_progress',
      priority: 'high',
      due: 4,
      who: ['ada'],
      labels: [0],
    },
    {
      title: ['Answer the letter of 3 March', 'Répondre au courrier du 3 mars'],
      step: 'todo',
      priority: 'high',
      due: 1,
      who: ['ada'],
      labels: [1],
    },
    {
      title: ['Ask the carrier for the signed receipts', 'Demander au transporteur les reçus signés'],
      step: 'review',
      due: -3,
      who: ['ada'],
      labels: [0],
    },
    {
      title: ['Compare the contract with the price list', 'Comparer le contrat et la liste des prix'],
      step: 'todo',
      due: 8,
      labels: [0],
    },
    {
      title: ['Prepare the offer for a settlement', "Préparer la proposition d'accord"],
      step: 'todo',
      due: 18,
      after: 'Timeline of the disputed deliveries',
    },
    {
      title: ['Collect all e-mails with the customer', 'Réunir tous les e-mails échangés avec le client'],
      step: 'done',
      status: 'done',
      accepted: true,
      due: -10,
      who: ['ada'],
      labels: [0],
    },
  ],
}
