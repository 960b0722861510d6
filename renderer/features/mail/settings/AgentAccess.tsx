/*
 * Lists the agents of one mailbox with the access level each has, and saves a new level as soon as
 * it is picked. The cached query is the one list that the rows show: `save` writes the choice into
 * it first, then the cloud's answer, or the old grant after a failure. A row holds no state and
 * only reports what was chosen. One save runs at a time for the whole list, whichever mailbox is
 * on the screen.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Bot, Sparkles } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { MailAgentGrant } from '../../../api/mail-records.ts'
import { listMailAgentGrants, saveMailAgentGrant } from '../../../api/mail.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { mailProviderLabelKey, nameOfAccount } from '../logic/threads.ts'
import { scrollToTop } from '../view/scroll.ts'
import { useMailPlace } from '../place.ts'
import { useMailbox } from '../view/mailbox.tsx'
import { LEVELS, MAIL_AGENT_ACCESS_LEVELS, mailAgentAccessLevel, type MailAgentAccessLevel } from './health.ts'
import { MailSettingsSection } from './MailSettingsSection.tsx'

interface RowProps {
  grant: MailAgentGrant
  isSaving: boolean
  /**
   * True while a save runs anywhere in the list, this row's own included.
   */
  isDisabled: boolean
  /** Without permissions it keeps those that it has by now. */
  onSave(permissions?: MailAgentGrant['permissions']): void
}

function AgentRow({ grant, isSaving, isDisabled, onSave }: RowProps) {
  const t = useText()
  const { name, email, systemKey, permissions, profileCurrent } = grant
  const level = mailAgentAccessLevel(permissions)
  // An agent without access has nothing to apply again. A running save sets `profileCurrent` to
  // false for its duration, so without the last condition each save would flash the warning.
  const isStale = level !== 'none' && !profileCurrent && !isSaving
  const Icon = systemKey === 'pell' ? Sparkles : Bot
  // `custom` is listed only while it is the current level, so that the field has an option to show
  // for it. It cannot be picked as a new level: `onChange` ignores it.
  const options = [...LEVELS, ...(level === 'custom' ? (['custom'] as const) : [])]
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b border-line py-2.5 last:border-0">
      <span className="grid size-8 shrink-0 place-items-center rounded-md bg-ai/12 text-ai">
        <Icon size={16} aria-hidden />
      </span>
      <div className="min-w-0 flex-1 basis-48">
        <p className="truncate font-medium">{name || email}</p>
        <p className={`text-xs ${isStale ? 'text-warning' : 'text-muted'}`}>
          {t(isStale ? 'mail.agentLevelHint.stale' : `mail.agentLevelHint.${level}`)}
        </p>
      </div>
      {isSaving && <Spinner />}
      {isStale && (
        <Button size="sm" variant="ghost" disabled={isDisabled} onClick={() => onSave()}>
          {t('mail.agentLevelReapply')}
        </Button>
      )}
      <SelectField
        ariaLabel={t('mail.settings.agentLevelLabel', { name: name || email })}
        value={level}
        options={options.map((value) => ({ value, label: t(`mail.agentLevel.${value}`) }))}
        // Not the one that is saved: the keyboard would lose its place.
        disabled={isDisabled && !isSaving}
        className="w-44"
        triggerClassName="quillon-input quillon-input-compact"
        onChange={(next) => {
          // Picking the current level saves nothing; a stale one is applied again with the button.
          // The spread makes a new array, so the cache never holds the shared table's own.
          if (next !== 'custom' && next !== level) onSave([...MAIL_AGENT_ACCESS_LEVELS[next as MailAgentAccessLevel]])
        }}
      />
    </div>
  )
}

