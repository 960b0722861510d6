/*
 * Offers the connections that suit the answers and draft, each as a card with a button. A click
 * runs the matching entry of a table of starters, one at a time, with shared handling of the busy
 * state and errors. GitHub connects through a hook that also reports its status, the desktop entry
 * opens a download page outside, and plugins leaves the onboarding for the settings. Notices at
 * the end cover missing permission and the latest problem.
 */
import { Check, CodeXml, Folder, Link2, Plug } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { WEBSITE_ORIGIN } from '../../../../shared/addresses.ts'
import { useOnboarding } from '../../../contexts/onboarding.ts'
import { hasBridgeApiFetch } from '../../../core/bridge.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { openExternal } from '../../../core/outside-links.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useGithubWorkspaceConnection } from '../../creation/public.ts'
import { OnboardingStepCard } from '../frame/OnboardingStepCard.tsx'
import { type ConnectionKind, offeredConnections } from '../logic/draft.ts'
import type { StepProps } from './props.ts'
import { enterAfter } from './tile-look.ts'

/**
 * Needs an entry for every ConnectionKind that can be offered; the titles also serve in the
 * accessible names of the buttons.
 */
const CARDS = {
  github: {
    Icon: CodeXml,
    title: 'onboarding.tunnel.connectionGithub',
    hint: 'onboarding.tunnel.connectionGithubHint',
  },
  desktop: {
    Icon: Folder,
    title: 'onboarding.tunnel.connectionDesktop',
    hint: 'onboarding.tunnel.connectionDesktopHint',
  },
  plugins: {
    Icon: Plug,
    title: 'onboarding.tunnel.connectionPlugins',
    hint: 'onboarding.tunnel.connectionPluginsHint',
  },
} as const

export function OnboardingConnectionsStep({ place, state, view, impact }: StepProps) {
  const t = useText()
  const language = useLanguage()
  const navigate = useNavigate()
  const { defer } = useOnboarding()
  // Null means no connection is being started. While one is, every button is disabled, but only
  // its own shows the loading text.
  const [busyKind, setBusyKind] = useState<ConnectionKind | null>(null)
  const [error, setError] = useState('')
  const kinds = offeredConnections(state.questions, state.answers, state.draft)
  // Hooks must run on each render, so this one is called even if GitHub is not on offer; the last
  // argument tells it whether it is.
  const github = useGithubWorkspaceConnection(place.orgSlug, place.wsSlug, kinds.includes('github'))

  // Typed by ConnectionKind, so a new kind without a starter does not compile. The results are of
  // no interest, only whether starting throws or rejects.
  const start: Record<ConnectionKind, () => unknown> = {
    github: github.connect,
    // French gets its own path, /fr/download/; every other language gets /download/.
    desktop: () => openExternal(`${WEBSITE_ORIGIN}/${language === 'fr' ? 'fr/' : ''}download/`),
    // Defers the onboarding before navigating away, and passes setupPaused along in the route
    // state for the page that opens.
    plugins() {
      trackEvent('onboarding_deferred', { step: 'connections', reason: 'plugins' })
      defer()
      return navigate(`/o/${place.orgSlug}/w/${place.wsSlug}/settings/plugins`, { state: { setupPaused: true } })
    },
  }
  const connect = async (kind: ConnectionKind) => {
    // Ignores clicks while another connection is starting, so the busy marker belongs to one kind
    // only.
    if (busyKind) return
    setError('')
    setBusyKind(kind)
    try {
      // Awaiting inside the try covers both sorts of starter: a synchronous throw and a rejected
      // promise end in the same catch, and a plain return value just passes through.
      await start[kind]()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('onboarding.tunnel.connectionError')))
    }
    // Runs after failure too, since the catch does not rethrow, and makes the buttons usable
    // again.
    setBusyKind(null)
  }

  // An error from starting a connection hides the one reported by the GitHub hook. A new attempt
  // clears only the former here; the latter is up to the hook.
  const problem = error || github.error
  return (
    <OnboardingStepCard
      icon={<Link2 />}
      eyebrow={t('onboarding.tunnel.connectionsEyebrow')}
      heading={t('onboarding.tunnel.connectionsHeading')}
      supporting={t('onboarding.tunnel.connectionsSupporting')}
      impact={impact}
    >
      <ul className="grid gap-2">
        {kinds.map((kind, position) => {
          const { Icon, title, hint } = CARDS[kind]
          // Only GitHub can show as connected. Until its status is there this is undefined, so the
          // button stays available with its normal label.
          const isConnected = kind === 'github' && github.status?.workspaceConnected
          return (
            <li
              key={kind}
              style={enterAfter(position)}
              className="onboarding-tile flex items-center gap-3 rounded-lg border border-line-strong px-3.5 py-3"
            >
              <Icon size={18} aria-hidden className="shrink-0 text-muted" />
              <div className="min-w-0 flex-1">
                <h3 className="text-md leading-5 font-medium">{t(title)}</h3>
                <p className="mt-0.5 leading-4.5 text-muted">{t(hint)}</p>
                {kind === 'github' && github.isConnecting && (
                  <p role="status" className="mt-1 flex items-center gap-1.5 text-xs text-accent-text">
                    <Spinner size={12} />
                    {t(
                      hasBridgeApiFetch()
                        ? 'github.workspacePanel.desktopPending'
                        : 'github.workspacePanel.popupPending',
                    )}
                  </p>
                )}
              </div>
              <Button
                variant="secondary"
                size="sm"
                disabled={busyKind !== null || isConnected}
                aria-label={isConnected ? undefined : `${t('onboarding.tunnel.connectionCta')}: ${t(title)}`}
                onClick={() => void connect(kind)}
              >
                {isConnected && <Check size={14} aria-hidden />}
                {isConnected
                  ? t('github.workspacePanel.heading.connected')
                  : t(busyKind === kind ? 'common.loading' : 'onboarding.tunnel.connectionCta')}
              </Button>
            </li>
          )
        })}
      </ul>
      {!view.applyAllowed && (
        <Callout tone="warning" role="alert" className="mt-3">
          {t('onboarding.setup.permissionHint')}
        </Callout>
      )}
      {problem && (
        <Callout tone="error" role="alert" className="mt-3">
          {problem}
        </Callout>
      )}
    </OnboardingStepCard>
  )
}
