/*
 * Carries the steps of setting up a workspace: its status, the questions, a draft made from the
 * answers, a proposal for a single assistant, and applying it all. Nothing is kept here between
 * the calls, so the caller holds the answers, blueprints and optimization and passes them on from
 * draft to apply. Replies to the questions and the draft are filled in at depth, so that a missing
 * text or list doesn't break whoever shows them.
 */
import { callJson, given, workspaceApiPath } from './client.ts'
import type { MemoryHorizon, MemoryKind, MemoryStatus } from './memory.ts'
import type { WorkspacePermission } from './permissions.ts'
import { filling } from './plain-parts.ts'

export interface SetupWizardOption {
  id: string
  value: string
  label: string
  description?: string
  recommended?: boolean
  metadata?: Record<string, unknown>
}

export interface SetupWizardQuestion {
  id: string
  question: string
  options: SetupWizardOption[]
  selectionMode: 'single' | 'multiple' | 'none'
  allowCustom: boolean
}

export interface SetupWizardAnswer {
  questionId: string
  /** An option's value, values joined by commas, or the person's own words. */
  answer: string
  /**
   * Both selections are optional and stand beside the text in `answer`. Nothing here checks that
   * the three agree.
   */
  selectedOptionId?: string
  selectedOptionIds?: string[]
}

export interface SetupWizardOptimization {
  workflowPreset: 'agentic_sprint' | 'lean_review' | 'delivery_control'
  agentRoutingMode: 'specialized' | 'balanced' | 'cost_guarded'
  reviewGateMode: 'standard' | 'strict' | 'minimal'
  handoffMode: 'suggested' | 'manual' | 'automatic_low_risk'
}

export interface SetupWizardAction {
  id: string
  blockId: string
  kind: 'create' | 'modify' | 'manual' | 'unchanged'
  title: string
  description?: string
  after?: string
  enabledByDefault: boolean
  /**
   * An action may carry one permission, several or neither, so a reader has to look at both
   * fields.
   */
  permission?: WorkspacePermission
  permissions?: WorkspacePermission[]
  metadata?: Record<string, unknown>
}

export interface AgentBlueprintMemory {
  key: string
  value: string
  category: string
  kind: MemoryKind
  horizon: MemoryHorizon
  status: MemoryStatus
  confidence: number
}

/** An assistant that the set-up proposes. */
export interface AgentBlueprint {
  templateId: string
  enabled: boolean
  name: string
  description: string
  autonomyMode: 'supervised' | 'approval' | 'autonomous'
  configurationMode: 'simple' | 'mcp' | 'external_app'
  dataScope?: 'own' | 'team' | 'workspace'
  skillSlugs: string[]
  rules: string[]
  memories: AgentBlueprintMemory[]
}

export interface SetupWizardDraft {
  actions: SetupWizardAction[]
  agentBlueprints: AgentBlueprint[]
  optimization: SetupWizardOptimization
}

/** What the workspace already has, and what the person may change. */
export interface SetupWizardAudit {
  permissions: readonly WorkspacePermission[]
  facts: { integrations: { slug: string; installed: boolean; enabled: boolean; configured: boolean }[] }
}

export interface SetupWizardApplyResult {
  results: { actionId: string; status: string; message: string; proof?: string }[]
  setup: { status: string }
  audit: SetupWizardAudit
  /**
   * Null when there is no board draft, so it has to be checked before projectId is read.
   */
  boardDraft: { projectId: string } | null
}

/**
 * Not yet an AgentBlueprint: it lacks enabled, configurationMode and memories, and templateId may
 * be absent. The caller has to add these before it can go into a draft or be applied.
 */
export interface ProposedAssistant {
  /** Absent when no profile is free. */
  templateId?: string
  name: string
  description: string
  autonomyMode: AgentBlueprint['autonomyMode']
  skillSlugs: string[]
  rules: string[]
}

/**
 * Permissions are required to be a list, while missing facts are read as no integrations. The
 * difference matters: without facts the page can still be shown, but permissions are not made up.
 */
