/*
 * Shows one of three things in place of a missing GitHub connection: a check in progress, a failed
 * check with a retry, or an invitation to connect. They are tested in that order, and all their
 * data comes from the connection object that the caller passes in.
 */
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { GithubConnection } from '../data/github-connection.ts'

interface Props {
  connection: GithubConnection
  disabled: boolean
  /** What the connection would serve here. */
  children: string
}

/**
 * Stands where a connection to GitHub is missing. It leads there those who may connect the workspace; the dialog stays
 * open and goes on by itself.
 */
export function GithubConnect({ connection, disabled, children }: Props) {
  const t = useText()
  // Without this permission the invitation keeps its text but has no button.
  const { can } = usePermissions()
  const { status, isLoading, readError, retry, isConnecting, connect, error } = connection
  // Only the first check shows the spinner. With a status already known, a later check leaves the
  // callout where it is.
  if (isLoading && !status)
    return (
      <p role="status" className="flex items-center gap-2 text-xs text-muted">
        <Spinner />
        {t('github.create.checking')}
      </p>
    )
  // This is a failure to read the status, so it replaces the invitation. The error of an attempt
  // to connect is shown inside the callout instead, beside the button that can start another.
  if (readError)
    return (
      <Callout
        tone="error"
        role="alert"
        action={
          <Button variant="secondary" size="sm" onClick={retry}>
            {t('common.retry')}
          </Button>
        }
      >
        {safeErrorMessage(readError, t('github.create.statusError'))}
      </Callout>
    )
  return (
    <Callout
      action={
        can('plugin.install') && (
          <Button variant="secondary" size="sm" disabled={disabled || isConnecting} onClick={connect}>
            {isConnecting && <Spinner />}
            {t(isConnecting ? 'project.create.github.connecting' : 'project.create.github.connect')}
          </Button>
        )
      }
    >
      <p>{children}</p>
      {error && (
        <p role="alert" className="text-error">
          {error}
        </p>
      )}
    </Callout>
  )
}
