/*
 * Gives each seeded place the same nine agents, worded in its language, and three access profiles,
 * two of which agents point to. An agent's ids follow from its position in NAMES and the language,
 * so other seeds can compute them without a lookup. The seed stores the profiles of a place first,
 * then merges the shared fields of an agent, the wording for the language and a few extras chosen
 * by slug into one addAgent call. A separate large seed adds only tools, in bulk.
 */
import type { Agent } from '../../renderer/api/agents.ts'
import { addAgent } from '../agents/agents.ts'
import type { Cloud } from '../server/cloud.ts'
import type { Seed } from '../server/seeds.ts'
import { localAgentPolicy, measuredTools, runnerContexts, toolAccessProfiles } from '../agents/tool-access.ts'
import { presetPolicy } from '../agents/tool-catalog.ts'
import { CAPABILITIES } from '../agents/tool-lines.ts'
import { acceptPartialRunner } from '../../shared/tool-access/drafts.ts'
import type { ToolAccessPolicy } from '../../shared/tool-access/records.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'

/** The agents of both workspaces; `userIdOf` and `configIdOf` name them in other seeds. */
const NAMES = ['pell', 'scout', 'patch', 'quill', 'relay', 'compass', 'beacon', 'sentry', 'scribe'] as const
/**
 * Derived from NAMES, so a name added there does not compile until AGENTS has an entry for it.
 */
export type SeedAgent = (typeof NAMES)[number]

/**
 * Pell is 1 in English and 101 in French, Scribe 9 and 109. The position counts, so a name put in
 * the middle of NAMES shifts the ids of those after it; add new ones at the end. The two ranges
 * stay apart up to a hundred names.
 */
const numberOf = (place: SeedPlace, name: SeedAgent) => NAMES.indexOf(name) + (place.language === 'fr' ? 101 : 1)
export const agentUserId = (place: SeedPlace, name: SeedAgent) => seedId(11, numberOf(place, name))
export const agentConfigId = (place: SeedPlace, name: SeedAgent) => seedId(12, numberOf(place, name))

/**
 * The three omitted fields depend on the language and come from the tuples instead: name,
 * description, then the rules, of which there may be none, as with Pell. What is left is shared by
 * both languages.
 */
type Line = Omit<Partial<Agent>, 'name' | 'description' | 'rules'> & {
  en: [name: string, description: string, ...rules: string[]]
  fr: [name: string, description: string, ...rules: string[]]
}

/**
 * The order here has no effect, since the seed walks through NAMES. The date of Scribe is computed
 * once, when the module loads.
 */
const AGENTS: Record<SeedAgent, Line> = {
  pell: {
    isSystem: true,
    autonomyMode: 'supervised',
    en: ['Pell', 'The assistant of the workspace. Knows its way around and asks when it does not.'],
    fr: ['Pell', "L'assistant de l'espace. Connaît les lieux, et demande quand ce n'est pas le cas."],
  },
  scout: {
    autonomyMode: 'autonomous',
    skills: ['document-synthesis'],
    en: ['Scout', 'Looks things up and writes what it found.', 'Name a source for every figure.'],
    fr: ['Éclaireur', "Se renseigne et rédige ce qu'il a trouvé.", 'Cite une source pour chaque chiffre.'],
  },
  patch: {
    autonomyMode: 'approval',
    scope: { data: 'team' },
    skills: ['test-driven'],
    en: ['Patch', 'Finds the cause of a fault.', 'Show the fault with the smallest case.', 'Never guess.'],
    fr: ['Rustine', "Trouve la cause d'un défaut.", 'Montre le défaut avec le plus petit cas.', 'Ne devine jamais.'],
  },
  quill: {
    executionMode: 'local_desktop',
    localRunner: { provider: 'codex', model: 'gpt-5-codex', targetMode: 'any_compatible', hostId: null, options: {} },
    skills: ['clean-code', 'test-driven'],
    en: ['Quill', 'Carries out cards in the repository on your computer.', 'Run the tests before you finish.'],
    fr: ['Plume', 'Réalise les cartes dans le dépôt sur ton ordinateur.', 'Lance les tests avant de finir.'],
  },
  relay: {
    autonomyMode: 'approval',
    scope: { data: 'own' },
    approvalPolicy: { external_message: 'always' },
    skills: ['client-communication'],
    en: ['Relay', 'Sorts the inbox and prepares answers.', 'Never send anything yourself.'],
    fr: ['Relais', 'Trie la boîte de réception et prépare des réponses.', "N'envoie jamais rien toi-même."],
  },
  compass: {
    status: 'paused',
    skills: ['deadline-tracking', 'risk-review'],
    en: ['Compass', 'Watches deadlines and says what is stuck.', 'Ask once, then escalate.'],
    fr: ['Boussole', 'Surveille les échéances et dit ce qui bloque.', 'Demande une fois, puis fais remonter.'],
  },
  beacon: {
    executionMode: 'external_mcp',
    mcpOnly: true,
    en: ['Beacon', 'An outside tool that reports from the build server.'],
    fr: ['Balise', 'Un outil externe qui rend compte du serveur de build.'],
  },
  sentry: {
    status: 'disabled',
    skills: ['security-auditor'],
    en: ['Sentry', 'Reviewed dependencies until the audit was over.'],
    fr: ['Vigie', "Relisait les dépendances jusqu'à la fin de l'audit."],
  },
  scribe: {
    archivedAt: daysFromNow(-40),
    status: 'disabled',
    en: ['Scribe', 'Wrote the release notes of the first version.'],
    fr: ['Scribe', 'Rédigeait les notes de la première version.'],
  },
}