export const getSetupWizardStatus = (org: string, ws: string) =>
  callJson<SetupWizardAudit>('GET', workspaceApiPath(org, ws)`/setup-wizard/status`, 'workspaceSetup.errors.status', {
    lists: ['permissions'],
    plain: { facts: { integrations: [] } },
  })

/**
 * Only the texts and the list get a default. An id or selectionMode that is missing stays missing.
 */
const fillQuestion = filling<SetupWizardQuestion>({ question: '', options: [] })
const fillOption = filling<SetupWizardOption>({ value: '', label: '' })

export async function generateSetupWizardQuestions(org: string, ws: string, language?: 'fr' | 'en') {
  const reply = await callJson<{ questions: SetupWizardQuestion[] }>(
    'POST',
    workspaceApiPath(org, ws)`/setup-wizard/questions`,
    'workspaceSetup.errors.questions',
    { lists: ['questions'], isLong: true, json: given({ language }) },
  )
  // The question has to be filled first: one without options gets [], over which forEach then runs
  // zero times instead of throwing. The result isn't stored back and `reply` is returned as it is,
  // so this relies on the fillers writing into the object they are given.
  for (const question of reply.questions) fillQuestion(question).options.forEach(fillOption)
  return reply
}

/** A model takes a while for a proposal. Beyond this nobody is kept waiting, since asking again changes nothing. */
const DRAFT_MS = 90_000
/**
 * Covers the three lists alone. Name, autonomyMode and the other fields come through as they were
 * sent.
 */
const fillBlueprint = filling<AgentBlueprint>({ skillSlugs: [], rules: [], memories: [] })
const fillMemory = filling<AgentBlueprintMemory>({ key: '', value: '', category: '' })

/**
 * Without agentBlueprints the draft is asked for with the answers and the optimization alone. The
 * returned draft may lack agentBlueprints too, whatever its type says, because the `?` in the
 * needs below lets them be missing.
 */
export async function generateSetupWizardDraft(
  org: string,
  ws: string,
  answers: SetupWizardAnswer[],
  agentBlueprints: AgentBlueprint[] | undefined,
  optimization: SetupWizardOptimization,
) {
  const address = workspaceApiPath(org, ws)`/setup-wizard/draft`
  // The signal is made anew for each call, since its 90 seconds run from the moment it is created.
  // One shared by the module would have run out for later drafts.
  const draft = await callJson<SetupWizardDraft>('POST', address, 'workspaceSetup.errors.draft', {
    lists: ['agentBlueprints?'],
    plain: { actions: [] },
    isLong: true,
    json: { answers, agentBlueprints, optimization },
    signal: AbortSignal.timeout(DRAFT_MS),
  })
  // Works like the loop over the questions: memories must be a list before its rows are visited.
  // Missing blueprints are passed over here and stay missing in the draft.
  for (const blueprint of draft.agentBlueprints ?? []) fillBlueprint(blueprint).memories.forEach(fillMemory)
  return draft
}

/** An assistant for a need in the person's own words. */
export const proposeSetupAssistant = (org: string, ws: string, need: string, usedTemplateIds: string[] = []) =>
  callJson<ProposedAssistant>(
    'POST',
    workspaceApiPath(org, ws)`/setup-wizard/propose-assistant`,
    'workspaceSetup.errors.agentSuggestions',
    { plain: { skillSlugs: [], rules: [] }, isLong: true, json: { need, usedTemplateIds } },
  )

/**
 * The whole setup goes out in one request. It is marked as long like the draft, but no signal is
 * passed, so this function sets no deadline of its own. No defaults are asked for either: the
 * audit in the reply is not filled in the way getSetupWizardStatus does it.
 */
export const applySetupWizard = (
  org: string,
  ws: string,
  setup: {
    answers: SetupWizardAnswer[]
    blockIds: string[]
    agentBlueprints: AgentBlueprint[]
    optimization: SetupWizardOptimization
  },
) =>
  callJson<SetupWizardApplyResult>(
    'POST',
    workspaceApiPath(org, ws)`/setup-wizard/apply`,
    'workspaceSetup.errors.apply',
    {
      isLong: true,
      json: setup,
    },
  )
