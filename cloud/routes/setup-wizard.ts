/*
 * Serves a setup wizard that turns a person's answers into proposed agents and actions, and later
 * carries out the actions they pick. Drafting stores nothing: the client sends the blueprints,
 * answers and chosen block ids back, and apply builds the actions anew from that body with the
 * same function. The three blocks that can be applied add agents, a first project and a usual
 * workflow. The user's language selects the texts and also the name by which the workflow is
 * recognised.
 */
import type {
  AgentBlueprint,
  SetupWizardAction,
  SetupWizardAnswer,
  SetupWizardApplyResult,
  SetupWizardAudit,
} from '../../renderer/api/setup-wizard.ts'
import { DEFAULT_PIPELINE_DEFINITION } from '../../renderer/api/pipeline-steps.ts'
import { agentTemplates } from '../agents/agent-templates.ts'
import { addAgent, agents } from '../agents/agents.ts'
import { requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { workspaces } from '../server/directory.ts'
import { fieldsOf, now, rowsOf } from '../server/input.ts'
import { connectedServices } from '../people/integrations.ts'
import { freeSlug } from '../people/new-workspace.ts'
import { pipelineTemplates } from '../pipelines/pipeline-templates.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { addProject } from '../projects/projects.ts'
import { joinNewProject, sendNewAgent } from '../work/agents-in-projects.ts'
import { setupQuestions } from '../work/setup-questions.ts'

const auditOf = ({ cloud, workspace, permissions }: WorkspaceCall): SetupWizardAudit => ({
  permissions,
  facts: { integrations: connectedServices(cloud, workspace.id) },
})

/**
 * The keys are option ids of the business_domain question, the values are template ids. Each id
 * has to exist in agentTemplates for both languages, because blueprint takes the found template
 * apart without checking for a miss.
 */
const TEMPLATES_OF: Record<string, string[]> = {
  tech: ['developer', 'code-reviewer', 'project-manager'],
  legal: ['case-manager', 'document-analyst', 'email-assistant'],
  support: ['email-assistant', 'document-analyst', 'project-manager'],
  sales: ['communication-assistant', 'research-agent', 'email-assistant'],
}
const USUAL = ['project-manager', 'research-agent', 'document-analyst']

/**
 * The rules against which each blueprint from a client is checked. A list of words, as for
 * autonomyMode, names the values that are accepted.
 */
const BLUEPRINT = {
  enabled: 'flag',
  name: 'text',
  description: 'text',
  autonomyMode: ['supervised', 'approval', 'autonomous'],
  rules: 'texts',
  skillSlugs: 'texts',
} as const

const answersIn = ({ body }: WorkspaceCall) =>
  fieldsOf<{ answers: SetupWizardAnswer[] }>(body, { answers: 'records' }).answers ?? []

/**
 * Gives undefined if no blueprints were sent, which is not the same as an empty list: draft falls
 * back to templates for the first and keeps the second as it is.
 */
function blueprintsIn({ body }: WorkspaceCall) {
  const asked = fieldsOf<{ agentBlueprints: AgentBlueprint[] }>(body, { agentBlueprints: 'records' }).agentBlueprints
  // The result is dropped, so this call matters only for refusing a malformed blueprint. What is
  // returned afterwards are the blueprints as sent, including fields that BLUEPRINT doesn't name.
  for (const each of asked ?? []) fieldsOf<AgentBlueprint>({ ...each }, BLUEPRINT)
  return asked
}

/**
 * Brings both forms of an answer to one list. With selectedOptionId 'tech' and no list it gives
 * ['tech'], and an unanswered question gives []. A list that was sent wins even when it is empty,
 * since ?? passes over null and undefined alone.
 */
function chosen(answers: SetupWizardAnswer[], questionId: string) {
  const answer = answers.find((each) => each.questionId === questionId)
  return answer?.selectedOptionIds ?? (answer?.selectedOptionId ? [answer.selectedOptionId] : [])
}

/** How far an assistant goes alone, by what people answer; without an answer it only proposes. */
const AUTONOMY: Record<string, AgentBlueprint['autonomyMode']> = {
  act_unrestricted: 'autonomous',
  act_with_approval: 'approval',
}

/**
 * An autonomy that AUTONOMY doesn't list, the empty default included, ends as 'supervised';
 * 'act_with_approval' becomes 'approval'.
 */
function blueprint(language: 'en' | 'fr', templateId: string, autonomy = ''): AgentBlueprint {
  const { name, description, rules, skills } = agentTemplates(language).find(({ id }) => id === templateId)!
  return {
    templateId,
    enabled: true,
    name,
    description,
    autonomyMode: AUTONOMY[autonomy] ?? 'supervised',
    configurationMode: 'simple',
    dataScope: 'workspace',
    skillSlugs: skills ?? [],
    rules,
    memories: [],
  }
}

/**
 * Here workflowLabel is more than a text to show: addUsualWorkflow looks for a pipeline template
 * of exactly this name in the same language. Whoever rewords it has to rename the template too,
 * and workflows added under the old name are no longer recognised.
 */
const WORDS = {
  en: {
    agents: 'Add the agents',
    board: 'Prepare a first board',
    boardAfter: 'To do, In progress, In validation, Done',
    workflow: 'Add the workflow',
    workflowLabel: 'Do, check, deliver',
    examples: ['A card that an agent prepares', 'A review before it is delivered'],
    connect: (source: string) => `Connect ${source}`,
    guide: ['Open the settings', 'Choose the source', 'Allow the access'],
    done: (title: string) => `${title}: done`,
    missing: (title: string) => `${title}: you may not change this`,
    project: 'First project',
  },
  fr: {
    agents: 'Ajouter les agents',
    board: 'Préparer un premier tableau',
    boardAfter: 'À faire, En cours, En validation, Terminé',
    workflow: 'Ajouter le workflow',
    workflowLabel: 'Faire, vérifier, livrer',
    examples: ['Une carte préparée par un agent', 'Une relecture avant la livraison'],
    connect: (source: string) => `Connecter ${source}`,
    guide: ['Ouvre les paramètres', 'Choisis la source', "Autorise l'accès"],
    done: (title: string) => `${title} : fait`,
    missing: (title: string) => `${title} : tu ne peux pas changer cela`,
    project: 'Premier projet',
  },
}

/** What the answers would change: assistants, a board, a workflow, and the sources that a person has to connect. */
function actionsFor(call: WorkspaceCall, blueprints: AgentBlueprint[]): SetupWizardAction[] {
  const words = WORDS[call.user.language]
  const answers = answersIn(call)
  // An integration that is listed but not configured still counts as unconnected, so its source is
  // offered again.
  const connected = connectedServices(call.cloud, call.workspace.id).filter(({ configured }) => configured)
  // A source stays if it needs a connection, was picked in the answers and isn't connected yet.
  // The last test compares option ids with integration slugs, so both must be spelled alike.
  const sources = setupQuestions(call.user.language)
    .find(({ id }) => id === 'primary_sources')!
    .options.filter(
      ({ id, metadata }) => metadata?.['requiresConnection'] && chosen(answers, 'primary_sources').includes(id),
    )
    .filter(({ id }) => !connected.some(({ slug }) => slug === id))
  // Disabled blueprints are left out of the text, as addAssistants leaves them out later: of three
  // with one switched off, two names are listed.
  const names = blueprints.flatMap(({ enabled, name }) => (enabled ? [name] : [])).join(', ')
  // The order here is the order in which apply works, whatever the order of the block ids sent.
  // The blockId is what a client returns to pick an action and what apply branches on; the
  // permission is merely named here and compared in apply.
  return [
    {
      id: 'assistants',
      blockId: 'agents',
      kind: 'create',
      title: words.agents,
      description: names,
      enabledByDefault: true,
      permission: 'workspace.manage_members',
    },
    {
      id: 'project-starter',
      blockId: 'board',
      kind: 'create',
      title: words.board,
      description: words.boardAfter,
      enabledByDefault: true,
      permission: 'project.create',
    },
    {
      id: 'workflow',
      blockId: 'pipelines',
      kind: 'create',
      title: words.workflow,
      description: words.workflowLabel,
      after: words.workflowLabel,
      enabledByDefault: true,
      permission: 'pipeline.create',
      metadata: { workflowLabel: words.workflowLabel, preparedExamples: words.examples },
    },
    ...sources.map(({ id, label, metadata }): SetupWizardAction => ({
      id: `connect-${id}`,
      blockId: 'integrations',
      kind: 'manual',
      title: words.connect(label),
      enabledByDefault: false,
      metadata: { ...metadata, guideSteps: words.guide },
    })),
  ]
}

function addAssistants(call: WorkspaceCall, blueprints: AgentBlueprint[]) {
  const { cloud, workspace, user } = call
  for (const { enabled, name, description, autonomyMode, rules, skillSlugs } of blueprints) {
    if (!enabled) continue
    // The agents are read again for each blueprint, so the one just added counts as well. Two
    // blueprints called the same in one request therefore don't both find the slug free.
    const slug = freeSlug(name, (asked) => rowsOf(call, agents(cloud)).some((agent) => agent.slug === asked))
    const fields = { name, description, autonomyMode, rules, skills: skillSlugs, createdById: user.id }
    sendNewAgent(cloud, addAgent(cloud, { ...fields, slug, workspaceId: workspace.id }))
  }
}

/** The usual way of a card, for every card that is given no other. Whoever sets up twice gets it once. */
function addUsualWorkflow({ cloud, workspace, user, permissions }: WorkspaceCall) {
  const name = WORDS[user.language].workflowLabel
  // The comparison uses the label in the language of the person who applies. A match is reused
  // with whatever steps it has by now, so changes people made to it survive another setup.
  const known = pipelines(cloud).find((row) => row.workspaceId === workspace.id && row.name === name)
  const template = pipelineTemplates(user.language, user.id).find((offered) => offered.name === name)!
  // For a new workflow the order of the spread counts: a template may bring its own startConfig,
  // but the fields after it hold whatever the template says. With no projects or scopes listed and
  // availability 'workspace', it isn't tied to one project.
  const workflow =
    known ??
    pipelines(cloud).add({
      startConfig: DEFAULT_PIPELINE_DEFINITION,
      ...template,
      workspaceId: workspace.id,
      enabled: true,
      availabilityMode: 'workspace',
      projectIds: [],
      scopeIds: [],
      updatedAt: now(),
    })
  // The action was admitted for 'pipeline.create' alone, so changing the workspace needs its own
  // check. A default that is already set is kept, because ??= fills in only null or undefined.
  if (permissions.includes('workspace.update')) workspace.defaultPipelineId ??= workflow.id
}

const routes: Routes = (api) => {
  api.workspace.get('/setup-wizard/status', 'workspace.read', auditOf)
  api.workspace.post('/setup-wizard/questions', 'ai.use', async ({ cloud, body, user }) => {
    await cloud.pause(0.4)
    // A language in the body goes before the user's own, and whatever isn't 'fr' gets the English
    // questions.
    const { language = user.language } = body
    return { questions: setupQuestions(language === 'fr' ? 'fr' : 'en') }
  })
  api.workspace.post('/setup-wizard/draft', 'ai.use', async (call) => {
    await call.cloud.pause(0.8)
    const answers = answersIn(call)
    // Without an answer the domain is an empty string, which is no key of TEMPLATES_OF, so the
    // draft takes USUAL. With 'legal' it starts from case-manager, document-analyst and
    // email-assistant.
    const [domain = ''] = chosen(answers, 'business_domain')
    const [autonomy] = chosen(answers, 'autonomy_scope')
    const templates = TEMPLATES_OF[domain] ?? USUAL
    // Blueprints that the client sends along are kept instead of being made from templates, so
    // edits survive when the draft is asked for again with other answers.
    const agentBlueprints = blueprintsIn(call) ?? templates.map((id) => blueprint(call.user.language, id, autonomy))
    return { actions: actionsFor(call, agentBlueprints), agentBlueprints, optimization: call.body['optimization'] }
  })
  api.workspace.post('/setup-wizard/propose-assistant', 'ai.use', async ({ cloud, body, user }) => {
    const need = requiredText(body, 'need')
    await cloud.pause(0.8)
    const used = Array.isArray(body['usedTemplateIds']) ? (body['usedTemplateIds'] as string[]) : []
    // Offers the first template that isn't in use yet. When all are used, the answer has an empty
    // name and no templateId, while the need still serves as the description.
    const template = agentTemplates(user.language).find(({ id }) => !used.includes(id))
    const common = {
      description: need,
      autonomyMode: 'supervised',
      skillSlugs: template?.skills ?? [],
      rules: template?.rules ?? [],
    }
    return template ? { templateId: template.id, name: template.name, ...common } : { name: '', ...common }
  })

  api.workspace.post('/setup-wizard/apply', 'ai.use', async (call): Promise<SetupWizardApplyResult> => {
    const { cloud, workspace, user, permissions } = call
    const words = WORDS[user.language]
    const blueprints = blueprintsIn(call) ?? []
    const { blockIds = [] } = fieldsOf<{ blockIds: string[] }>(call.body, { blockIds: 'texts' })
    // The actions are built again rather than read from the body, so a client picks blocks but
    // can't alter their permissions. Manual ones are dropped even if asked for, since a person has
    // to make those connections.
    const asked = actionsFor(call, blueprints).filter(
      ({ blockId, kind }) => kind !== 'manual' && blockIds.includes(blockId),
    )
    await cloud.pause(1)
    let boardDraft: SetupWizardApplyResult['boardDraft'] = null
    // A blocked action becomes a result of its own and doesn't stop the rest: someone who may
    // create projects but not manage members gets 'blocked' for the agents and 'success' for the
    // board.
    const results = asked.map(({ id, blockId, title, permission }) => {
      if (permission && !permissions.includes(permission))
        return { actionId: id, status: 'blocked', message: words.missing(title), proof: permission }
      if (blockId === 'agents') addAssistants(call, blueprints)
      if (blockId === 'pipelines') addUsualWorkflow(call)
      if (blockId === 'board') {
        // The project is made with or without a brief. Only a brief that isn't empty also yields a
        // boardDraft, which points the client to the new project; otherwise it stays null.
        const brief = answersIn(call).find(({ questionId }) => questionId === 'project_brief')?.answer ?? ''
        const fields = { name: words.project, description: brief, createdBySetup: true, workspaceId: workspace.id }
        const project = addProject(cloud, fields, user.id, user.language === 'fr')
        joinNewProject(cloud, project)
        if (brief) boardDraft = { projectId: project.id }
      }
      return { actionId: id, status: 'success', message: words.done(title) }
    })
    // Setup counts as completed even if no block was picked or some were blocked. Without this
    // permission the flag isn't touched.
    if (permissions.includes('workspace.manage_settings'))
      workspaces(cloud).change(workspace.id, { setupCompleted: true })
    // Read from the table after the change, so someone who couldn't set the flag still sees
    // 'completed' if it had been set before.
    const status = workspaces(cloud).get(workspace.id)?.setupCompleted ? 'completed' : 'started'
    return { results, setup: { status }, audit: auditOf(call), boardDraft }
  })
}
export default routes
