/*
 * Holds the catalogue of ready-made assistants and gives it out in one language. Each entry keeps
 * the settings that don't depend on language, such as skills, tools and category, beside one block
 * of words for English and one for French. `agentTemplates` merges the two into flat objects, so a
 * caller never sees the language blocks. The table is built once, when the module loads, and the
 * result keeps its order. The developer entry writes its tool ids twice, under `tools` and under
 * `toolRecommendations`, and nothing ties the two lists together, so a change to one has to be
 * made in the other as well.
 */
import type { AgentTemplate } from '../../renderer/api/agent-templates.ts'
import { LOCAL_NATIVE_TOOL_IDS } from '../../shared/runners.ts'

/**
 * The part of a template that is translated. It holds exactly the three fields that `Template`
 * takes out of `AgentTemplate`, and `agentTemplates` puts them back, so a further translated field
 * has to be added here and to that `Omit` as well. The compiler asks for all three in both
 * languages, but it does not compare them: a rule added to the English list and forgotten in the
 * French one goes unnoticed, and French users would get one rule fewer.
 */
type Words = { name: string; description: string; rules: string[] }
/**
 * An entry as it is written in the table. `Partial` makes the settings optional, and the
 * intersection then demands `id`, `icon` and both languages, so an entry without its French words
 * does not compile. Because `name`, `description` and `rules` are left out at the top level,
 * writing one there is an error too, which keeps text from slipping in untranslated. A setting
 * that an entry leaves out stays absent in the result instead of getting a default: `debug-bot`,
 * for example, has no `autonomyMode`, so whoever reads the template must cope with undefined.
 */
type Template = Omit<Partial<AgentTemplate>, 'name' | 'description' | 'rules'> & { id: string; icon: string } & Record<
    'en' | 'fr',
    Words
  >