/** Which agents may use a mailbox, and how far. Each mailbox has a list of its own. */
export function AgentAccess({ accountId, takesFocus }: { accountId: string; takesFocus: boolean }) {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug } = useMailPlace()
  const { accounts } = useMailbox()
  // The prop sets only the first choice. Later changes to it do not move the selection.
  const [chosenId, setChosenId] = useState(accountId)
  // A chosen mailbox that is not in the list gives way to the first one. With no mailboxes at all
  // this is undefined, and the query stays off.
  const account = accounts.find(({ id }) => id === chosenId) ?? accounts[0]
  // The account id is part of the key, so each mailbox keeps its own cached list and a switch
  // never shows the agents of another.
  const queryKey = ['mail', orgSlug, wsSlug, 'agent-grants', account?.id]
  const { data, error, isPending, refetch } = useQuery({
    queryKey,
    queryFn: () => listMailAgentGrants(orgSlug, wsSlug, account!.id),
    enabled: account !== undefined,
  })
  // The id of the agent being saved, empty when no save runs. It both locks the list and tells
  // which row shows the spinner.
  const [savingId, setSavingId] = useState('')
  const [notice, setNotice] = useState('')
  const problem = useErrorLine(t('mail.agentAccessTitle'))

  const section = useRef<HTMLElement>(null)
  // An effect event reads the latest `takesFocus` without making it a reason to run again.
  const arrive = useEffectEvent(() => {
    if (!takesFocus) return
    requestAnimationFrame(() => {
      scrollToTop(section.current)
      // Focus would otherwise scroll by itself and undo the position just set.
      section.current?.focus({ preventScroll: true })
    })
  })
  useEffect(() => {
    // Waits until loading has ended, because the rows that arrive change the height of the
    // section.
    if (!isPending) arrive()
  }, [isPending])

  // Changes one grant in the cached list and leaves the others as they are; with no list cached it
  // does nothing. A running save keeps the `queryKey` it began with, so its answer lands in the
  // right list even after a switch of mailbox.
  const put = (agentId: string, changes: Partial<MailAgentGrant>) =>
    queries.setQueryData<MailAgentGrant[]>(queryKey, (all) =>
      all?.map((grant) => (grant.agentId === agentId ? { ...grant, ...changes } : grant)),
    )
  const save = async (grant: MailAgentGrant, chosen?: MailAgentGrant['permissions']) => {
    if (!account || savingId) return
    const { agentId, name, email } = grant
    setSavingId(agentId)
    setNotice('')
    problem.show(null)
    // The chosen level shows before the cloud has answered. `grant` itself stays unchanged, so it
    // can be put back after a failure.
    put(agentId, { ...(chosen && { permissions: chosen }), profileCurrent: false })
    try {
      // Applying again must not overwrite what was changed elsewhere since this list was loaded,
      // so the permissions are read afresh. An agent missing from the fresh list is saved with
      // none.
      const newest = chosen ? [] : await listMailAgentGrants(orgSlug, wsSlug, account.id)
      const permissions = chosen ?? newest.find((one) => one.agentId === agentId)?.permissions ?? []
      // The answer replaces the guess, `profileCurrent` included.
      put(agentId, await saveMailAgentGrant(orgSlug, wsSlug, account.id, agentId, permissions, true))
      setNotice(t(permissions.length ? 'mail.agentAccessUpdated' : 'mail.agentAccessRevoked', { name: name || email }))
    } catch (failure) {
      put(agentId, grant)
      problem.show(safeErrorMessage(failure, t('mail.agentAccessSaveError')))
      // The cloud may have it all the same.
      void queries.invalidateQueries({ queryKey })
    }
    // Reached after a failure too, since the catch does not throw again; otherwise the list would
    // stay locked.
    setSavingId('')
  }
  return (
    <MailSettingsSection
      ref={section}
      title={t('mail.agentAccessTitle')}
      hint={t('mail.agentAccessHint')}
      end={
        <span role="status" className="text-xs text-success">
          {notice}
        </span>
      }
    >
      {accounts.length > 1 && (
        <SelectField
          className="mb-2 max-w-80"
          label={t('mail.settings.agentMailbox')}
          value={account?.id}
          options={accounts.map((one) => ({
            value: one.id,
            label: nameOfAccount(one),
            description: phrase(t(mailProviderLabelKey(one.provider)), ' · ', one.email),
          }))}
          onChange={(id) => {
            setChosenId(id)
            // The notice names an agent of the mailbox that was just left.
            setNotice('')
          }}
        />
      )}
      {problem.message && (
        <Callout tone="error" role="alert" className="mb-2">
          {problem.message}
        </Callout>
      )}
      {error ? (
        <RetryCallout onRetry={refetch}>{safeErrorMessage(error, t('mail.agentAccessLoadError'))}</RetryCallout>
      ) : isPending ? (
        <PaneLoading rows={3} />
      ) : data.length ? (
        data.map((grant) => (
          <AgentRow
            key={grant.agentId}
            grant={grant}
            isSaving={savingId === grant.agentId}
            isDisabled={Boolean(savingId)}
            onSave={(permissions) => void save(grant, permissions)}
          />
        ))
      ) : (
        <p className="text-xs text-muted">{t('mail.agentAccessEmpty')}</p>
      )}
    </MailSettingsSection>
  )
}
