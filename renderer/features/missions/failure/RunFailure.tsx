import { Suspense } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { openThisComputer, RunnerSentence } from '../../desktop/public.ts'
import { OpeningLine } from './OpeningLine.tsx'
import { failureKindOf, type FailureKind } from './failure-kind.ts'

interface Props {
  /** As the computer of the agent has said it. */
  message: string
  /** The agent's member, where it is known. */
  agentUserId?: string | null | undefined
  /** What keeps the agent stands above it already. */
  isTitled?: boolean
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
  const place = kind === 'tools' ? '' : '?show=ai'
  return (
    <ButtonLink variant="secondary" size="sm" to={`/o/${orgSlug}/w/${wsSlug}/settings/agents/${agentUserId}${place}`}>
      {label}
    </ButtonLink>
  )
}

/** Why an agent could not work, and the way to mend it. What no button mends is told in the app's words. */
export function FailureWords({ message, agentUserId, isTitled = false }: Props) {
  const t = useText()
  const kind = failureKindOf(message)
  const said = (
    <Suspense fallback={message}>
      <RunnerSentence message={message} />
    </Suspense>
  )
  if (!kind) return <p className="wrap-anywhere whitespace-pre-wrap select-text">{said}</p>
  return (
    <div className="grid gap-1">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        {!isTitled && (
          <p className="min-w-[min(100%,12rem)] flex-1 wrap-anywhere select-text">{t(`mission.failure.${kind}`)}</p>
        )}
        <Cure kind={kind} agentUserId={agentUserId} />
      </div>
      <OpeningLine label={t('card.attention.technicalDetails')}>
        <p className="wrap-anywhere whitespace-pre-wrap">{said}</p>
      </OpeningLine>
    </div>
  )
}

/** The same where it stands by itself. */
export default function RunFailure(props: Props) {
  const words = <FailureWords {...props} />
  return props.isTitled ? words : <Callout tone="error">{words}</Callout>
}
