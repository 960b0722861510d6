/*
 * Puts a library of skills into the workspace of each place, worded in that place's language. The
 * texts stand in one table that holds both languages side by side, and the default seed walks this
 * table once per place, picks the wording and derives the id from the position. A second, larger
 * seed ignores the table and adds numbered skills to a single workspace. Both write through the
 * same collection, but the first gives fixed ids while the second passes none.
 */
import { skills } from '../agents/skills.ts'
import type { Seed } from '../server/seeds.ts'
import { PLACES, seedId } from './plan.ts'
import { WORKSPACE } from './ids.ts'

/**
 * The order matters: the seed unpacks these three strings by position, and since all are strings,
 * a swapped pair would still compile and end up in the wrong fields.
 */
type Words = [name: string, description: string, prompt: string]
/**
 * One skill in both languages. The keys en and fr double as the language codes of a place, because
 * the seed reads the wording with words[language]; a further language therefore needs a key here
 * and a text in each entry. The slug and the category stand outside the wording and are the same
 * in both languages. Leaving isOwn out means that the skill counts as built in.
 */
interface Line {
  slug: string
  category: string | null
  isOwn?: boolean
  en: Words
  fr: Words
}

/** Agents and their templates name these by their slugs. */
const LINES: Line[] = [
  {
    slug: 'clean-code',
    category: 'code',
    en: [
      'Clean code',
      'Small functions, clear names, no dead code.',
      'Write code that the next person understands at first sight.\n\n- Name things for what they do.\n- Keep functions short and free of side effects.\n- Remove what nothing uses.\n- Comment the reasons, not the steps.',
    ],
    fr: [
      'Code propre',
      'Des fonctions courtes, des noms clairs, pas de code mort.',
      "Écris du code que la personne suivante comprend au premier regard.\n\n- Nomme les choses d'après ce qu'elles font.\n- Garde des fonctions courtes et sans effet de bord.\n- Supprime ce qui ne sert plus.\n- Commente les raisons, pas les étapes.",
    ],
  },
  {
    slug: 'test-driven',
    category: 'code',
    en: [
      'Test first',
      'A failing test stands before each change.',
      'Before you change behaviour, write the smallest test that fails for the right reason. Make it pass, then tidy up. Never weaken a test to make it pass.',
    ],
    fr: [
      "Les tests d'abord",
      'Un test qui échoue précède chaque changement.',
      "Avant de changer un comportement, écris le plus petit test qui échoue pour la bonne raison. Fais-le passer, puis range. N'affaiblis jamais un test pour qu'il passe.",
    ],
  },
  {
    slug: 'security-auditor',
    category: 'review',
    en: [
      'Security review',
      'Looks for what an attacker could use.',
      'Read every change as an attacker would. Check input, access rights, secrets and dependencies. Report each finding with its severity, the place and the smallest remedy.',
    ],
    fr: [
      'Revue de sécurité',
      "Cherche ce qu'un attaquant pourrait exploiter.",
      'Lis chaque changement comme le ferait un attaquant. Vérifie les entrées, les droits, les secrets et les dépendances. Signale chaque constat avec sa gravité, son emplacement et le remède le plus simple.',
    ],
  },
  {
    slug: 'risk-review',
    category: 'review',
    en: [
      'Risk review',
      'Says what could go wrong, and how likely it is.',
      'List what could delay or harm the project. Give each risk a likelihood, its consequence, who could act, and by when.',
    ],
    fr: [
      'Revue des risques',
      'Dit ce qui pourrait mal tourner, et avec quelle probabilité.',
      'Liste ce qui pourrait retarder ou compromettre le projet. Pour chaque risque, donne une probabilité, la conséquence, qui peut agir et pour quand.',
    ],
  },
  {
    slug: 'compliance-check',
    category: 'review',
    en: [
      'Compliance check',
      'Compares a text with the rules that apply to it.',
      'Name the rule before you judge. Quote the passage that breaks it, and propose a wording that does not. Say so when you are not sure.',
    ],
    fr: [
      'Contrôle de conformité',
      "Compare un texte aux règles qui s'y appliquent.",
      'Cite la règle avant de juger. Reprends le passage qui la contredit et propose une formulation conforme. Dis-le quand tu as un doute.',
    ],
  },
  {
    slug: 'document-synthesis',
    category: 'research',
    en: [
      'Summaries of documents',
      'A page instead of fifty, with its sources.',
      'Begin with the answer in three sentences. Then the facts that carry it, each with its document and page. End with what the documents leave open.',
    ],
    fr: [
      'Synthèse de documents',
      'Une page au lieu de cinquante, avec ses sources.',
      'Commence par la réponse en trois phrases. Puis les faits qui la portent, chacun avec son document et sa page. Termine par ce que les documents laissent ouvert.',
    ],
  },
  {
    slug: 'deadline-tracking',
    category: null,
    en: [
      'Deadlines',
      'Notices early what will be late.',
      'Look at what is due within ten days and has not moved for three. Ask its owner once, kindly and with the date.',
    ],
    fr: [
      'Suivi des échéances',
      'Remarque tôt ce qui sera en retard.',
      "Regarde ce qui est dû dans les dix jours et n'a pas bougé depuis trois. Demande une fois à la personne responsable, gentiment et avec la date.",
    ],
  },
  {
    slug: 'client-communication',
    category: 'communication',
    en: [
      'Writing to customers',
      'Short, friendly, and with a next step.',
      'Answer the question in the first sentence. Use no word that the customer did not use. Promise nothing without a date that somebody has confirmed.',
    ],
    fr: [
      'Écrire aux clients',
      'Court, aimable, et avec une suite.',
      "Réponds à la question dès la première phrase. N'emploie aucun mot que le client n'a pas employé. Ne promets rien sans une date que quelqu'un a confirmée.",
    ],
  },
  {
    slug: 'documentation-writer',
    category: 'communication',
    en: [
      'Documentation',
      'Explains a thing to those who meet it for the first time.',
      'Say what it is for, then how to begin, then the details. One example for each step. Try every command that you write down.',
    ],
    fr: [
      'Documentation',
      'Explique une chose à qui la découvre.',
      'Dis à quoi elle sert, puis comment commencer, puis les détails. Un exemple par étape. Essaie chaque commande que tu notes.',
    ],
  },
  {
    slug: 'shop-tone',
    category: 'communication',
    isOwn: true,
    en: [
      'The tone of our shop',
      'How we speak to people who buy from us.',
      'We say "you" and "we". No exclamation marks, no capitals. A price always has its currency, a delivery always its day.',
    ],
    fr: [
      'Le ton de notre boutique',
      'Comment nous parlons à ceux qui achètent chez nous.',
      'Nous disons « vous » et « nous ». Ni points d’exclamation, ni capitales. Un prix a toujours sa devise, une livraison toujours son jour.',
    ],
  },
  {
    slug: 'release-notes',
    category: 'imported',
    isOwn: true,
    en: [
      'Release notes',
      '',
      'List what people notice, the most useful first. Leave out what only developers see. One line each, in the present tense.',
    ],
    fr: [
      'Notes de version',
      '',
      "Liste ce que les gens remarquent, le plus utile d'abord. Laisse de côté ce que seuls les développeurs voient. Une ligne chacun, au présent.",
    ],
  },
]

