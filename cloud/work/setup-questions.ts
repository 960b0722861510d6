/*
 * Holds the questions of the set-up wizard in English and French and turns them into the objects
 * that the wizard works with. The questions are kept as short tuples in one table, with small
 * helpers for the extra fields of an option. A call picks one language, fills in what a line left
 * out and lays the extra fields over each option. Questions and options come out in the order in
 * which the table has them.
 */
import type { SetupWizardOption, SetupWizardQuestion } from '../../renderer/api/setup-wizard.ts'
import { pickIn } from '../server/words.ts'

/**
 * Both halves are plain strings, so the compiler can't notice a swapped pair; the order has to be
 * kept by hand.
 */
type Pair = [en: string, fr: string]
/**
 * Meaning goes by position. An option with extra fields but no description therefore writes
 * undefined in third place, as 'product' does. The first entry becomes both the `id` and the
 * `value` of the finished option.
 */
type OptionLine = [id: string, label: Pair, description?: Pair, more?: Partial<SetupWizardOption>]
interface QuestionLine {
  /**
   * Must stay unique in the table, because the finished questions carry nothing else that tells
   * them apart in both languages.
   */
  id: string
  question: Pair
  /**
   * Becomes 'single' when left out. The brief uses 'none', since it offers no options and takes a
   * text of one's own instead.
   */
  selectionMode?: SetupWizardQuestion['selectionMode']
  /**
   * Becomes false when left out, so a question accepts an answer outside of its options only where
   * its line says so.
   */
  allowCustom?: boolean
  /**
   * Becomes an empty list when left out, so the finished question has an array in any case.
   */
  options?: OptionLine[]
}

/**
 * One object serves many options. That works because its fields are spread into a new option each
 * time and the object itself is not handed out.
 */
const best = { recommended: true }
/**
 * `metadata` comes after the spread, so one passed in `more` would be replaced and not merged.
 * `of('tech', best)` gives `recommended: true` with `metadata: { domain: 'tech' }`.
 */
const of = (domain: string, more: Partial<SetupWizardOption> = {}) => ({ ...more, metadata: { domain } })
/**
 * Here `more` goes into the metadata, and last, so that it can replace the defaults. For
 * 'local_folder' the `sourceKey` stays, `sourceKind` and `pluginSlugs` turn into 'desktop' and
 * ['desktop'], and `requiresConnection` remains true.
 */
const source = (sourceKey: string, more: Record<string, unknown> = {}, isBest = false) => ({
  recommended: isBest,
  metadata: { sourceKey, sourceKind: sourceKey, requiresConnection: true, pluginSlugs: [sourceKey], ...more },
})

/**
 * Some entries point at others by plain strings that no type checks. The domains 'tech' and
 * 'legal' are option ids of 'business_domain', and `impliedSourceIds` names options of
 * 'primary_sources'. Whoever renames one of those ids has to rename it in both places.
 */
