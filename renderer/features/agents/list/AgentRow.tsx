/*
 * Draws one agent as a row that links to its settings page, with buttons to pause or reactivate
 * it, renew its token or archive it. The buttons and their dialogs are a component of their own,
 * mounted only for those who may manage, so the hooks behind them do not run for anybody else.
 * Archiving and renewing ask first, while pausing acts at once.
 */
import { Archive, KeyRound, Pause, Play } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import type { Agent } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { useAgentRecord } from '../agent-record.ts'
import { useNewToken } from '../connection/new-token.ts'
import { TokenDialog } from '../connection/TokenDialog.tsx'
import { AgentStatusBadge } from './AgentStatusBadge.tsx'
import { ArchiveDialog } from './ArchiveDialog.tsx'
import { useAgentLifecycle } from './lifecycle.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
}

/**
 * Enlarges the buttons on touch screens, to 44 pixels at the default root size.
 */
const TARGET = 'pointer-coarse:size-11'

function RowActions({ orgSlug, wsSlug, agent }: Props) {
  const t = useText()
  const record = useAgentRecord(orgSlug, wsSlug, agent.id)
  const { isChanging, toggle, archive } = useAgentLifecycle({ orgSlug, wsSlug, agent, record })
  const { issue } = useNewToken(orgSlug, wsSlug)
  // One value for both questions, so they can never be open together.
  const [asks, setAsks] = useState<'archive' | 'token' | null>(null)
  // The new token lives only in this state, and is dropped once its dialog has closed.
  const [token, setToken] = useState<string | null>(null)
  // Every other status, paused or disabled alike, offers reactivation.
  const isActive = agent.status === 'active'
  const close = () => setAsks(null)
  // System agents get no archive button. The archive function is handed the closing step instead
  // of the dialog closing right on confirmation.
  return (
    <div className="flex shrink-0 items-center gap-0.5">
      <IconButton
        icon={isActive ? <Pause /> : <Play />}
        label={t(isActive ? 'agent.action.pause' : 'agent.action.reactivate')}
        about={agent.name}
        className={TARGET}
        aria-busy={isChanging}
        onClick={() => void toggle()}
      />
      <IconButton
        icon={<KeyRound />}
        label={t('agent.action.regenToken')}
        about={agent.name}
        className={TARGET}
        onClick={() => setAsks('token')}
      />
      {!agent.isSystem && (
        <IconButton
          icon={<Archive />}
          label={t('agent.action.archive')}
          about={agent.name}
          className={`${TARGET} hover:text-error`}
          onClick={() => setAsks('archive')}
        />
      )}
      <ArchiveDialog isOpen={asks === 'archive'} name={agent.name} onConfirm={() => archive(close)} onCancel={close} />
      <ConfirmDialog
        isOpen={asks === 'token'}
        danger
        title={t('agent.confirm.regenTokenTitle', { name: agent.name })}
        message={t('agent.confirm.regenTokenMessage')}
        confirmLabel={t('agent.confirm.regenTokenLabel')}
        onConfirm={async () => {
          // The token is awaited before anything closes: if issuing fails, neither this nor the
          // next line takes effect and the question stays open. On success both updates land in
          // one render, so the token dialog replaces the question directly.
          setToken(await issue(agent))
          close()
        }}
        onCancel={close}
      />
      {token && (
        <TokenDialog key={token} isGuarded issued={{ token, name: agent.name }} onClosed={() => setToken(null)} />
      )}
    </div>
  )
}

/** The row leads to the agent's page; who manages members also has its actions here. */
export const AgentRow = ({ canManage, ...props }: Props & { canManage: boolean }) => {
  // The permission flag is split off first, so the remaining props are just what the actions take.
  const { orgSlug, wsSlug, agent } = props
  // The actions stand beside the link, not inside it: buttons are not allowed within a link, and a
  // click on one would also navigate.
  return (
    <li className="flex items-center gap-3 pr-3 transition first:rounded-t-lg last:rounded-b-lg hover:bg-hover">
      <Link
        to={`/o/${orgSlug}/w/${wsSlug}/settings/agents/${agent.id}`}
        className="flex min-h-14 min-w-0 flex-1 items-center gap-3 rounded-lg py-2 pl-4 -outline-offset-2"
      >
        <UserAvatar isAgent size="lg" />
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <span className="font-medium wrap-anywhere">{agent.name}</span>
            <AgentStatusBadge status={agent.status} />
            {agent.roleName && <span className="text-xs text-muted">{agent.roleName}</span>}
          </span>
          {agent.description && (
            <span className="mt-0.5 block truncate text-xs leading-4.5 text-muted">{agent.description}</span>
          )}
        </span>
      </Link>
      {canManage && <RowActions {...props} />}
    </li>
  )
}
