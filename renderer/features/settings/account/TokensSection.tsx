/*
 * Shows the person's API tokens as a list, with a way to make one and to revoke each. The query
 * result comes in as `data`, and both actions go back to the parent through callbacks, so nothing
 * here calls the cloud itself. What appears depends on two things: whether `tokens` has arrived
 * and whether there is an error. A failed reload therefore leaves the old list on screen under a
 * callout, while a failed first load takes up the whole pane.
 */
import { KeyRound, Plus, Trash2 } from 'lucide-react'
import type { ApiToken } from '../../../api/api-tokens.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { formatDate, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { API_TOKEN_SCOPE_LABEL_KEYS, isApiTokenExpired, type useApiTokens } from './tokens.ts'

const DAY = { day: 'numeric', month: 'short', year: 'numeric' } as const

/**
 * The row only reports the wish to revoke; the parent's `onRevoke` gets the id. Scopes go through
 * a Set because they also serve as React keys, which must be unique, and a scope without a known
 * label is shown under its own name.
 */
function ApiTokenRow({ token, onRevoke }: { token: ApiToken; onRevoke(): void }) {
  const t = useText()
  // One instant serves both the expiry check and the age of the last use, so the two can't
  // disagree within a row.
  const now = useNow('minute')
  const { name, tokenPrefix, scopes, expiresAt, lastUsedAt } = token
  const isExpired = isApiTokenExpired(token, now)
  // A token without an end keeps null here, which picks the "no expiry" text below instead of a
  // date.
  const end = expiresAt && formatDate(expiresAt, DAY)
  return (
    <li className="flex items-start gap-3 py-3 pr-2.5 pl-3.5">
      <div className="grid min-w-0 flex-1 gap-1.5">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span className="font-medium wrap-anywhere">{name}</span>
          <code className="font-mono text-2xs text-muted">{tokenPrefix}…</code>
          {isExpired && <Badge variant="warning">{t('settings.tokenExpired')}</Badge>}
        </p>
        {scopes.length > 0 && (
          <p className="flex flex-wrap gap-1.5">
            {[...new Set(scopes)].map((scope) => (
              <Tag key={scope}>{scope ? textFor(API_TOKEN_SCOPE_LABEL_KEYS[scope] ?? scope, scope) : '—'}</Tag>
            ))}
          </p>
        )}
        <p className="text-xs leading-4.5 text-muted">
          {end
            ? t(isExpired ? 'settings.tokenExpiredOn' : 'settings.tokenExpiresOn', { date: end })
            : t('settings.tokenNoExpiry')}
          {' · '}
          {lastUsedAt
            ? t('settings.tokenLastUsed', { when: formatTimeAgo(lastUsedAt, now) })
            : t('settings.tokenNeverUsed')}
        </p>
      </div>
      <IconButton
        icon={<Trash2 />}
        label={t('settings.revokeTokenNamed', { name })}
        tooltip={t('settings.revokeToken')}
        className="hover:text-error"
        onClick={onRevoke}
      />
    </li>
  )
}

interface Props {
  data: ReturnType<typeof useApiTokens>
  onCreate(): void
  onRevoke(id: string): void
}

/** The keys with which outside programs act for the person. */
export function TokensSection({ data: { tokens, error, isFetching, retry }, onCreate, onRevoke }: Props) {
  const t = useText()
  const failure = error ? safeErrorMessage(error, t('common.loadingError')) : ''
  // One element for two places that exclude each other: beside the description when there are
  // tokens, inside the empty state when there are none. While the list is loading or has failed to
  // load, neither place shows it.
  const createButton = (
    <Button onClick={onCreate}>
      <Plus size={14} aria-hidden />
      {t('settings.createToken')}
    </Button>
  )
  // Undefined `tokens` means not loaded yet, an empty array means loaded with nothing in it. The
  // two must stay apart, or the empty state would flash while loading.
  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <p className="max-w-prose min-w-[min(100%,16rem)] flex-1 leading-5 text-muted">
          {t('settings.tokensDescription')}
        </p>
        {tokens && tokens.length > 0 && createButton}
      </div>
      {tokens && failure && (
        <RetryCallout onRetry={retry} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      {!tokens ? (
        failure ? (
          <PaneFailed title={t('api.tokens.loadTokensFailed')} description={failure} onRetry={retry} />
        ) : (
          <PaneLoading />
        )
      ) : tokens.length === 0 ? (
        <EmptyState
          icon={<KeyRound size={20} aria-hidden />}
          title={t('settings.noActiveTokens')}
          description={t('settings.noActiveTokensDescription')}
          action={createButton}
        />
      ) : (
        <ul className="divide-y divide-line rounded-lg border border-line">
          {tokens.map((token) => (
            <ApiTokenRow key={token.id} token={token} onRevoke={() => onRevoke(token.id)} />
          ))}
        </ul>
      )}
    </div>
  )
}
