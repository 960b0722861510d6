import type {
  ToolAccessCounts,
  ToolAccessPolicy,
  ToolCatalogCapability,
  ToolCatalogTool,
  ToolDecision,
} from '../../renderer/api/tool-access.ts'

type Language = 'en' | 'fr'
type Words = Record<Language, string>

const CAPABILITIES: Record<string, Words> = {
  'project.board': { en: 'Boards and cards', fr: 'Tableaux et cartes' },
  'document.library': { en: 'Documents', fr: 'Documents' },
  'card.comments': { en: 'Comments', fr: 'Commentaires' },
  'agent.skills': { en: 'Skills and memory', fr: 'Compétences et mémoire' },
  'browser.web': { en: 'Web pages', fr: 'Pages web' },
  'github.code': { en: 'GitHub repositories', fr: 'Dépôts GitHub' },
  'plugin.email': { en: 'E-mail', fr: 'E-mail' },
  'local.repository': { en: 'Local repository', fr: 'Dépôt local' },
  'local.terminal': { en: 'Terminal', fr: 'Terminal' },
  'local.web': { en: 'Web from the computer', fr: 'Web depuis le poste' },
}

type Kind = 'read' | 'write' | 'collab'
type Line = [id: string, capability: string, kind: Kind, en: string, fr: string]

/** Every tool that an agent can be allowed: what it changes and what it says of itself. */
const TOOLS: Line[] = [
  ['list_projects', 'project.board', 'read', 'List the projects', 'Lister les projets'],
  ['list_columns', 'project.board', 'read', 'List the columns of a board', "Lister les colonnes d'un tableau"],
  ['list_cards', 'project.board', 'read', 'List the cards of a project', "Lister les cartes d'un projet"],
  ['get_card_details', 'project.board', 'read', 'Read a card', 'Lire une carte'],
  ['get_project_details', 'project.board', 'read', 'Read a project', 'Lire un projet'],
  ['get_project_members', 'project.board', 'read', 'List the members of a project', "Lister les membres d'un projet"],
  ['create_card', 'project.board', 'write', 'Create a card', 'Créer une carte'],
  ['create_cards_bulk', 'project.board', 'write', 'Create several cards', 'Créer plusieurs cartes'],
  ['update_card', 'project.board', 'write', 'Change a card', 'Modifier une carte'],
  ['move_card', 'project.board', 'write', 'Move a card', 'Déplacer une carte'],
  ['assign_card', 'project.board', 'collab', 'Assign a card', 'Attribuer une carte'],
  ['get_card_comments', 'card.comments', 'read', 'Read the comments of a card', "Lire les commentaires d'une carte"],
  ['add_comment', 'card.comments', 'collab', 'Comment on a card', 'Commenter une carte'],
  ['list_documents', 'document.library', 'read', 'List the documents', 'Lister les documents'],
  ['get_document', 'document.library', 'read', 'Read a document', 'Lire un document'],
  ['search_documents', 'document.library', 'read', 'Search the documents', 'Chercher dans les documents'],
  ['create_mission_document', 'document.library', 'write', 'Write a document', 'Rédiger un document'],
  ['update_mission_document', 'document.library', 'write', 'Change a document', 'Modifier un document'],
  ['recall_memories', 'agent.skills', 'read', 'Recall what it learned', "Se rappeler ce qu'il a appris"],
  ['save_memory', 'agent.skills', 'write', 'Keep something in mind', 'Retenir quelque chose'],
  ['create_skill', 'agent.skills', 'write', 'Create a skill', 'Créer une compétence'],
  ['describe_tools', 'agent.skills', 'read', 'Describe its tools', 'Décrire ses tools'],
  ['request_tool_access', 'agent.skills', 'read', 'Ask for a tool', 'Demander un tool'],
  ['browser_search_web', 'browser.web', 'read', 'Search the web', 'Chercher sur le web'],
  ['browser_navigate', 'browser.web', 'read', 'Open a web page', 'Ouvrir une page web'],
  ['browser_screenshot', 'browser.web', 'read', 'Take a picture of a page', 'Photographier une page'],
  ['github_list_prs', 'github.code', 'read', 'List the pull requests', 'Lister les pull requests'],
  ['github_read_file', 'github.code', 'read', 'Read a file', 'Lire un fichier'],
  ['email_list_inbox', 'plugin.email', 'read', 'List the inbox', 'Lister la boîte de réception'],
  ['email_read_email', 'plugin.email', 'read', 'Read an e-mail', 'Lire un e-mail'],
  ['email_microsoft_create_draft', 'plugin.email', 'write', 'Write a draft', 'Rédiger un brouillon'],
  ['repo.read', 'local.repository', 'read', 'Read the files of the repository', 'Lire les fichiers du dépôt'],
  ['repo.write', 'local.repository', 'write', 'Change the files of the repository', 'Modifier les fichiers du dépôt'],
  ['terminal.exec', 'local.terminal', 'write', 'Run commands', 'Exécuter des commandes'],
  ['web.fetch', 'local.web', 'read', 'Read web pages', 'Lire des pages web'],
  ['web.search', 'local.web', 'read', 'Search the web', 'Chercher sur le web'],
]

