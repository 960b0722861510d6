/*
 * Lists the coding apps found on the chosen computer, with a connect button for those not ready,
 * and offers to turn missions on when the computer does not accept them. Clicks go to `setup`,
 * whose state says which action is running. Some outcomes arrive later through `commands`, which
 * shows them as pending, failed or lapsed.
 */
import { Check } from 'lucide-react'
import { Suspense } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { ActivationHost } from '../../../api/activation.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { AnythingLlmConnectModal, LocalRunnerAppsTab, RunnerSentence } from '../../desktop/public.ts'
import type { LocalSetupProps } from './props.ts'

interface Props extends LocalSetupProps {
  host: ActivationHost
  /**
   * When null, neither the button that looks for apps nor the finder itself is shown; connecting
   * and enabling do not depend on it.
   */
  desktop: QuillonBridge | null
}

/** The coding apps of the chosen computer, and whether it takes missions. */
export function AppsSection({ setup, state, commands, host, desktop }: Props) {
  const t = useText()
  // `busy` also holds a provider while that app is being connected, which is how the spinner lands
  // in the right row.
  const isBusy = state.busy !== null
  // A pending command locks the connect and enable buttons even after the click itself has
  // finished, so no second command is sent from here meanwhile. Looking for apps waits only for
  // `busy`. Before any commands are known, nothing is pending.
  const isLocked = isBusy || (commands?.isPending ?? false)
  // Missing apps get no row. With one ready, one missing and one in another state, two rows
  // remain: the first with a check mark, the second with a connect button.
  const apps = host.apps.filter((app) => app.state !== 'missing')
  // Falsy when no command failed. A failure with an empty error text falls back to the message
  // about expiry, so the callout is not blank.
  const failure = commands?.failed && (commands.failed.error || t('activation.expired'))
  // While a command is pending, its notice replaces the lapsed login and the failure, so an older
  // result does not stand beside a new attempt. The plain failure text is the Suspense fallback,
  // which keeps the message readable while `RunnerSentence` loads.
  return (
    <section className="grid gap-2">
      <SectionHeading title={t('activation.apps')} level={3}>
        {desktop && (
          <Button
            variant="ghost"
            size="sm"
            disabled={isBusy}
            aria-expanded={state.isFinderOpen}
            onClick={() => void setup.findApps()}
          >
            {state.busy === 'apps' && <Spinner />}
            {t('activation.findApps')}
          </Button>
        )}
      </SectionHeading>
      {apps.length === 0 && <p className="text-muted">{t('activation.noApps')}</p>}
      {apps.length > 0 && (
        <ul className="rounded-lg border border-line">
          {apps.map(({ provider, label, state: appState }) => (
            <li
              key={provider}
              className="flex min-h-12 items-center gap-3 border-t border-line px-3 py-2 first:border-0"
            >
              <div className="min-w-0 flex-1">
                <p className="leading-5 font-medium">{label}</p>
                <p className="text-xs text-muted">
                  {t(appState === 'ready' ? 'activation.connected' : 'activation.signInNeeded')}
                </p>
              </div>
              {appState === 'ready' ? (
                <Check size={16} aria-hidden className="text-success" />
              ) : (
                <Button
                  variant="secondary"
                  size="sm"
                  disabled={isLocked}
                  aria-label={phrase(t('activation.connect'), ': ', label)}
                  onClick={() => void setup.connect(provider)}
                >
                  {state.busy === provider && <Spinner />}
                  {t('activation.connect')}
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
      {commands?.isPending ? (
        <Callout role="status">{t('activation.connectionPending')}</Callout>
      ) : (
        <>
          {commands?.hasLapsedLogin && <Callout tone="warning">{t('activation.loginUnconfirmed')}</Callout>}
          {failure && (
            <Callout tone="error">
              <Suspense fallback={failure}>
                <RunnerSentence message={failure} />
              </Suspense>
            </Callout>
          )}
        </>
      )}
      {state.isFinderOpen && desktop && (
        <LocalRunnerAppsTab desktop={desktop} onChanged={setup.refreshActivationPanel} />
      )}
      {state.isAnythingLlmOpen && (
        <Suspense>
          <AnythingLlmConnectModal
            isOpen
            busy={isBusy}
            onClose={setup.closeAnythingLlm}
            onSubmit={setup.connectAnythingLlm}
          />
        </Suspense>
      )}
      {!host.acceptsMissions && (
        <Callout
          tone="warning"
          action={
            <Button variant="secondary" size="sm" disabled={isLocked} onClick={() => void setup.enable()}>
              {state.busy === 'enable' && <Spinner />}
              {t('activation.enable')}
            </Button>
          }
        >
          {t('activation.paused')}
        </Callout>
      )}
    </section>
  )
}
