/*
 * Draws the side panel that connects a workspace to GitHub, either through the external connect
 * flow or with a token typed in by hand. `GitHubWorkspacePanel` reads the shared status and shows
 * the connect flow, and keeps the manual form in a fold below it. `ManualAccess` holds the form's
 * own state: it can test a token without saving it, and saving installs the plugin or updates its
 * config. The test result feeds back into saving, because replacing a working connection with a
 * token that failed its test needs a confirmation first.
 */
import { useState } from 'react'
import type { PluginTestResult } from '../../../api/plugin-accounts.ts'
import { installPlugin, testPluginConfig, updatePluginConfig } from '../../../api/plugins.ts'
import { hasBridgeApiFetch } from '../../../core/bridge.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { GithubConnect } from '../data/github-connect.ts'
import { useOutcome } from '../data/operations.ts'
import { usePluginsPage } from '../data/page-context.ts'
import { ConnectButton, ErrorLine, ServiceSummary, Waiting } from './ServiceSummary.tsx'

/** A token of the workspace's own. It is sent, and kept nowhere here. */
function ManualAccess({ isInstalled, isConnected }: { isInstalled: boolean; isConnected: boolean }) {
  const t = useText()
  const { orgSlug, wsSlug } = usePluginsPage()
  const { succeed } = useOutcome()
  // Emptied after a successful save but kept after a failure, so the user can try again without
  // pasting it anew.
  const [token, setToken] = useState('')
  const [repository, setRepository] = useState('')
  // One value for both kinds of work: while it is set, both inputs and both buttons are disabled,
  // so a test and a save can't overlap.
  const [busy, setBusy] = useState<'testing' | 'saving' | null>(null)
  // Verdict on the token now in the field; null means untested. It is dropped when the token is
  // edited, when a new test begins and after a successful save.
  const [result, setResult] = useState<PluginTestResult | null>(null)
  const [error, setError] = useState('')
  const [isAsking, setAsking] = useState(false)

  // A blank repository leaves the key out altogether, since spreading an empty string adds
  // nothing. " owner/repo " gives `defaultRepo: 'owner/repo'`, while "  " gives an object with
  // only the mode and the token.
  const config = () => {
    const defaultRepo = repository.trim()
    return { authMode: 'manual_token', accessToken: token, ...(defaultRepo && { defaultRepo }) }
  }
  // Clears only the save error. The test verdict is left to the callers, since a failed save says
  // nothing new about the token.
  const begin = (what: typeof busy) => {
    setBusy(what)
    setError('')
  }
  const test = async () => {
    begin('testing')
    setResult(null)
    try {
      setResult(await testPluginConfig(orgSlug, wsSlug, 'github', config()))
    } catch (failure) {
      // A call that throws is stored in the same shape as a negative answer. It is shown in the
      // same place and also counts as a failed test when saving.
      setResult({ ok: false, error: safeErrorMessage(failure, t('plugins.errors.testConnection')) })
    }
    setBusy(null)
  }
  const save = async () => {
    // Closes the confirm dialog if the save came from there; on a direct save it changes nothing.
    setAsking(false)
    begin('saving')
    try {
      // Both functions take the same arguments, so only the function is chosen: update for an
      // installed plugin, install otherwise.
      await (isInstalled ? updatePluginConfig : installPlugin)(orgSlug, wsSlug, 'github', config())
      // The fields are emptied before `succeed` is awaited, so the token leaves the form as soon
      // as the server has accepted it.
      setToken('')
      setRepository('')
      setResult(null)
      await succeed(t('github.workspacePanel.advancedSaved'))
    } catch (failure) {
      setError(safeErrorMessage(failure, t('plugins.errors.updateConfig')))
    }
    setBusy(null)
  }
  // A token made only of spaces counts as empty and disables both buttons.
  const isEmpty = !token.trim()
  /** It would take the place of a connection that works. */
  const isDoubtful = isConnected && result?.ok === false
  // The save button asks first only when a connection exists and the last test failed. An untested
  // token has a null result, so it is saved without a question, as is any token while nothing is
  // connected.
  return (
    <div className="grid gap-3 pt-2 pb-1">
      <Input
        label={t('github.workspacePanel.tokenLabel')}
        placeholder={t('github.workspacePanel.tokenPlaceholder')}
        type="password"
        autoComplete="new-password"
        spellCheck={false}
        // An answer about another token than this one would mislead.
        disabled={busy !== null}
        value={token}
        onChange={(event) => {
          setToken(event.target.value)
          // The verdict belonged to the previous text. Dropping it also lifts the need to confirm
          // until the new token has been tested.
          setResult(null)
        }}
      />
      <Input
        label={t('github.workspacePanel.defaultRepoLabel')}
        placeholder={t('github.workspacePanel.defaultRepoPlaceholder')}
        data-voice-dictation-exclude="true"
        autoCapitalize="off"
        spellCheck={false}
        disabled={busy !== null}
        value={repository}
        onChange={(event) => setRepository(event.target.value)}
      />
      {isInstalled && (
        <p className="-mt-1.5 text-xs leading-4.5 text-muted">{t('github.workspacePanel.defaultRepoHint')}</p>
      )}
      <div className="flex flex-wrap gap-2">
        <Button variant="secondary" size="sm" disabled={busy !== null || isEmpty} onClick={() => void test()}>
          {busy === 'testing' && <Spinner />}
          {t('github.workspacePanel.testToken')}
        </Button>
        <Button
          size="sm"
          disabled={busy !== null || isEmpty}
          onClick={() => (isDoubtful ? setAsking(true) : void save())}
        >
          {busy === 'saving' && <Spinner />}
          {t(isInstalled ? 'github.workspacePanel.saveAdvanced' : 'github.workspacePanel.installWithAdvanced')}
        </Button>
      </div>
      <ErrorLine>{error}</ErrorLine>
      {result?.ok === true && (
        <Callout tone="success" role="status">
          {t('github.workspacePanel.testOk')}
        </Callout>
      )}
      {result?.ok === false && (
        <div role="alert">
          <FailureText error={result.error} code={result.code} fallback={t('github.workspacePanel.testFail')} />
        </div>
      )}
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('github.workspacePanel.replaceTitle')}
        message={t('github.workspacePanel.replaceMessage')}
        confirmLabel={t('github.workspacePanel.replaceConfirm')}
        onConfirm={() => void save()}
        onCancel={() => setAsking(false)}
      />
    </div>
  )
}

