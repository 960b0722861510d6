/*
 * Lists the outside programs connected to a workspace and lets a person revoke one after a
 * confirmation. The query supplies the cards; a card's button only puts its connection into
 * `revoked`, which opens the dialog, and confirming there runs `revoke`. The request goes through
 * `changeOnce`, which also gets a way to read the list anew and a test for whether the change is
 * already in it. On success the entry is changed in the live list under the same query key, so its
 * card can show the new status without waiting for another load.
 */
import { useQuery } from '@tanstack/react-query'
import { Bot, Plug, RefreshCw, UserRound } from 'lucide-react'
import { useState } from 'react'
import { listMcpConnections, revokeMcpConnection, type McpConnection } from '../../../api/mcp-access.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { changeOnce, newestIn } from '../../../ui/forms/change-once.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
}

/** As the page says it on which people grant the access. */
const MCP_SCOPE_LABEL_KEYS: Record<string, TextKey> = {
  'projects:read': 'mcpOAuth.scope.projectsRead',
  'projects:write': 'mcpOAuth.scope.projectsWrite',
  'pilotage:read': 'mcpOAuth.scope.pilotageRead',
  'pilotage:write': 'mcpOAuth.scope.pilotageWrite',
  offline_access: 'mcpOAuth.scope.offlineAccess',
}

const momentOf = (time: string) => formatDateTime(time, { dateStyle: 'medium', timeStyle: 'short' })

/**
 * The colour tells the state first: amber for an identity that is unavailable, whatever its kind.
 * Only an available one shows violet for an agent or slate for anybody else, while the icon
 * follows the kind in both cases.
 */
function Identity({ identity: { kind, name, available } }: { identity: McpConnection['identities'][number] }) {
  const t = useText()
  // 'self' gets a wording around the name; other kinds show the bare name.
  const words = kind === 'self' ? t('mcpConnections.self', { name }) : name
  return (
    <Tag
      hue={available ? (kind === 'agent' ? 'violet' : 'slate') : 'amber'}
      icon={kind === 'agent' ? <Bot aria-hidden /> : <UserRound aria-hidden />}
    >
      {available ? words : phrase(words, ' · ', t('mcpConnections.unavailable'))}
    </Tag>
  )
}

/**
 * Shows one connection and leaves the revoking to its parent. The button needs both `canRevoke`
 * and the status 'active', so a revoked entry stays in the list, with a dashed border, but offers
 * nothing more to do. A missing client or author shows as a dash.
 */
function ConnectionCard({ connection, onRevoke }: { connection: McpConnection; onRevoke(): void }) {
  const t = useText()
  const { client, status, author, canRevoke, identities, scopes, createdAt, lastUsedAt } = connection
  const isActive = status === 'active'
  const label = 'mb-1.5 text-xs leading-4 font-semibold text-muted'
  return (
    <li className={`rounded-lg border border-line p-3.5 ${isActive ? '' : 'border-dashed'}`}>
      <div className="flex flex-wrap items-start justify-between gap-x-3 gap-y-2">
        <div className="min-w-0">
          <p className="flex flex-wrap items-center gap-2">
            <span className="font-semibold wrap-anywhere">{client?.name ?? '—'}</span>
            <Badge variant={isActive ? 'success' : 'default'}>
              {textFor(`mcpConnections.status.${status}`, status)}
            </Badge>
          </p>
          <p className="mt-0.5 text-xs leading-4.5 text-muted">
            {t('mcpConnections.authorizedBy', { name: author?.name ?? '—' })}
          </p>
        </div>
        {canRevoke && isActive && (
          <Button variant="secondary" size="sm" about={client?.name} onClick={onRevoke}>
            {t('mcpConnections.action.revoke')}
          </Button>
        )}
      </div>
      <div className="mt-3 grid gap-3 sm:grid-cols-2">
        <div className="min-w-0">
          <p className={label}>{t('mcpConnections.identities')}</p>
          <div className="flex flex-wrap gap-1.5">
            {identities.map((identity) => (
              <Identity key={identity.identityRef} identity={identity} />
            ))}
          </div>
        </div>
        <div className="min-w-0">
          <p className={label}>{t('mcpConnections.scopes')}</p>
          <div className="flex flex-wrap gap-1.5">
            {[...new Set(scopes)].map((scope) => {
              // A scope without an entry in the table shows its raw name, so a new one is still
              // visible to the reader. Repeats were dropped by the Set above, which also keeps the
              // React keys unique.
              const key = MCP_SCOPE_LABEL_KEYS[scope]
              // What a program may do is read to the end.
              return (
                <Tag key={scope} className="h-auto py-0.75 [&>span]:whitespace-normal">
                  {key ? t(key) : scope || '—'}
                </Tag>
              )
            })}
          </div>
        </div>
      </div>
      <p className="mt-3 text-xs leading-4.5 text-faint">
        {t('mcpConnections.createdAt', { date: momentOf(createdAt) })}
        {' · '}
        {lastUsedAt ? t('mcpConnections.lastUsedAt', { date: momentOf(lastUsedAt) }) : t('mcpConnections.neverUsed')}
      </p>
    </li>
  )
}

