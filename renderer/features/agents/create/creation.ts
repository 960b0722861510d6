/*
 * Holds the state of making an agent and hands out the values and callbacks that the form works
 * with. begin takes a template into the draft and opens the form; onToolsReady then builds the
 * access, and onAccessChange records later choices. submitCreateAgent asks whyNot first, sends the
 * draft with the access and puts the answer with its token into created. The access counts only
 * for the place it was made for, so another provider or computer blocks creation until
 * onToolsReady has run for it. A changed form that is left is kept, and read again when the hook
 * next starts.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { listAgentTemplates, type AgentTemplate } from '../../../api/agent-templates.ts'
import { type Agent } from '../../../api/agents.ts'
import type { ToolAccessPolicy, ToolCatalog } from '../../../api/tool-access.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useKeptOnLeave } from '../../../ui/editor/unsaved-text.ts'
import type { SimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import type { ToolAccessSelection } from '../../tool-access/public.ts'
import { useAgentRoles } from '../form/choices.ts'
import { NO_ACCESS, rebuildAccess, type ToolAccessSeed } from './access.ts'
import { createAgentOnce } from './agent-once.ts'
import {
  applyTemplate,
  autonomyForPreset,
  buildCreateBody,
  newDraft,
  problemOf,
  snapshotOf,
  type AgentDraft,
} from './draft.ts'
import { forgetCreation, keepCreation, readKeptCreation } from './kept-draft.ts'
import { randomAgentSlug } from './slug.ts'
import { templateWords } from './templates.ts'

/** Refusals that a field of the advanced options mends. */
const ADVANCED_PROBLEMS: TextKey[] = [
  'team.create.slugInvalid',
  'api.error.agentSlugAlreadyExists',
  'api.error.agentSlugArchived',
  'api.error.agentInvalidRole',
  'api.error.agentOwnerRoleForbidden',
]

interface Given {
  orgSlug: string
  wsSlug: string
  canManage: boolean
  onCreated(agent: Agent): void
}

