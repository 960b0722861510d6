/*
 * Lists the built-in server account and the workspace's own ones, and lets people choose the
 * standard account, edit, add or remove. Three queries supply the data under keys that include
 * organisation and workspace. Changes go through changeOnce, which gets `read` to look at the
 * stored state and `isDone` to recognise a finished change. Choosing a row shows at once through
 * the optimistic value and is then sent. Edits open AiProfileEditor below the list, and after a
 * save or removal the parent is told through onChanged and the queries are read again.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import {
  deleteAiProfile,
  getAiDefault,
  getAiServerProfile,
  listAiProfiles,
  setAiDefault,
  type AiDefaultSetting,
  type AiProviderProfile,
} from '../../../api/ai-config.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { AccountRow } from './AccountRow.tsx'
import { AiProfileEditor, nameOfTarget, type ProfileTarget } from './AiProfileEditor.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  /** What the accounts offer may be something else now. */
  onChanged(): void
}

/** The accounts with AI providers, and the one that agents use unless they have their own. */
export function AiAccounts({ orgSlug, wsSlug, onChanged }: Props) {
  const t = useText()
  const queries = useQueryClient()
  // Without this permission the rows of own accounts get no handlers and the button to add one
  // gives way to a note. Choosing an account and editing the server's models don't depend on it
  // here.
  const mayManage = usePermissions().can('ai.manage_providers')
  const at = [orgSlug, wsSlug]
  const server = useQuery({
    queryKey: ['ai-server-profile', ...at],
    queryFn: () => getAiServerProfile(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })
  const profiles = useQuery({
    queryKey: ['ai-profiles', ...at],
    queryFn: () => listAiProfiles(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })
  // The query and the cache write after a successful choice must use the same key, so it is kept
  // in one place.
  const standardKey = ['ai-default', ...at]
  const standard = useQuery({
    queryKey: standardKey,
    queryFn: () => getAiDefault(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })
  const { message: error, show: setError } = useErrorLine(t('aiConfig.title'))
  // Null means that no editor is open. The button for adding does nothing while there is a target,
  // so it can't replace an editor that somebody is typing in.
  const [target, setTarget] = useState<ProfileTarget | null>(null)
  // The account that the dialog asks about; nothing is deleted until it is confirmed.
  const [removed, setRemoved] = useState<AiProviderProfile | null>(null)

  const reload = () => Promise.all([server.refetch(), profiles.refetch(), standard.refetch()])
  /** What the cloud has by now, on the screen too. */
  const read = async () => {
    // The results are taken by position, so this must match the order in reload: server first,
    // which isn't needed here, then accounts, then the standard.
    const [, accounts, chosenNow] = await reload()
    return { accounts: accounts.data ?? [], standard: chosenNow.data }
  }
  // The second argument reports whether the choice was stored: true after success, false after a
  // failure, whose text then stands in the error line.
  const [chosen, choose] = useSerializedOptimisticValue<AiDefaultSetting | undefined>(standard.data, async (next) => {
    // The type allows undefined because the query has no data at first; there is nothing to send
    // then.
    if (!next) return false
    setError(null)
    try {
      await changeOnce(() => setAiDefault(orgSlug, wsSlug, next.mode, next.profileId), {
        read,
        // Both parts must agree. If account A was chosen and the cloud still names B, the mode
        // matches but the choice isn't done.
        isDone: ({ standard: now }) => now?.mode === next.mode && now.profileId === next.profileId,
        // The server's account isn't in this list, so only a chosen profile can turn out to be
        // gone. Its absence gives a text that says so.
        overtakenBy: ({ accounts }) =>
          next.mode === 'server' || accounts.some(({ id }) => id === next.profileId)
            ? undefined
            : t('aiConfig.goneMeanwhile'),
      })
      // Puts the confirmed choice into the cache, so that standard.data agrees with the screen
      // without another fetch.
      queries.setQueryData(standardKey, next)
      return true
    } catch (failure) {
      setError(safeErrorMessage(failure, t('common.error')))
      return false
    }
  })
  const remove = async (profile: AiProviderProfile) => {
    const { id } = profile
    setError(null)
    try {
      await changeOnce(() => deleteAiProfile(orgSlug, wsSlug, id), {
        read,
        // Absence is the goal, so an account that somebody else has already deleted counts as
        // removed too.
        isDone: ({ accounts }) => !accounts.some((one) => one.id === id),
      })
      // An editor for the removed account would have nothing left to save to. One for another
      // account, the server or a new account stays open.
      if (target?.kind === 'profile' && target.profile.id === id) setTarget(null)
      onChanged()
      await reload()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('common.error')))
    }
    // This runs after a failure as well, so the dialog closes and the error shows above the list.
    // The comparison keeps a question about another account, asked in the meantime, from being
    // closed.
    setRemoved((now) => (now === profile ? null : now))
  }

  // Only the accounts and the standard are needed to draw the list. If just the server's account
  // fails to load, the list still appears, with the error above it and without that row. Likewise
  // a failed refetch leaves the earlier data in place.
  const failure = server.error ?? profiles.error ?? standard.error
  if (!profiles.data || !standard.data)
    return failure ? (
      <PaneFailed description={safeErrorMessage(failure, t('common.loadingError'))} onRetry={reload} />
    ) : (
      <PaneLoading />
    )
  const message = error || (failure ? safeErrorMessage(failure, t('common.loadingError')) : '')
  // An empty object also means that there is no server account: `{}` has 0 keys, so the row is
  // left out.
  const hasServer = server.data && Object.keys(server.data).length > 0
  return (
    <section className="grid gap-3">
      <div>
        <SectionHeading title={t('aiConfig.title')} level={3} />
        <p className="text-xs leading-4.5 text-muted">{t('aiConfig.description')}</p>
      </div>
      {message && (
        <Callout tone="error" role="alert">
          {message}
        </Callout>
      )}
      <ul aria-label={t('aiConfig.title')} className="divide-y divide-line rounded-lg border border-line">
        {hasServer && (
          <AccountRow
            name={t('aiConfig.serverBuiltIn')}
            detail={`OpenAI · ${
              server.data.apiKeyHint
                ? t('aiConfig.serverKeySummary', { key: server.data.apiKeyHint })
                : t('aiConfig.serverKeyMissing')
            }`}
            state="builtIn"
            models={server.data}
            isChosen={chosen?.mode === 'server'}
            canChoose
            onChoose={() => choose(() => ({ mode: 'server' }))}
            editLabel={t('aiConfig.editServerProfile')}
            onEdit={() => setTarget({ kind: 'server', profile: server.data })}
          />
        )}
        {profiles.data.map((profile) => (
          <AccountRow
            key={profile.id}
            name={profile.name}
            detail={textFor(`aiConfig.provider.${profile.provider}`, profile.provider)}
            state={profile.isActive ? 'active' : 'inactive'}
            models={profile}
            isChosen={chosen?.mode === 'profile' && chosen.profileId === profile.id}
            canChoose={profile.isActive && Boolean(profile.apiKeyHint)}
            problem={profile.isActive && !profile.apiKeyHint ? t('aiConfig.keyMissing') : undefined}
            onChoose={() => choose(() => ({ mode: 'profile', profileId: profile.id }))}
            editLabel={t('aiConfig.editProfile', { name: profile.name })}
            {...(mayManage && {
              onEdit: () => setTarget({ kind: 'profile', profile }),
              onRemove: () => setRemoved(profile),
            })}
          />
        ))}
      </ul>
      {mayManage ? (
        <div>
          <Button variant="ghost" size="sm" onClick={() => target ?? setTarget({ kind: 'new' })}>
            <Plus size={14} aria-hidden />
            {t('aiConfig.addProfile')}
          </Button>
        </div>
      ) : (
        <p className="text-xs leading-4.5 text-muted">{t('aiConfig.ownersOnly')}</p>
      )}
      {target && (
        <AiProfileEditor
          key={nameOfTarget(target)}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          target={target}
          onClose={() => setTarget(null)}
          onSaved={() => {
            // The routes are read again as well as the list, since they show what accounts offer.
            // Nobody waits for the reload here.
            onChanged()
            void reload()
          }}
        />
      )}
      <ConfirmDialog
        isOpen={removed !== null}
        danger
        title={t('common.deleteConfirm')}
        message={t('aiConfig.deleteConfirm', { name: removed?.name ?? '' })}
        confirmLabel={t('common.delete')}
        onConfirm={() => removed && remove(removed)}
        onCancel={() => setRemoved(null)}
      />
    </section>
  )
}
