/*
 * Lets a form choose tool permissions through preset cards or the full editor dialog, and keeps no
 * copy of the choice. Once the catalog is loaded, the preset, the verdicts and the partial runners
 * still to be accepted are worked out from it and from value on each render. Acceptances that are
 * still due are reported to the form as a blocking issue. Presets and acceptances go out through
 * the report helper, while the dialog's selection is passed to onChange directly.
 */
import { SlidersHorizontal } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { RunnerContext, ToolAccessPolicy } from '../../api/tool-access.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../ui/layout/RetryCallout.tsx'
import { Skeleton } from '../../ui/Skeleton.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import { acceptPartialRunner } from '../../../shared/tool-access/drafts.ts'
import {
  arePartialRunnersAccepted,
  createSafeToolAccessPolicy,
  isPartialRunnerAccepted,
} from '../../../shared/tool-access/policy.ts'
import {
  applySimpleAccessPreset,
  getSimpleAccessPreset,
  type SimpleAccessPreset,
} from '../../../shared/tool-access/presets.ts'
import { runnersThatRefuse } from '../../../shared/tool-access/whole-surface.ts'
import { usePickerCatalog, type OnReady } from './data/picker-catalog.ts'
import { Counts } from './editor/Counts.tsx'
import { EditorDialog } from './editor/EditorDialog.tsx'
import { ToolAccessSectionHeader } from './editor/ToolAccessInfoTip.tsx'
import { SimplePresetCards } from './editor/SimplePresetCards.tsx'
import { PartialRunnerNotice, RefusalNotice } from './editor/RunnerNotice.tsx'
import type { ToolAccessContext, ToolAccessSelection } from './logic/types.ts'
import { judge } from './logic/verdicts.ts'

export interface ToolAccessPolicyPickerProps {
  orgSlug: string
  wsSlug: string
  canManage: boolean
  context: ToolAccessContext | null
  /**
   * Held by the caller. If profileId is set, the policy beside it is left out of account in the
   * picker's own display.
   */
  value: ToolAccessSelection
  /** The preset is null for a profile or rules of one's own. */
  onChange(selection: ToolAccessSelection, options: { preset: SimpleAccessPreset | null }): void
  /** After each load of the tools. */
  onReady?: OnReady
  disabled?: boolean
  /** The template whose recommendation the value is. */
  recommendationLabel?: string | null
  /** What keeps the agent from being created. */
  onBlockingIssueChange?(issue: 'partial_acceptance' | null): void
}

/**
 * onChange has no word for rules that match no preset, so 'custom' becomes null.
 */
const presetOrNull = (preset: SimpleAccessPreset | 'custom') => (preset === 'custom' ? null : preset)

