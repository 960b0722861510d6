import { Suspense } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { openThisComputer, RunnerSentence } from '../../desktop/public.ts'
import { failureKindOf, type FailureKind } from './failure-kind.ts'

interface Props {
  /** As the computer of the agent has said it. */
  message: string
  /** The agent's member, where it is known. */
  agentUserId?: string | null | undefined
}

/** Where each is settled: on this computer, or with the agent. */
const PLACES = { app: 'apps', folder: 'repositories', signedOut: 'models' } as const

/** The button that leads to where a failure is mended. */
function Cure({ kind, agentUserId }: { kind: FailureKind } & Pick<Props, 'agentUserId'>) {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const hasComputer = Boolean(usePlatform()?.desktop)
  const label = t(`mission.cure.${kind}`)
  if (kind === 'app' || kind === 'folder' || kind === 'signedOut')
    return (
      hasComputer && (
        <Button variant="secondary" size="sm" onClick={() => openThisComputer(PLACES[kind])}>
          {label}
        </Button>
      )
    )
  if (!agentUserId) return null
  return (
    <ButtonLink variant="secondary" size="sm" to={`/o/${orgSlug}/w/${wsSlug}/settings/agents/${agentUserId}`}>
      {label}
    </ButtonLink>
  )
}

/** Why an agent could not work, and the way to mend it. What nobody can mend with a button is told in the app's words. */
export default function RunFailure({ message, agentUserId }: Props) {
  const t = useText()
  const kind = failureKindOf(message)
  const said = (
    <Suspense fallback={message}>
      <RunnerSentence message={message} />
    </Suspense>
  )
  if (!kind) return <p className="wrap-anywhere whitespace-pre-wrap text-muted select-text">{said}</p>
  return (
    <div className="grid justify-items-start gap-2">
      <p className="wrap-anywhere">{t(`mission.failure.${kind}`)}</p>
      <Cure kind={kind} agentUserId={agentUserId} />
      <Fold title={t('card.attention.technicalDetails')}>
        <p className="text-xs leading-4 wrap-anywhere whitespace-pre-wrap text-muted select-text">{said}</p>
      </Fold>
    </div>
  )
}
