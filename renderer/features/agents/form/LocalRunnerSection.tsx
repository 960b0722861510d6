/*
 * Ties the runner part of an agent form to the catalog of computers and models. Field values go
 * down to the picker, and each answer comes back as a partial change that the parent lays over its
 * form. Once the catalog has loaded and no computer that counts is online, a notice appears below
 * the picker.
 */
import { Suspense } from 'react'
import { MissionsOffNotice } from '../../desktop/public.ts'
import type { LocalRunnerFields } from './form-state.ts'
import { useLocalRunnerCatalog } from './local-runner-catalog.ts'
import { LocalRunnerTargetPicker } from './LocalRunnerTargetPicker.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  fields: LocalRunnerFields
  /** Several changes may come in one go: each is laid over the form as it is then. */
  onChange(changes: Partial<LocalRunnerFields>): void
  disabled?: boolean
  autoSelectSingleModel?: boolean
  layout?: 'split' | 'stacked'
}

/** Where a local agent runs, in a form that holds these fields. Drawn only for local agents, as it watches computers. */
export function LocalRunnerSection({ orgSlug, wsSlug, fields, onChange, ...look }: Props) {
  const { catalog, ownHostId, loading, error, refresh } = useLocalRunnerCatalog(orgSlug, wsSlug, true, look.disabled)
  // A host id counts only under 'specific_host'. One left over from before is ignored in the other
  // mode, and then every computer counts.
  const chosenId = fields.localRunnerTargetMode === 'specific_host' ? fields.localRunnerHostId : null
  const isMeant = ({ id }: { id: string }) => !chosenId || id === chosenId
  // While loading, or after an error, nothing is known yet, so the notice stays away. An empty
  // list counts as off, since some() gives false for it. With 'a' chosen and offline, an online
  // 'b' doesn't help; with none chosen it does.
  const isOff = !loading && !error && !catalog.hosts.some((host) => isMeant(host) && host.status === 'online')
  // Leaving 'cursor' clears the trust flag in the same change, so it isn't still on when somebody
  // returns to that provider.
  return (
    <div className="grid gap-3">
      <LocalRunnerTargetPicker
        {...look}
        catalog={catalog}
        loading={loading}
        error={error}
        provider={fields.localRunnerProvider}
        model={fields.localRunnerModel}
        targetMode={fields.localRunnerTargetMode}
        hostId={fields.localRunnerHostId}
        reasoningEffort={fields.localRunnerReasoningEffort}
        trustWorkspace={fields.localRunnerTrustWorkspace}
        onModelChange={(localRunnerProvider, localRunnerModel) =>
          onChange({
            localRunnerProvider,
            localRunnerModel,
            ...(localRunnerProvider !== 'cursor' && { localRunnerTrustWorkspace: false }),
          })
        }
        onTargetModeChange={(localRunnerTargetMode) => onChange({ localRunnerTargetMode })}
        onHostChange={(localRunnerHostId) => onChange({ localRunnerHostId })}
        onReasoningEffortChange={(localRunnerReasoningEffort) => onChange({ localRunnerReasoningEffort })}
        onTrustWorkspaceChange={(localRunnerTrustWorkspace) => onChange({ localRunnerTrustWorkspace })}
        onRefresh={refresh}
      />
      {isOff && !look.disabled && (
        <Suspense>
          <MissionsOffNotice onStarted={!chosenId || chosenId === ownHostId ? refresh : undefined} />
        </Suspense>
      )}
    </div>
  )
}