export function GitHubWorkspacePanel({ connection }: { connection: GithubConnect }) {
  const t = useText()
  const { plugins, panel } = usePluginsPage()
  const { github: status, installed, isLoading } = plugins
  const isInstalled = installed.some(({ slug }) => slug === 'github')
  // The status can be absent, which counts as not connected, and as not manual on the next line.
  const isConnected = status?.workspaceConnected ?? false
  const isManual = status?.authMode === 'manual_token'
  // No `stop` is taken from this connection, so the waiting note below has no cancel button.
  const { isPending, error, start } = connection
  // Remembers that manual mode has been seen since this component was mounted. It starts true if
  // the status already says so.
  const [wasManual, setWasManual] = useState(isManual)
  // Goes from false to true and never back, which also ends the extra render. The fold's key then
  // changes from "false" to "true", so React mounts the fold anew with `startsOpen` true. The form
  // inside is mounted anew with it and starts with empty fields. A later return to another mode
  // leaves the key alone, so an open fold isn't shut.
  if (isManual && !wasManual) setWasManual(true)
  return (
    <SlidePanel
      open={panel.value === 'github'}
      onClose={() => panel.close('github')}
      title={t('github.workspacePanel.title')}
      width={520}
    >
      <div className="grid gap-4">
        <ServiceSummary
          service="github"
          isConnected={isConnected}
          notes={
            <>
              {status?.installationAccountLogin && (
                <p className="mt-1 text-xs text-faint">
                  {t('github.workspacePanel.workspaceAccess')} {status.installationAccountLogin}
                </p>
              )}
              {isManual && <p className="mt-1 text-xs text-warning">{t('github.workspacePanel.manualBanner')}</p>}
            </>
          }
        >
          <ConnectButton
            label={t(isConnected ? 'github.workspacePanel.manageButton' : 'github.workspacePanel.connectButton')}
            isPending={isPending}
            isLoading={isLoading}
            onClick={start}
          />
          {!isInstalled && <Badge>{t('github.workspacePanel.pluginAutoInstall')}</Badge>}
        </ServiceSummary>
        {isPending && (
          <Waiting>
            {t(hasBridgeApiFetch() ? 'github.workspacePanel.desktopPending' : 'github.workspacePanel.popupPending')}
          </Waiting>
        )}
        <ErrorLine>{error}</ErrorLine>
        <Fold
          // It opens when a token turns out to be in use, and never closes by itself.
          key={String(wasManual)}
          level={3}
          title={
            <>
              {t('github.workspacePanel.advancedTitle')}
              <span className="block text-xs leading-4 font-normal text-muted">
                {t('github.workspacePanel.advancedDesc')}
              </span>
            </>
          }
          startsOpen={wasManual}
        >
          <ManualAccess isInstalled={isInstalled} isConnected={isConnected} />
        </Fold>
      </div>
    </SlidePanel>
  )
}