/**
 * Key, preset, English and French name, English and French description. The seed picks profiles by
 * position, so reordering the rows would hand agents the wrong one.
 */
const PROFILES = [
  [
    'read',
    'read',
    'Reads only',
    'Lecture seule',
    'Looks at everything, changes nothing.',
    'Voit tout, ne change rien.',
  ],
  [
    'team',
    'supervised',
    'Works with the team',
    "Travaille avec l'équipe",
    'Reads freely, asks before it changes something.',
    'Lit librement, demande avant de changer quelque chose.',
  ],
  ['free', 'all', 'Trusted', 'De confiance', 'For agents that you know well.', 'Pour les agents que tu connais bien.'],
] as const

/**
 * Returns the stored profiles in the order of PROFILES, with ids from 1 in English and from 101 in
 * French. Each policy starts as a preset with one outdated tool signature, and the runners of the
 * workspace are then folded into it one after another; with no runners it stays as it was. The
 * constant `older` stands further down, which works because this runs after the module has loaded.
 */
function addProfiles(cloud: Cloud, place: SeedPlace) {
  const isFrench = place.language === 'fr'
  const runners = runnerContexts(cloud, place.workspaceId)
  return PROFILES.map(([key, preset, name, nom, description, descriptif], at) =>
    toolAccessProfiles(cloud).add({
      id: seedId(13, at + (isFrench ? 101 : 1)),
      workspaceId: place.workspaceId,
      name: isFrench ? nom : name,
      description: isFrench ? descriptif : description,
      policy: runners.reduce(acceptPartialRunner, older(presetPolicy(preset))),
      revision: 1,
      systemKey: key === 'read' ? 'read_only' : null,
    }),
  )
}

/** Written before one of the tools changed. */
const older = (policy: ToolAccessPolicy): ToolAccessPolicy => ({
  ...policy,
  reviewedToolSignatures: { ...policy.reviewedToolSignatures, browser_navigate: 'browser_navigate@1' },
})

/** The local agents accept the runners of the seeded computers. */
export const needs = ['desktop-hosts']

/** Two thousand tools, as a workspace with many plugins has. */
export const large: Seed = (cloud) => {
  // Ids that begin with `local.` are left out, so none of the bulk tools is filed under such a
  // capability.
  const capabilities = Object.keys(CAPABILITIES).filter((id) => !id.startsWith('local.'))
  for (let at = 0; at < 1950; at++) {
    const words = `Does one thing of many, number ${at}`
    // Every third tool writes, starting with number 0: 650 write and 1300 read. The capabilities
    // are dealt out in turn by the remainder below, so they get nearly equal shares.
    const kind = at % 3 ? 'read' : 'write'
    const id = `measured_tool_${at}`
    measuredTools(cloud).add({ id, line: [id, capabilities[at % capabilities.length]!, kind, words, words] })
  }
}

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    // Runs before the agents because they refer to the ids of these rows. The first profile, the
    // one that only reads, is skipped: no agent here uses it.
    const [, team, free] = addProfiles(cloud, place)
    for (const slug of NAMES) {
      // Takes the wording out, so that `en` and `fr` do not end up as fields of the stored agent.
      const { en, fr, ...fields } = AGENTS[slug]
      const [name, description, ...rules] = place.language === 'fr' ? fr : en
      // Later spreads win: the shared fields come first, then the fixed ones, then the extras by
      // slug, where a false condition spreads nothing. Patch and Relay share the team profile and
      // Scout has the free one, while Quill and Compass carry a policy of their own instead of a
      // profile id.
      addAgent(cloud, {
        ...fields,
        id: agentConfigId(place, slug),
        userId: agentUserId(place, slug),
        workspaceId: place.workspaceId,
        slug,
        name,
        description,
        rules,
        archivedAt: fields.archivedAt ?? null,
        createdById: PEOPLE.ada,
        ...(slug === 'pell' && { systemKey: 'pell' }),
        ...((slug === 'patch' || slug === 'relay') && { toolAccessProfileId: team!.id }),
        ...(slug === 'scout' && { toolAccessProfileId: free!.id }),
        ...(slug === 'quill' && {
          toolAccessPolicy: localAgentPolicy(runnerContexts(cloud, place.workspaceId, { provider: 'codex' })),
          acceptsNewRunners: true,
        }),
        ...(slug === 'sentry' && { tools: ['list_cards', 'get_card_details', 'github_read_file'] }),
        ...(slug === 'compass' && { toolAccessPolicy: presetPolicy('read') }),
      })
    }
  }
}
export default seed