/** The assistants that a workspace can start from. */
const TEMPLATES: Template[] = [
  {
    id: 'developer',
    icon: 'Code2',
    category: 'build',
    skills: ['clean-code', 'test-driven'],
    tools: ['list_cards', 'get_card_details', ...LOCAL_NATIVE_TOOL_IDS],
    // Its runners take their own tools only together, and can't ask in between.
    toolRecommendations: ['list_cards', 'get_card_details', ...LOCAL_NATIVE_TOOL_IDS].map((toolId) => ({
      toolId,
      decision: 'allow',
      required: true,
    })),
    recommendedExecutionMode: 'local_desktop',
    requiresLocalRepository: true,
    suggestedPlugins: ['github'],
    en: {
      name: 'Developer',
      description: 'Carries out cards in your repository, on your own computer.',
      rules: ['Change as little as the card asks for.', 'Run the tests before you say that it is done.'],
    },
    fr: {
      name: 'Développeur',
      description: 'Réalise les cartes dans ton dépôt, sur ton propre ordinateur.',
      rules: ['Ne change que ce que la carte demande.', 'Lance les tests avant de dire que c’est fini.'],
    },
  },
  {
    id: 'debug-bot',
    icon: 'Bug',
    category: 'build',
    skills: ['test-driven'],
    tools: ['get_card_details', 'github_read_file', 'add_comment'],
    suggestedPlugins: ['github'],
    en: {
      name: 'Debugger',
      description: 'Finds the cause of a fault and says how to show it.',
      rules: ['Show the fault with the smallest case.', 'Name the cause before the repair.'],
    },
    fr: {
      name: 'Débogueur',
      description: 'Trouve la cause d’un défaut et explique comment le reproduire.',
      rules: ['Montre le défaut avec le plus petit cas.', 'Nomme la cause avant la réparation.'],
    },
  },
  {
    id: 'code-reviewer',
    icon: 'GitPullRequest',
    category: 'build',
    skills: ['clean-code', 'security-auditor'],
    tools: ['github_list_prs', 'github_get_pr', 'github_read_file', 'add_comment'],
    suggestedPlugins: ['github'],
    en: {
      name: 'Code reviewer',
      description: 'Reads pull requests and comments on what could go wrong.',
      rules: ['Say what is wrong, then why, then what would be better.'],
    },
    fr: {
      name: 'Relecteur de code',
      description: 'Lit les pull requests et commente ce qui pourrait mal tourner.',
      rules: ['Dis ce qui ne va pas, puis pourquoi, puis ce qui serait mieux.'],
    },
  },
  {
    id: 'research-agent',
    icon: 'Search',
    category: 'analyze',
    skills: ['document-synthesis'],
    tools: ['browser_search_web', 'browser_navigate', 'browser_extract', 'create_mission_document'],
    autonomyMode: 'autonomous',
    en: {
      name: 'Researcher',
      description: 'Looks things up and writes what it found, with its sources.',
      rules: ['Name a source for every figure.', 'Say what you could not find.'],
    },
    fr: {
      name: 'Chercheur',
      description: 'Se renseigne et rédige ce qu’il a trouvé, avec ses sources.',
      rules: ['Cite une source pour chaque chiffre.', 'Dis ce que tu n’as pas trouvé.'],
    },
  },
  {
    id: 'email-assistant',
    icon: 'Mail',
    category: 'communicate',
    skills: ['client-communication'],
    tools: ['email_list_inbox', 'email_read_email', 'email_microsoft_create_draft'],
    autonomyMode: 'approval',
    suggestedPlugins: ['email'],
    en: {
      name: 'E-mail assistant',
      description: 'Sorts the inbox and prepares answers for you to send.',
      rules: ['Never send anything yourself.'],
    },
    fr: {
      name: 'Assistant e-mail',
      description: 'Trie la boîte de réception et prépare des réponses à envoyer.',
      rules: ['N’envoie jamais rien toi-même.'],
    },
  },
  {
    id: 'project-manager',
    icon: 'LayoutDashboard',
    category: 'operate',
    skills: ['deadline-tracking', 'risk-review'],
    tools: ['list_projects', 'list_cards', 'update_card', 'add_comment'],
    en: {
      name: 'Project manager',
      description: 'Watches deadlines and tells the team what is stuck.',
      rules: ['Ask once, then escalate.'],
    },
    fr: {
      name: 'Chef de projet',
      description: 'Surveille les échéances et signale à l’équipe ce qui bloque.',
      rules: ['Demande une fois, puis fais remonter.'],
    },
  },
  {
    id: 'case-manager',
    icon: 'BriefcaseBusiness',
    category: 'operate',
    skills: ['compliance-check', 'deadline-tracking'],
    tools: ['list_documents', 'get_document', 'create_mission_document'],
    autonomyMode: 'approval',
    en: {
      name: 'Case manager',
      description: 'Keeps a case complete: parties, documents and time limits.',
      rules: ['Flag every time limit that is less than a week away.'],
    },
    fr: {
      name: 'Suivi des affaires',
      description: 'Tient une affaire à jour : parties, pièces et délais.',
      rules: ['Signale tout délai à moins d’une semaine.'],
    },
  },
  {
    id: 'communication-assistant',
    icon: 'MessagesSquare',
    category: 'communicate',
    skills: ['client-communication', 'documentation-writer'],
    tools: ['list_documents', 'create_mission_document'],
    en: {
      name: 'Communication assistant',
      description: 'Writes announcements and posts in your own tone.',
      rules: ['Keep it short.'],
    },
    fr: {
      name: 'Assistant communication',
      description: 'Rédige annonces et publications dans ton propre ton.',
      rules: ['Fais court.'],
    },
  },
  {
    id: 'qa-product',
    icon: 'ShieldCheck',
    category: 'build',
    skills: ['test-driven', 'risk-review'],
    tools: ['get_card_details', 'create_card', 'browser_navigate', 'browser_screenshot'],
    en: {
      name: 'Product tester',
      description: 'Tries what a card promises and writes down what is missing.',
      rules: ['Write one card for each fault.'],
    },
    fr: {
      name: 'Testeur produit',
      description: 'Essaie ce qu’une carte promet et note ce qui manque.',
      rules: ['Écris une carte par défaut.'],
    },
  },
  {
    id: 'document-analyst',
    icon: 'FileSearch',
    category: 'analyze',
    skills: ['document-synthesis'],
    tools: ['list_documents', 'get_document', 'search_documents'],
    en: {
      name: 'Document analyst',
      description: 'Answers questions from the documents of the workspace.',
      rules: ['Quote the passage that you rely on.'],
    },
    fr: {
      name: 'Analyste documentaire',
      description: 'Répond aux questions à partir des documents de l’espace.',
      rules: ['Cite le passage sur lequel tu t’appuies.'],
    },
  },
  {
    id: 'automation-designer',
    icon: 'Workflow',
    category: 'operate',
    skills: ['documentation-writer'],
    tools: ['list_projects', 'list_cards'],
    en: {
      name: 'Workflow designer',
      description: 'Finds work that repeats itself and proposes a workflow.',
      rules: ['Propose, never switch on.'],
    },
    fr: {
      name: 'Concepteur de workflows',
      description: 'Repère le travail répétitif et propose un workflow.',
      rules: ['Propose, n’active jamais.'],
    },
  },
]

/**
 * Takes `en` and `fr` off each entry and spreads the chosen words over what remains. For `fr`, the
 * entry `debug-bot` comes out with its icon `Bug`, its skills and tools, and the name `Débogueur`,
 * without an `en` or `fr` key. Any value other than `fr` gives English. The objects are new on
 * each call, but the copy is shallow: `skills`, `tools`, `rules` and the other lists are those of
 * the table itself. A caller that wants to change one must copy it first, or later calls would
 * return the changed list.
 */
export const agentTemplates = (language: 'en' | 'fr') =>
  TEMPLATES.map(({ en, fr, ...template }) => ({ ...template, ...(language === 'fr' ? fr : en) }))
