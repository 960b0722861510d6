import { useEffect, useEffectEvent, useState } from 'react'
import type { Agent, AgentChanges } from '../../../api/agents.ts'
import type { RunnerContext, ToolAccessPolicy, ToolAccessProfile } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import {
  decideTools,
  setToolAccessMode,
  togglePartialRunner,
  toggleTrustedUpdates,
} from '../../../../shared/tool-access/drafts.ts'
import { arePartialRunnersAccepted, markToolsReviewed } from '../../../../shared/tool-access/policy.ts'
import {
  applyCapabilityAccessLevel,
  applySimpleAccessPreset,
  type SimpleAccessPreset,
} from '../../../../shared/tool-access/presets.ts'
import type {
  CapabilityAccessLevel,
  ToolAccessInheritance,
  ToolAccessMode,
  ToolCatalogTool,
  ToolDecision,
} from '../../../../shared/tool-access/records.ts'
import { runnersThatRefuse } from '../../../../shared/tool-access/whole-surface.ts'
import type { Source, ToolAccessContext, ToolAccessSelection, Work } from '../logic/types.ts'
import { countReviews, judge } from '../logic/verdicts.ts'
import { isChanged, makeCustom, makeException, profileOf, selectProfile, switchIntent } from '../logic/work.ts'
import { useDesk } from './desk.ts'
import { useProfileImpact } from './impact.ts'
import { useKeptDraft } from './kept-draft.ts'
import { useSaving } from './saving.ts'

export interface EditorTarget {
  orgSlug: string
  wsSlug: string
  canManage: boolean
  agent?: Agent | undefined
  context?: ToolAccessContext | undefined
  initialSelection?: ToolAccessSelection | undefined
  safeDefault?: ToolAccessPolicy | undefined
  profileManager?: boolean
  /** Sends what changes on the agent, made from what it is by now: others may have changed it since it was read. */
  saveAgent?(changesOf: (newest: Agent) => AgentChanges): Promise<Agent>
  /** Gets the agent as it was saved. */
  onAgentUpdated?(agent: Agent): void
  /** Takes the choice in place of a save. */
  onSelectionApplied?(selection: ToolAccessSelection): void
  onDirtyChange?(isDirty: boolean): void
  /** Asks to be closed; after a save nothing is left to ask about. */
  onDone?(options?: { discardChanges: boolean; isLeft: boolean }): void
}

/** A hook of its own, so that the compiler remembers what it gives: there may be thousands of tools. */
function useVerdicts(work: Work | undefined, runners: readonly RunnerContext[]) {
  'use memo'
  if (!work) return { isPartialAccepted: false, verdicts: [], openCount: 0 }
  const { draft, catalog } = work
  const isPartialAccepted = arePartialRunnersAccepted(draft, runners)
  const verdicts = judge(draft, catalog, isPartialAccepted)
  return { isPartialAccepted, verdicts, openCount: countReviews(verdicts, catalog) }
}