const QUESTIONS: QuestionLine[] = [
  {
    id: 'project_brief',
    question: ['What are you working on?', 'Sur quoi travailles-tu ?'],
    selectionMode: 'none',
    allowCustom: true,
  },
  {
    id: 'business_domain',
    question: ['Which field is it?', "C'est dans quel domaine ?"],
    selectionMode: 'multiple',
    allowCustom: true,
    options: [
      ['tech', ['Software', 'Logiciel']],
      ['legal', ['Law', 'Droit']],
      ['finance', ['Finance', 'Finance']],
      ['hr', ['Human resources', 'Ressources humaines']],
      ['sales', ['Sales and marketing', 'Vente et marketing']],
      ['support', ['Customer support', 'Support client']],
      ['science', ['Research', 'Recherche']],
      ['construction', ['Construction', 'Construction']],
      ['other', ['Something else', 'Autre chose']],
    ],
  },
  {
    id: 'business_subdomain',
    question: ['What exactly?', 'Plus précisément ?'],
    options: [
      ['product', ['A product of our own', 'Un produit à nous'], undefined, of('tech', best)],
      ['agency', ['Work for clients', 'Des projets pour des clients'], undefined, of('tech')],
      ['litigation', ['Disputes', 'Contentieux'], undefined, of('legal', best)],
      ['contracts', ['Contracts', 'Contrats'], undefined, of('legal')],
      ['general', ['A bit of everything', 'Un peu de tout'], undefined, best],
    ],
  },
  {
    id: 'setup_goal',
    question: ['What should get easier first?', "Qu'est-ce qui doit devenir plus simple ?"],
    options: [
      ['follow', ['Seeing where everything stands', 'Voir où en est chaque chose'], undefined, best],
      ['deliver', ['Getting things finished', 'Terminer les choses']],
    ],
  },
  {
    id: 'work_intake',
    question: ['How does work reach you?', "Comment le travail t'arrive-t-il ?"],
    selectionMode: 'multiple',
    options: [
      [
        'cards',
        ['We write it down ourselves', 'On le note nous-mêmes'],
        ['Cards on a board', 'Des cartes sur un tableau'],
        best,
      ],
      [
        'email',
        ['By e-mail', 'Par e-mail'],
        ['Requests land in a mailbox', 'Les demandes arrivent dans une boîte mail'],
        { metadata: { impliedSourceIds: ['email'] } },
      ],
      [
        'issues',
        ['From reported issues', 'Des incidents signalés'],
        ['Issues of a repository', "Les tickets d'un dépôt"],
        { metadata: { impliedSourceIds: ['github'], domain: 'tech' } },
      ],
      ['meetings', ['In meetings', 'En réunion'], ['Decisions become cards', 'Les décisions deviennent des cartes']],
    ],
  },
  {
    id: 'primary_sources',
    question: ['Where is what your agents need to know?', 'Où se trouve ce que tes agents doivent savoir ?'],
    selectionMode: 'multiple',
    options: [
      [
        'documents',
        ['Documents in Quillon', 'Documents dans Quillon'],
        ['Nothing to connect', 'Rien à connecter'],
        { recommended: true, metadata: { sourceKey: 'documents', sourceKind: 'included' } },
      ],
      ['github', ['GitHub', 'GitHub'], ['Code and issues', 'Code et tickets'], source('github')],
      ['email', ['E-mail', 'E-mail'], ['A shared mailbox', 'Une boîte mail partagée'], source('email')],
      [
        'local_folder',
        ['A folder on this computer', 'Un dossier de cet ordinateur'],
        ['It stays on your computer', 'Il reste sur ton ordinateur'],
        source('local_folder', { sourceKind: 'desktop', pluginSlugs: ['desktop'] }),
      ],
    ],
  },
  {
    id: 'primary_tool',
    question: ['What do you use today?', "Qu'utilises-tu aujourd'hui ?"],
    options: [
      ['spreadsheet', ['Spreadsheets', 'Des tableurs'], undefined, best],
      ['tickets', ['A ticket tool', 'Un outil de tickets']],
      ['none', ['Nothing yet', 'Rien encore']],
    ],
  },
  {
    id: 'setup_pipelines',
    question: ['Which steps should work go through?', 'Par quelles étapes le travail doit-il passer ?'],
    selectionMode: 'multiple',
    options: [
      ['review', ['A person looks at it', 'Une personne relit'], undefined, best],
      ['checks', ['Automatic checks', 'Contrôles automatiques']],
    ],
  },
  {
    id: 'nav_modules',
    question: ['What do you want to see in the menu?', 'Que veux-tu voir dans le menu ?'],
    selectionMode: 'multiple',
    options: [
      ['pipelines', ['Workflows', 'Workflows'], ['Steps that repeat themselves', 'Les étapes qui se répètent'], best],
      ['knowledge', ['Knowledge', 'Connaissances'], ['Documents and memory', 'Documents et mémoire'], best],
      ['team', ['Team', 'Équipe'], ['People and agents', 'Personnes et agents'], best],
    ],
  },
  {
    id: 'autonomy_scope',
    question: ['How much may agents do by themselves?', "Que peuvent faire les agents d'eux-mêmes ?"],
    options: [
      ['read_only', ['Read and propose', 'Lire et proposer'], ['You do the rest', 'Tu fais le reste']],
      [
        'act_with_approval',
        ['Act once you agree', 'Agir avec ton accord'],
        ['They ask before they change something', 'Ils demandent avant de changer quelque chose'],
        best,
      ],
      [
        'act_unrestricted',
        ['Act freely', 'Agir librement'],
        ['For experienced teams', 'Pour les équipes expérimentées'],
        { metadata: { highRisk: true } },
      ],
    ],
  },
  {
    id: 'team_shape',
    question: ['Who works here?', 'Qui travaille ici ?'],
    options: [
      ['small', ['A small team', 'Une petite équipe'], undefined, best],
      ['solo', ['Only me', 'Moi seul']],
    ],
  },
  {
    id: 'sensitivity_level',
    question: ['How sensitive is the work?', 'Le travail est-il sensible ?'],
    options: [
      ['normal', ['Ordinary', 'Ordinaire'], undefined, best],
      ['confidential', ['Confidential', 'Confidentiel']],
      ['regulated', ['Regulated by law', 'Encadré par la loi']],
    ],
  },
  {
    id: 'automation_level',
    question: ['How fast should it go?', 'À quelle vitesse avancer ?'],
    options: [
      ['balanced', ['Steadily', 'Régulièrement'], undefined, best],
      ['guarded', ['Carefully', 'Prudemment']],
      ['fast', ['As fast as possible', 'Au plus vite']],
    ],
  },
  {
    id: 'workspace_use',
    question: ['What is this workspace for?', 'À quoi sert cet espace ?'],
    options: [
      ['product_team', ['A product team', 'Une équipe produit'], undefined, best],
      ['client_delivery', ['Work for clients', 'Des projets clients']],
      ['ops_team', ['Daily operations', "L'exploitation au quotidien"]],
    ],
  },
]

/**
 * Questions and options are new objects on each call, but a nested `metadata` is still the one
 * from the table. Callers should treat it as read-only, or a change would show up in later calls.
 */
export const setupQuestions = (language: 'en' | 'fr'): SetupWizardQuestion[] => {
  const say = pickIn(language)
  // `more` is spread last and can therefore override the fields before it. In English, 'general'
  // becomes id and value 'general', the label 'A bit of everything' and `recommended: true`; it
  // gets no `description` key at all, because spreading undefined adds nothing.
  return QUESTIONS.map(({ id, question, selectionMode = 'single', allowCustom = false, options = [] }) => ({
    id,
    question: say(question),
    selectionMode,
    allowCustom,
    options: options.map(([option, label, description, more]) => ({
      id: option,
      value: option,
      label: say(label),
      ...(description && { description: say(description) }),
      ...more,
    })),
  }))
}