/** The outside programs that somebody let into the workspace, and as whom they act there. */
export function McpConnectionsSection({ orgSlug, wsSlug }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  // The query and the live list must get the same key: `list.change` and `list.reload` are meant
  // for the data that `useQuery` shows here.
  const queryKey = ['mcp-connections', orgSlug, wsSlug]
  const load = () => listMcpConnections(orgSlug, wsSlug)
  // 'always' loads again on every mount, even where the cached list still counts as fresh, since
  // connections can be granted or revoked outside this screen.
  const { data, error, isFetching, refetch } = useQuery({ queryKey, queryFn: load, refetchOnMount: 'always' })
  const list = useLiveList<McpConnection[]>(queryKey)
  // Reads the list anew, for checking whether a revocation has arrived.
  const read = newestIn(list, load)
  // The connection that the dialog asks about; null keeps the dialog closed.
  const [revoked, setRevoked] = useState<McpConnection | null>(null)
  // Sends the revocation, then marks the entry locally and reports the result. Failures end in a
  // notification and are not thrown on, so whoever awaits this sees it finish either way.
  const revoke = async (connection: McpConnection) => {
    const { id } = connection
    try {
      await changeOnce(() => revokeMcpConnection(orgSlug, wsSlug, id), {
        read,
        // Done means that no active entry with this id is left. An entry that has vanished from
        // the list counts just as well as one with another status.
        isDone: (all) => !all.some((one) => one.id === id && one.status === 'active'),
      })
      // The time comes from this device's clock and stands in until the list is loaded again.
      const revokedAt = new Date().toISOString()
      // The entry is replaced and not removed, so the card keeps its place in the list. Clearing
      // `canRevoke` along with the status keeps the two consistent.
      list.change((all) =>
        all.map((one) => (one.id === id ? { ...one, status: 'revoked', revokedAt, canRevoke: false } : one)),
      )
      addNotification({ type: 'success', message: t('mcpConnections.notification.revoked') })
    } catch (failure) {
      // The entry is marked only after the request went through, so a failed one leaves it active
      // and it can be tried again.
      const message = safeErrorMessage(failure, t('mcpConnections.error.revoke'))
      addNotification({ type: 'error', message })
    }
    // Runs after success and failure alike. It closes the dialog only if it still asks about this
    // connection: if another one was chosen while the request ran, that question stays open.
    setRevoked((now) => (now === connection ? null : now))
  }
  // Empty while there is no error, which the checks below take as "nothing failed".
  const failure = error ? safeErrorMessage(error, t('mcpConnections.error.load')) : ''
  // Only a first load without any data takes over the whole pane, as a failure or as loading. Once
  // there is a list, a failed refresh keeps it on screen and adds a callout with a retry above it.
  if (!data)
    return failure ? (
      <PaneFailed description={failure} onRetry={refetch} />
    ) : (
      <PaneLoading label={t('mcpConnections.loading')} />
    )
  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-start justify-between gap-3">
        <div className="min-w-[min(100%,16rem)] flex-1">
          <p className="leading-5">{t('mcpConnections.description')}</p>
          <p className="mt-0.5 text-xs leading-4.5 text-muted">{t('mcpConnections.visibility')}</p>
        </div>
        <Button variant="secondary" size="sm" aria-busy={isFetching} onClick={() => void list.reload()}>
          {isFetching ? <Spinner /> : <RefreshCw size={14} aria-hidden />}
          {t('mcpConnections.action.refresh')}
        </Button>
      </div>
      {failure && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      {data.length === 0 ? (
        <EmptyState
          icon={<Plug size={20} aria-hidden />}
          title={t('mcpConnections.empty.title')}
          description={t('mcpConnections.empty.description')}
        />
      ) : (
        <ul className="grid gap-3">
          {data.map((connection) => (
            <ConnectionCard key={connection.id} connection={connection} onRevoke={() => setRevoked(connection)} />
          ))}
        </ul>
      )}
      <ConfirmDialog
        isOpen={revoked !== null}
        danger
        title={t('mcpConnections.revoke.title')}
        message={t('mcpConnections.revoke.message', { client: revoked?.client?.name ?? '' })}
        confirmLabel={t('mcpConnections.action.revoke')}
        onConfirm={() => revoked && revoke(revoked)}
        onCancel={() => setRevoked(null)}
      />
    </div>
  )
}