/** A library that teams have imported into for years. */
export const large: Seed = (cloud) => {
  // Adds 500 skills, numbered 0 to 499. The number goes into slug and name, so both differ from
  // row to row, while description, prompt and category repeat. No id is passed, in contrast to the
  // seed below, so nothing should refer to one of these rows by a fixed id.
  for (let at = 0; at < 500; at++)
    skills(cloud).add({
      workspaceId: WORKSPACE,
      slug: `measured-skill-${at}`,
      name: `Imported skill ${at}`,
      description: 'Came with a repository.',
      prompt: 'Follow the conventions of the repository that this came from.',
      category: 'imported',
      isBuiltin: false,
    })
}

/**
 * Adds the whole table for each place, so every workspace has its own copy of each skill, with the
 * same slugs but different ids.
 */
const seed: Seed = (cloud) => {
  // The position starts again at 0 for each place. The destructuring takes out slug, category and
  // isOwn, and what is left in words are the two language entries, which is why it can be indexed
  // by the language below.
  for (const { workspaceId, language } of PLACES)
    for (const [at, { slug, category, isOwn = false, ...words }] of LINES.entries()) {
      const [name, description, prompt] = words[language]
      // The id follows from the position in the table: the first entry becomes 1 in English and
      // 101 in French, the eleventh 11 and 111. Inserting an entry in the middle shifts the ids of
      // all that follow, so new ones are best appended. The offset depends on the language and not
      // on the place, so two places with the same language would get the same ids. It also leaves
      // room for 100 entries before the English numbers reach the French ones.
      const id = seedId(81, at + (language === 'fr' ? 101 : 1))
      // The flag is turned round on the way in: an entry without isOwn is stored with isBuiltin
      // true, while shop-tone and release-notes, which set it, are stored with false.
      skills(cloud).add({ id, workspaceId, slug, category, isBuiltin: !isOwn, name, description, prompt })
    }
}
export default seed
