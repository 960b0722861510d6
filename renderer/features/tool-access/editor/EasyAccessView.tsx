/*
 * Draws the shortest form of the editor from one editing object: a notice about the shared
 * profile, the preset cards, the counts, and warnings about runners. Every change goes back
 * through the methods of that object, and the draft it then holds decides what is shown next.
 * Whatever needs finer control leads to onMore.
 */
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { isPartialRunnerAccepted } from '../../../../shared/tool-access/policy.ts'
import { getSimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import type { OpenEditing } from '../data/editing.ts'
import { Counts } from './Counts.tsx'
import { SimplePresetSection } from './SimplePresetCards.tsx'
import { PartialRunnerNotice, RefusalNotice } from './RunnerNotice.tsx'

interface Props {
  editing: OpenEditing
  /** Shows the simple view. */
  onMore(): void
}

/** One of four answers, and what still stands in its way. */
export function EasyAccessView({ editing, onMore }: Props) {
  const t = useText()
  const { work, profile, verdicts, runners, canManage, hasPresets, source } = editing
  // The preset is worked out from the draft and the catalog, not remembered, so a change made in
  // another view shows up here as well.
  const preset = getSimpleAccessPreset(work.draft, work.catalog)
  const isException = work.intent === 'exception'
  // A tool with partial fidelity matters only while it is not denied. If all such tools are
  // denied, nobody is asked to accept a runner.
  const usesPartial = verdicts.some(({ tool, decision }) => tool.fidelity === 'partial' && decision !== 'deny')
  // Acceptance goes by provider and fingerprint, so a runner drops out of this list once the draft
  // accepts that pair. Of three runners, one exact, one partial and accepted, one partial and not,
  // just the last remains.
  const open = runners.filter(
    ({ fidelity, provider, fingerprint }) =>
      fidelity === 'partial' && !isPartialRunnerAccepted(work.draft, provider, fingerprint),
  )
  // Undefined when the source has no agent, and then the note on autonomy at the end is left out.
  // With an agent it appears for the preset 'all' in any mode but 'autonomous'.
  const mode = source.agent?.autonomyMode
  return (
    <div className="grid gap-4">
      {profile && (isException || work.intent === 'link') && (
        <Callout
          action={
            canManage && (
              <Button variant="secondary" size="sm" onClick={isException ? onMore : editing.detach}>
                {t(isException ? 'agent.toolAccess.openExpert' : 'agent.toolAccess.adaptForAgent')}
              </Button>
            )
          }
        >
          <strong className="font-semibold">
            {isException
              ? t('agent.toolAccess.editingException')
              : t('agent.toolAccess.sharedProfileApplied', { name: profile.name })}
          </strong>{' '}
          <span className="text-muted">
            {t(isException ? 'agent.toolAccess.exceptionSimpleHint' : 'agent.toolAccess.easyProfileHint')}
          </span>
        </Callout>
      )}
      <SimplePresetSection
        value={preset}
        disabled={!hasPresets}
        density="wide"
        onChange={editing.applyPreset}
        onRefine={onMore}
      />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <Counts verdicts={verdicts} />
        <Button variant="ghost" size="sm" onClick={onMore}>
          {t('agent.toolAccess.refineByCategory')}
        </Button>
      </div>
      {usesPartial && open.length > 0 && (
        <PartialRunnerNotice
          runners={open}
          disabled={!editing.isEditable}
          onAccept={editing.toggleRunner}
          onDetails={onMore}
        />
      )}
      <RefusalNotice runners={editing.refusing} />
      {mode && preset === 'all' && mode !== 'autonomous' && (
        <Callout>{t('agent.toolAccess.easyAutonomyGate', { mode: t(`team.detail.config.autonomy.${mode}`) })}</Callout>
      )}
    </div>
  )
}
