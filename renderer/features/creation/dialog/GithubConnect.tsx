import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { GithubConnection } from '../data/github-connection.ts'

export function GithubChecking() {
  const t = useText()
  return (
    <p role="status" className="flex items-center gap-2 text-xs text-muted">
      <Spinner />
      {t('github.create.checking')}
    </p>
  )
}

interface Props {
  connection: GithubConnection
  disabled: boolean
  /** What the connection would serve here. */
  children: string
}

/** Leads to GitHub those who may connect the workspace; the dialog stays open and goes on by itself. */
export function GithubConnect({ connection, disabled, children }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { isConnecting, connect } = connection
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
      {children}
    </Callout>
  )
}