/** The draft of one policy and everything that can be done to it. */
export function useEditing(target: EditorTarget) {
  const t = useText()
  const { agent, initialSelection, safeDefault, profileManager: isManager = false } = target
  const source: Source = { agent, initialSelection, safeDefault, isManager }
  const draftKey = isManager ? `tool-access ${target.orgSlug}/${target.wsSlug}` : undefined
  const desk = useDesk(target, source, target.context, draftKey)
  const { work, change } = desk
  const profile = work && profileOf(work)
  const isProfileEdit = work?.intent === 'profile-edit'
  const preview = useProfileImpact(target, work, isProfileEdit ? profile : undefined)

  const runners = preview.runners.length > 0 ? preview.runners : (work?.catalog.runnerContexts ?? [])
  const { isPartialAccepted, verdicts, openCount } = useVerdicts(work, runners)
  const isUnaccepted = !isPartialAccepted && runners.some(({ fidelity }) => fidelity === 'partial')
  const isDirty = work ? isChanged(work, source) : false
  useKeptDraft(draftKey, work, isDirty)
  const tellDirty = useEffectEvent(() => target.onDirtyChange?.(isDirty))
  useEffect(() => tellDirty(), [isDirty])

  const { impact } = preview
  const grants = impact ? impact.summary.allow + impact.summary.ask > 0 : false
  const isPreviewPending = isProfileEdit && Boolean(profile) && !impact
  const saving = useSaving(target, desk, {
    isPreviewPending,
    needsAcceptance: isProfileEdit
      ? Boolean(profile) && grants && isUnaccepted
      : isUnaccepted && verdicts.some(({ tool, decision }) => tool.fidelity === 'partial' && decision !== 'deny'),
    usesUnaccepted:
      isUnaccepted && verdicts.some(({ tool, decision }) => tool.fidelity === 'partial' && decision !== 'deny'),
  })

  /** Held back while the person decides about unsaved changes. */
  const [held, setHeld] = useState<{ run(): void }>()
  const guard = (run: () => void) => {
    if (saving.isSaving) return
    if (isDirty) setHeld({ run })
    else run()
  }

  const canManage = target.canManage && !saving.isSaving
  const isEditable = canManage && work?.intent !== 'link'
  const isException = work?.intent === 'exception'
  const edit = (next: (work: Work) => ToolAccessPolicy) => {
    if (isEditable) change((last) => ({ ...last, draft: next(last) }))
  }
  const lay = (next: (work: Work) => Work) =>
    guard(() => {
      saving.setError(undefined)
      change(next)
    })
  const accept = (toggle: typeof togglePartialRunner) => (runner: RunnerContext) => {
    if (saving.error === t('agent.toolAccess.errorPartialAcceptance')) saving.setError(undefined)
    edit(({ draft }) => toggle(draft, runner))
  }

  return {
    ...saving,
    isLoading: desk.isLoading,
    loadError: desk.error,
    reload: desk.reload,
    work,
    source,
    profile,
    preview,
    runners,
    isPartialAccepted,
    verdicts,
    isDirty,
    isManager,
    canManage,
    /** May look, and change nothing. */
    isReader: !target.canManage,
    isEditable,
    /** In an exception they would be saved and change nothing: levels and new tools stay the profile's. */
    hasPresets: isEditable && !isException,
    /** In an exception the profile's mode, or none at all. */
    allowedModes: isException && profile ? ([profile.policy.mode, 'none'] satisfies ToolAccessMode[]) : undefined,
    reviewCount: verdicts.filter(({ needsReview }) => needsReview).length,
    openCount,
    /** Of a shared profile, only those on which its own agents run. */
    refusing: work ? runnersThatRefuse(work.draft, work.catalog, isManager ? preview.runners : runners) : [],
    isReviewPending: isProfileEdit && Boolean(profile) && (isPreviewPending || (grants && isUnaccepted)),
    isAcceptancePending: isProfileEdit && grants && isUnaccepted,
    discard: {
      isAsking: held !== undefined,
      cancel: () => setHeld(undefined),
      confirm: () => {
        setHeld(undefined)
        held?.run()
      },
    },

    setMode: (mode: ToolAccessMode) => edit(({ draft, catalog }) => setToolAccessMode(draft, catalog, mode)),
    applyPreset: (preset: SimpleAccessPreset) =>
      edit(({ draft, catalog }) => applySimpleAccessPreset(draft, catalog, preset)),
    setLevel: (capabilityIds: readonly string[], level: CapabilityAccessLevel) =>
      edit(({ draft, catalog }) =>
        capabilityIds.reduce((policy, id) => applyCapabilityAccessLevel(policy, catalog, id, level), draft),
      ),
    setInheritance: (changes: Partial<ToolAccessInheritance>) =>
      edit(({ draft }) => ({ ...draft, inheritance: { ...draft.inheritance, ...changes } })),
    decide: (tools: readonly ToolCatalogTool[], decision: ToolDecision) =>
      edit((last) =>
        decideTools(last.draft, tools, decision, {
          isPartialAccepted,
          profileMode: last.intent === 'exception' ? profileOf(last)?.policy.mode : undefined,
        }),
      ),
    review: (tool: ToolCatalogTool) => edit(({ draft }) => markToolsReviewed(draft, [tool])),
    toggleRunner: accept(togglePartialRunner),
    toggleUpdates: accept(toggleTrustedUpdates),

    select: (next: ToolAccessProfile) => {
      if (next.id !== work?.profileId) lay((last) => selectProfile(last, next, isManager))
    },
    /** The agent gets rules of its own, which begin as a copy of what is shown. */
    detach: () => lay(makeCustom),
    /** Drops the exception. */
    returnToProfile: () => profile && lay((last) => selectProfile(last, profile, isManager)),
    editProfile: () => profile && lay((last) => switchIntent(last, 'profile-edit', profile.policy)),
    createException: () => lay((last) => makeException(last, last.agent?.toolAccessPolicy)),
    refresh: () =>
      guard(() => {
        saving.setError(undefined)
        desk.reload()
      }),
    rename: (words: Partial<Pick<Work, 'name' | 'description'>>) => change((last) => ({ ...last, ...words })),
  }
}

export type Editing = ReturnType<typeof useEditing>
/** Once there is something to edit. */
export type OpenEditing = Editing & { work: Work }