/** Chooses what an agent may do that doesn't exist yet. The form around it owns the choice. */
export default function ToolAccessPolicyPicker(props: ToolAccessPolicyPickerProps) {
  const { orgSlug, wsSlug, canManage, context, value, onChange, disabled = false, recommendationLabel } = props
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const { catalog, isLoading, error, retry } = usePickerCatalog(props, context, props.onReady)

  const isProfile = value.profileId !== null
  // Null for a profile, and what follows depends on it: no preset is marked, the verdicts are
  // empty, and neither counts nor refusals nor acceptances are shown.
  const policy = isProfile ? null : value.policy
  const preset = catalog && policy ? getSimpleAccessPreset(policy, catalog) : null
  const runners = catalog?.runnerContexts ?? []
  const verdicts = catalog && policy ? judge(policy, catalog, arePartialRunnersAccepted(policy, runners)) : []
  // One partial tool that isn't denied is enough. A policy that denies them all needs no
  // acceptance, and neither does a missing policy, whose verdicts are empty.
  const usesPartial = verdicts.some(({ tool, decision }) => tool.fidelity === 'partial' && decision !== 'deny')
  // Acceptance is looked up by provider and fingerprint together. Two partial runners of which one
  // is accepted leave one waiting; with no partial tool in use the list is empty whatever the
  // runners are.
  const waiting = runners.filter(
    ({ fidelity, provider, fingerprint }) =>
      usesPartial && fidelity === 'partial' && !isPartialRunnerAccepted(policy, provider, fingerprint),
  )
  const issue = waiting.length > 0 ? 'partial_acceptance' : null
  // An effect event calls the newest onBlockingIssueChange without being a dependency, so a form
  // that passes a new function on each render doesn't set off the effects below.
  const tell = useEffectEvent((next: typeof issue) => props.onBlockingIssueChange?.(next))
  // Runs on mount as well, so the form hears null at first if nothing is waiting, and after that
  // only changes.
  useEffect(() => tell(issue), [issue])
  // Takes the issue back on unmount; otherwise a form that goes on without the picker would stay
  // blocked by it.
  useEffect(() => () => tell(null), [])

  // While the tools are loading again the old catalog may still be on view, but nothing can be
  // changed on it.
  const isEnabled = canManage && !disabled && !isLoading && catalog !== undefined
  // Sets profileId to null, so a preset or an acceptance replaces a shared profile with a policy
  // of the agent's own.
  const report = (next: ToolAccessPolicy, chosen: SimpleAccessPreset | null) =>
    onChange({ profileId: null, policy: next }, { preset: chosen })
  const choose = (next: SimpleAccessPreset) => {
    // Besides guarding against a call while disabled, this tells TypeScript that catalog is
    // defined further down.
    if (!catalog || !isEnabled) return
    // What was accepted of a runner outlives the choice.
    const kept = policy && {
      acceptedPartialFingerprints: policy.acceptedPartialFingerprints,
      trustedPartialRunnerUpdates: policy.trustedPartialRunnerUpdates,
    }
    // Begins with a new safe policy and not the present one, so single decisions made earlier
    // aren't carried over; the two kept fields are the only exception. If there was no policy,
    // kept is null and spreading it adds nothing.
    report(applySimpleAccessPreset({ ...createSafeToolAccessPolicy(catalog), ...kept }, catalog, next), next)
  }
  const accept = (runner: RunnerContext) => {
    const next = policy && acceptPartialRunner(policy, runner)
    // An unchanged object means there is nothing to report. Otherwise the preset of before is
    // handed on, since accepting a runner is not a choice of another preset; 'custom' goes out as
    // null.
    if (next && next !== policy) report(next, preset && presetOrNull(preset))
  }
  // Shown only in the callout for a profile or for custom rules. A recommendation is therefore
  // named only if its policy matches no preset; otherwise the marked card speaks for itself.
  const applied = isProfile
    ? value.profileName
      ? t('agent.toolAccess.sharedProfileApplied', { name: value.profileName })
      : t('agent.toolAccess.profileSharedShort')
    : recommendationLabel
      ? t('agent.toolAccess.templateRecommendation', { name: recommendationLabel })
      : t('agent.toolAccess.customPolicy')

  return (
    <section aria-label={t('agent.toolAccess.simplePresetTitle')}>
      <ToolAccessSectionHeader
        title={t('agent.toolAccess.simplePresetTitle')}
        description={t('agent.toolAccess.simplePresetHint')}
        tooltip={t('agent.toolAccess.simplePresetTooltip')}
      >
        <Button variant="secondary" size="sm" disabled={!isEnabled} onClick={() => setOpen(true)}>
          {isLoading && catalog ? <Spinner /> : <SlidersHorizontal size={14} aria-hidden />}
          {t('agent.toolAccess.refine')}
        </Button>
      </ToolAccessSectionHeader>
      {error && <RetryCallout onRetry={retry}>{error}</RetryCallout>}
      {!error && !catalog && (
        <div aria-busy aria-label={t('common.loading')} role="status" className="grid gap-2 sm:grid-cols-2">
          {['a', 'b', 'c', 'd'].map((tile) => (
            <Skeleton key={tile} className="h-18.5 rounded-lg!" />
          ))}
        </div>
      )}
      {!error && catalog && (
        <div className="grid gap-3">
          {(isProfile || preset === 'custom') && (
            <Callout
              action={
                <Button variant="ghost" size="sm" disabled={!isEnabled} onClick={() => setOpen(true)}>
                  {t('agent.toolAccess.viewDetail')}
                </Button>
              }
            >
              {applied}
            </Callout>
          )}
          <SimplePresetCards value={preset} disabled={!isEnabled} density="compact" onChange={choose} />
          {waiting.length > 0 && <PartialRunnerNotice runners={waiting} disabled={!isEnabled} onAccept={accept} />}
          {policy && <RefusalNotice runners={runnersThatRefuse(policy, catalog, runners)} />}
          {policy && <Counts verdicts={verdicts} />}
        </div>
      )}
      <EditorDialog
        isOpen={isOpen && catalog !== undefined}
        onClose={() => setOpen(false)}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        canManage={canManage && !disabled}
        context={context ?? undefined}
        initialSelection={value}
        safeDefault={catalog && createSafeToolAccessPolicy(catalog)}
        allowProfileEditing={false}
        initialViewMode="simple"
        onSelectionApplied={(selection) => {
          // Rules set by hand in the dialog that come to the same as a preset are reported as that
          // preset. A selection without a policy, or a missing catalog, counts as 'custom'.
          const chosen = catalog && selection.policy ? getSimpleAccessPreset(selection.policy, catalog) : 'custom'
          // A profile reports null whatever policy the selection carries beside it, matching how
          // value is read above.
          onChange(selection, { preset: selection.profileId ? null : presetOrNull(chosen) })
          setOpen(false)
        }}
      />
    </section>
  )
}