/** An agent on its way from a template to the answer of the cloud. */
export function useCreation({ orgSlug, wsSlug, canManage, onCreated }: Given) {
  const t = useText()
  // Organisation and workspace are part of the key, so the templates of one workspace are never
  // shown from the cache of another.
  const templates = useQuery({
    queryKey: ['agent-templates', orgSlug, wsSlug],
    queryFn: () => listAgentTemplates(orgSlug, wsSlug),
  })
  const roles = useAgentRoles(orgSlug, wsSlug)
  const draftKey = `agent ${orgSlug}/${wsSlug}`
  // Read once, on the first render; the initial values below all have to come from the same kept
  // draft.
  const [kept] = useState(() => readKeptCreation(draftKey))
  const [step, setStep] = useState<'template' | 'form'>(kept ? 'form' : 'template')
  const [template, setTemplate] = useState<AgentTemplate | null>(kept?.template ?? null)
  const [draft, setDraft] = useState(() => kept?.draft ?? newDraft(randomAgentSlug()))
  // A restored draft brings its own baseline. Taking a snapshot of it instead would make it look
  // unchanged, and it would not be kept the next time.
  const [baseline, setBaseline] = useState(() => kept?.baseline ?? snapshotOf(draft))
  const [access, setAccess] = useState(NO_ACCESS)
  // The access itself isn't kept with the draft, so after a return it is made anew, from the
  // template if there was one.
  const [seed, setSeed] = useState<ToolAccessSeed>(kept?.template ? 'template' : 'supervised')
  /** For which place the access was made. */
  const [readyFor, setReadyFor] = useState<string | null>(null)
  const [isPartialBlocking, setPartialBlocking] = useState(false)
  const [isAdvanced, setAdvanced] = useState(false)
  const [error, setError] = useState('')
  const [refusals, setRefusals] = useState(0)
  // The arrow puts off reading refuse, which is declared further down; passing it directly would
  // throw during the render.
  const { isBusy: isSubmitting, submit } = useSubmission(true, 'api.agents.createError', t('agent.createButton'), {
    onError: (message) => refuse(message),
  })
  /** The only place that holds the token. */
  const [created, setCreated] = useState<{ agent: Agent; token: string } | null>(null)

  // The snapshot has only name, description, rules and skills, so another role or computer alone
  // doesn't make the draft dirty.
  const isDirty = step === 'form' && !created && snapshotOf(draft) !== baseline
  const isThrownAway = useRef(false)
  // The ref is read when the callback runs, not when it is made. Null means that there is nothing
  // to keep.
  useKeptOnLeave(draftKey, () =>
    isDirty && !isThrownAway.current ? keepCreation({ template, draft, baseline }) : null,
  )

  const isLocal = draft.executionMode === 'local_desktop'
  const isBound = isLocal && draft.localRunnerTargetMode === 'specific_host'
  const provider = isLocal ? draft.localRunnerProvider : undefined
  const machineId = (isBound && draft.localRunnerHostId) || undefined
  // JSON turns undefined into null: the cloud gives [null,null], any computer with codex gives
  // ["codex",null]. As a string it can be compared by value with readyFor.
  const place = JSON.stringify([provider, machineId])
  // Until the roles are loaded this is empty, and the request then leaves the role out. The
  // default goes only into complete, never into the stored draft.
  const roleId = draft.roleId || (roles.data?.find(({ slug }) => slug === 'member')?.id ?? '')
  const complete: AgentDraft = { ...draft, roleId }

  const refuse = (message: string) => {
    setError(message)
    setRefusals((before) => before + 1)
    // The message is already translated, so each key is translated too before the two are
    // compared.
    if (ADVANCED_PROBLEMS.some((key) => t(key) === message)) setAdvanced(true)
  }
  // Starts over with access, errors and advanced options, since they belonged to the earlier
  // choice. Roles that failed to load are asked for again, as their error would otherwise show in
  // the form.
  const begin = (chosen: AgentTemplate | null) => {
    if (roles.error) void roles.refetch()
    const next = applyTemplate(draft, chosen, chosen ? templateWords(t, chosen) : undefined)
    setTemplate(chosen)
    setDraft(next)
    setBaseline(snapshotOf(next))
    setSeed(chosen ? 'template' : 'supervised')
    setAccess(NO_ACCESS)
    setReadyFor(null)
    setAdvanced(false)
    setError('')
    setStep('form')
  }
  // The first reason wins: permission, then the fields, then the tools, then what has to be
  // accepted of a runner.
  const whyNot = (): TextKey | null => {
    if (!canManage) return 'api.error.authorizationMissingPermission'
    const problem = problemOf(complete)
    if (problem) return problem
    if (readyFor !== place || (!access.profileId && !access.policy)) return 'agent.toolAccess.errorCreateNotReady'
    return isPartialBlocking ? 'agent.toolAccess.errorPartialAcceptance' : null
  }
  // A refusal found here never reaches the network, but goes through refuse like one from the
  // cloud.
  const submitCreateAgent = async () => {
    const problem = whyNot()
    if (problem) return refuse(t(problem))
    setError('')
    await submit(async () => {
      const answer = await createAgentOnce(orgSlug, wsSlug, buildCreateBody(complete, access))
      // The form may have been left meanwhile.
      forgetCreation(draftKey, { template, draft, baseline })
      onCreated(answer.agent)
      return answer
    }, setCreated)
  }

  return {
    templates,
    roles: roles.data ?? [],
    step,
    template,
    draft: complete,
    access,
    error: error || (step === 'form' && roles.error ? safeErrorMessage(roles.error, t('common.loadingError')) : ''),
    /** Grows each time that something is wrong, also with the same thing. */
    refusals,
    isAdvanced,
    setAdvanced,
    isSubmitting,
    created,
    isDirty,
    // A ref changes at once, so a leave that follows in the same moment already sees it; state
    // would wait for the next render.
    throwAway: () => {
      isThrownAway.current = true
    },
    /** Where the agent will work, as the choice of its tools needs to know. */
    context: {
      provider,
      machineId,
      includeLocalTools: isLocal,
      label: draft.name.trim() || t('agent.toolAccess.newAgentTarget'),
    },
    begin,
    /** Several changes may come in one go. */
    change(changes: Partial<AgentDraft>) {
      // Merges into the latest draft rather than the rendered one, or the second of two changes in
      // one go would undo the first.
      setDraft((before) => ({ ...before, ...changes }))
      setError('')
    },
    // The draft stays as it is until begin fills it again.
    backToTemplates() {
      setError('')
      setStep('template')
    },
    /** The tools of the place are known, or known anew. */
    onToolsReady(safeDefault: ToolAccessPolicy, catalog: ToolCatalog) {
      // Starts from the latest selection, so a profile or a policy made by hand survives a new
      // catalog.
      setAccess((before) => rebuildAccess(seed, before, template, safeDefault, catalog))
      setReadyFor(place)
    },
    // A change without a preset counts as made by hand. With one, the autonomy follows until
    // somebody has chosen it: 'all' gives 'autonomous', while 'read' turns a template's
    // 'autonomous' into 'supervised'.
    onAccessChange(selection: ToolAccessSelection, { preset }: { preset: SimpleAccessPreset | null }) {
      setSeed(preset ?? 'manual')
      setAccess(selection)
      setError('')
      if (preset && !draft.isAutonomyChosen)
        setDraft((before) => ({ ...before, autonomyMode: autonomyForPreset(preset, template?.autonomyMode) }))
    },
    setPartialBlocking,
    submitCreateAgent,
    /** Forgets the token. */
    createAnother() {
      // A new fallback is drawn because the last agent may have taken the old one as its address.
      setCreated(null)
      setDraft((before) => ({ ...before, fallbackSlug: randomAgentSlug() }))
      setError('')
      setStep('template')
    },
  }
}
export type Creation = ReturnType<typeof useCreation>