export const CATALOG_REVISION = 'catalog-3'

const label = (id: string) => {
  const words = id.replace(/[._]/g, ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

const toTool = (language: Language, [id, capabilityId, kind, en, fr]: Line): ToolCatalogTool => ({
  id,
  name: label(id),
  description: language === 'fr' ? fr : en,
  capabilityId,
  category: kind,
  riskLevel: kind === 'read' && !id.startsWith('email_') ? 'safe' : 'sensitive',
  accessLevel: kind === 'read' ? 'read' : 'act',
  fidelity: capabilityId === 'local.terminal' ? 'partial' : 'exact',
  availability: { role: true, plugin: capabilityId !== 'plugin.email', provider: true, machine: true },
  securitySignature: `${id}@1`,
  ...(capabilityId === 'plugin.email' && { pluginSlug: 'email' }),
  ...(capabilityId === 'github.code' && { pluginSlug: 'github' }),
  supportsApprovalReplay: !capabilityId.startsWith('local.'),
})

export const catalogTools = (language: Language) => TOOLS.map((line) => toTool(language, line))

export const catalogCapabilities = (language: Language): ToolCatalogCapability[] =>
  Object.entries(CAPABILITIES).map(([id, words]) => {
    const kinds = TOOLS.filter(([, capability]) => capability === id).map(([, , kind]) => kind)
    const readCount = kinds.filter((kind) => kind === 'read').length
    const group = id.startsWith('local.') ? 'local' : 'workspace'
    return { id, group, name: words[language], readCount, actionCount: kinds.length - readCount }
  })

function decide(policy: ToolAccessPolicy, { id, capabilityId, category, riskLevel }: ToolCatalogTool): ToolDecision {
  if (policy.mode === 'none') return 'deny'
  const explicit = policy.decisions[id]
  if (explicit || policy.mode === 'custom') return explicit ?? 'deny'
  if (policy.mode === 'all') return 'allow'
  const level = policy.capabilityLevels[capabilityId] ?? 'none'
  if (level === 'none' || (level === 'read' && category !== 'read')) return 'deny'
  return category === 'read' || riskLevel === 'safe' ? 'allow' : 'ask'
}

/** What a policy would let an agent do, counted by tool. */
export function countDecisions(policy: ToolAccessPolicy): ToolAccessCounts {
  const counts = { allow: 0, ask: 0, deny: 0 }
  for (const tool of catalogTools('en')) counts[decide(policy, tool)]++
  return counts
}

export const allowedToolIds = (policy: ToolAccessPolicy) =>
  catalogTools('en')
    .filter((tool) => decide(policy, tool) !== 'deny')
    .map(({ id }) => id)

/** A policy as the page would save it for one of its simple presets. */
export function presetPolicy(preset: 'none' | 'read' | 'supervised' | 'all'): ToolAccessPolicy {
  const acts = preset === 'all' || preset === 'supervised'
  const level = acts ? 'act' : 'read'
  const tools = catalogTools('en')
  return {
    version: 1,
    mode: preset === 'none' ? 'none' : preset === 'all' ? 'all' : 'managed',
    capabilityLevels:
      preset === 'none' ? {} : Object.fromEntries(Object.keys(CAPABILITIES).map((capability) => [capability, level])),
    decisions: {},
    inheritance: {
      safeNewTools: acts ? 'allow' : preset === 'read' ? 'review' : 'deny',
      sensitiveNewTools: acts ? 'ask' : 'deny',
      degradedTools: 'deny',
    },
    acceptedPartialFingerprints: {},
    trustedPartialRunnerUpdates: {},
    reviewedToolSignatures: Object.fromEntries(tools.map(({ id, securitySignature }) => [id, securitySignature])),
    knownToolIds: tools.map(({ id }) => id).toSorted(),
    catalogRevision: CATALOG_REVISION,
  }
}
