import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import {
  createProjectMailContact,
  deleteProjectMailContact,
  getMailRetentionPolicy,
  listProjectMailContacts,
  saveMailRetentionPolicy,
  updateProjectMailContact,
  type MailRetentionPolicy,
  type ProjectMailContact,
} from '../../../api/mail-cases.ts'
import {
  createMailReplyTemplate,
  deleteMailReplyTemplate,
  listMailReplyTemplates,
  updateMailReplyTemplate,
  type MailReplyTemplate,
} from '../../../api/mail-drafts.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { compareNames } from '../../../core/names.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { removeOnce } from '../../../ui/forms/change-once.ts'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { Input } from '../../../ui/Input.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useMailPlace } from '../place.ts'
import { saveOver } from '../data/save-over.ts'
import { MailLegalHoldExportPanel } from './LegalHold.tsx'
import { Records } from './Records.tsx'

interface ListProps<Record> {
  all: readonly Record[]
  /** Changes the list as it is by then. */
  change(next: (all: readonly Record[]) => readonly Record[]): void
}

const FEWEST_DAYS = 30
const MOST_DAYS = 36_500

const wordsOf = (template: Partial<MailReplyTemplate> = {}) => ({
  name: template.name ?? '',
  subject: template.subject ?? '',
  bodyText: template.bodyText ?? '',
})
type TemplateWords = ReturnType<typeof wordsOf>

function Templates({ all, change }: ListProps<MailReplyTemplate>) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const draftOf = (id: string | null) => wordsOf(all.find((template) => template.id === id))
  const store = async (id: string, draft: TemplateWords, begun: TemplateWords) => {
    const templates = await listMailReplyTemplates(orgSlug, wsSlug, projectId)
    const newest = templates.find((template) => template.id === id)
    // What others have written shows beside what this person writes.
    if (newest) change(() => templates)
    const theirs = newest ? wordsOf(newest) : draftOf(id)
    const merged = mergeRecord(draft, [begun], theirs)
    return updateMailReplyTemplate(orgSlug, wsSlug, id, {
      ...changedRecord(merged, theirs, newest ?? theirs),
      // The former formats would show in place of the new words.
      ...(merged.bodyText !== theirs.bodyText && { bodyJson: '' }),
    })
  }
  return (
    <Records
      title={t('mail.caseManagement.templates')}
      draftName={`mail-template.${orgSlug}/${wsSlug}/${projectId}`}
      hint={t('mail.caseManagement.templatesHint')}
      emptyText={t('mail.caseManagement.templatesEmpty')}
      records={all.map(({ id, name, subject, bodyText }) => ({ id, name, detail: subject || bodyText }))}
      draftOf={draftOf}
      isComplete={({ name, bodyText }) => Boolean(name.trim() && bodyText.trim())}
      save={async (id, draft, begun) => {
        const saved = id
          ? await store(id, draft, begun)
          : await makeOnce(
              ['mail template', orgSlug, wsSlug, projectId, draft],
              () =>
                createMailReplyTemplate(orgSlug, wsSlug, { ...draft, projectId, bodyJson: '', category: 'general' }),
              {
                list: () => listMailReplyTemplates(orgSlug, wsSlug, projectId),
                isIt: ({ name, bodyText }) => name === draft.name && bodyText === draft.bodyText,
              },
            )
        change((now) =>
          [...now.filter((template) => template.id !== saved.id), saved].toSorted((one, other) =>
            compareNames(one.name, other.name),
          ),
        )
      }}
      remove={async (id) => {
        await removeOnce(
          id,
          () => deleteMailReplyTemplate(orgSlug, wsSlug, id),
          () => listMailReplyTemplates(orgSlug, wsSlug, projectId),
        )
        change((now) => now.filter((template) => template.id !== id))
      }}
      savedText={t('mail.caseManagement.templateSaved')}
      removedText={t('mail.caseManagement.templateDeleted')}
      removeLabel={(name) => t('mail.caseManagement.deleteTemplate', { name })}
      question={{
        title: t('mail.caseManagement.deleteTemplateConfirmTitle'),
        message: (name) => t('mail.caseManagement.deleteTemplateConfirmMessage', { name }),
        confirm: t('common.delete'),
      }}
    >
      {(draft, edit) => (
        <>
          <Input
            required
            autoFocus
            label={t('mail.caseManagement.templateName')}
            value={draft.name}
            onChange={({ currentTarget }) => edit({ name: currentTarget.value })}
          />
          <Input
            label={t('mail.caseManagement.templateSubject')}
            value={draft.subject}
            onChange={({ currentTarget }) => edit({ subject: currentTarget.value })}
          />
          <Textarea
            id="mail-template-body"
            required
            label={t('mail.caseManagement.templateBody')}
            value={draft.bodyText}
            onChange={({ currentTarget }) => edit({ bodyText: currentTarget.value })}
          />
        </>
      )}
    </Records>
  )
}

const addressOf = ({ contact }: ProjectMailContact) => contact.emails?.[0]?.email ?? ''
const partyWords = (party: ProjectMailContact | undefined) => ({
  displayName: party?.contact.displayName ?? '',
  email: party ? addressOf(party) : '',
  role: party?.role ?? 'client',
})
type PartyWords = ReturnType<typeof partyWords>

function Parties({ all, change }: ListProps<ProjectMailContact>) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const draftOf = (id: string | null) => partyWords(all.find((party) => party.id === id))
  const store = async (id: string, draft: PartyWords, begun: PartyWords) => {
    const parties = await listProjectMailContacts(orgSlug, wsSlug, projectId)
    const newest = parties.find((party) => party.id === id)
    if (newest) change(() => parties)
    const theirs = newest ? partyWords(newest) : draftOf(id)
    const { displayName, role } = mergeRecord(draft, [begun], theirs)
    const stored = { ...newest?.contact, role: newest?.role }
    return updateProjectMailContact(
      orgSlug,
      wsSlug,
      projectId,
      id,
      changedRecord({ displayName, role }, { displayName: theirs.displayName, role: theirs.role }, stored),
    )
  }
  return (
    <Records
      title={t('mail.caseManagement.parties')}
      draftName={`mail-party.${orgSlug}/${wsSlug}/${projectId}`}
      hint={t('mail.caseManagement.partiesHint')}
      emptyText={t('mail.caseManagement.partiesEmpty')}
      records={all.map((party) => ({
        id: party.id,
        name: party.contact.displayName,
        detail: [party.role, addressOf(party)].filter(Boolean).join(' · '),
      }))}
      draftOf={draftOf}
      isComplete={({ displayName, email }) => Boolean(displayName.trim() && email.trim())}
      save={async (id, draft, begun) => {
        const { displayName, email, role } = draft
        const saved = id
          ? await store(id, draft, begun)
          : await makeOnce(
              ['mail contact', orgSlug, wsSlug, projectId, displayName, email, role],
              () => createProjectMailContact(orgSlug, wsSlug, projectId, { displayName, email, role }),
              {
                list: () => listProjectMailContacts(orgSlug, wsSlug, projectId),
                isIt: (party) => addressOf(party) === email.trim().toLowerCase(),
              },
            )
        change((now) =>
          id
            ? now.map((party) => (party.id === id ? saved : party))
            : [...now.filter((party) => party.id !== saved.id), saved],
        )
      }}
      remove={async (id) => {
        await removeOnce(
          id,
          () => deleteProjectMailContact(orgSlug, wsSlug, projectId, id),
          () => listProjectMailContacts(orgSlug, wsSlug, projectId),
        )
        change((now) => now.filter((party) => party.id !== id))
      }}
      savedText={t('mail.caseManagement.partySaved')}
      removedText={t('mail.caseManagement.partyUnlinked')}
      removeLabel={(name) => t('mail.caseManagement.unlinkParty', { name })}
      question={{
        title: t('mail.caseManagement.unlinkPartyConfirmTitle'),
        message: (name) => t('mail.caseManagement.unlinkPartyConfirmMessage', { name }),
        confirm: t('mail.caseManagement.unlinkPartyConfirm'),
      }}
    >
      {(draft, edit, isNew) => (
        <>
          <Input
            required
            autoFocus
            label={t('mail.caseManagement.partyName')}
            value={draft.displayName}
            onChange={({ currentTarget }) => edit({ displayName: currentTarget.value })}
          />
          <Input
            required
            type="email"
            readOnly={!isNew}
            data-voice-dictation-exclude="true"
            label={t('mail.caseManagement.partyEmail')}
            value={draft.email}
            onChange={({ currentTarget }) => edit({ email: currentTarget.value })}
          />
          <Input
            label={t('mail.caseManagement.partyRole')}
            value={draft.role}
            onChange={({ currentTarget }) => edit({ role: currentTarget.value })}
          />
        </>
      )}
    </Records>
  )
}

const termsOf = ({ enabled, retainDays, deleteAfterRetention }: MailRetentionPolicy) => ({
  enabled,
  retainDays,
  deleteAfterRetention,
})

/** How long mail is kept. It saves once the field is left: on its way from 3650 to 360 it would pass 36 days. */
function Retention({ policy, put }: { policy: MailRetentionPolicy; put(policy: MailRetentionPolicy): void }) {
  const t = useText()
  const { orgSlug, wsSlug } = useMailPlace()
  const mayChange = usePermissions().can('workspace.manage_settings')
  const [shown, setShown] = useState(() => termsOf(policy))
  const { state, error, retry } = useFormAutosave({
    draftKey: `${shown.enabled} ${shown.retainDays}`,
    serverKey: `${policy.enabled} ${policy.retainDays}`,
    canSave: mayChange,
    onServerChange: () => setShown(termsOf(policy)),
    save: (isSure, own) =>
      saveOver(shown, own, isSure, {
        read: () => getMailRetentionPolicy(orgSlug, wsSlug),
        formOf: termsOf,
        put,
        send: (changes) => saveMailRetentionPolicy(orgSlug, wsSlug, { ...changes, preserveAudit: true }),
      }),
    keep: { name: `mail-retention:${orgSlug}/${wsSlug}`, draft: shown, isMerged: true, restore: setShown },
  })
  return (
    <section aria-label={t('mail.caseManagement.retention')}>
      <SectionHeading level={4} title={t('mail.caseManagement.retention')}>
        <AutosaveStatus
          state={state}
          errorMessage={safeErrorMessage(error, t('mail.caseManagement.saveError'))}
          onRetry={retry}
        />
      </SectionHeading>
      <label className="flex min-h-9 items-center gap-2">
        <Checkbox
          checked={shown.enabled}
          ariaLabel={t('mail.caseManagement.retentionEnabled')}
          disabled={!mayChange}
          onChange={(enabled) => setShown({ ...shown, enabled })}
        />
        {t('mail.caseManagement.retentionEnabled')}
      </label>
      <div className="mt-1 max-w-56">
        <NumberField
          isWhole
          min={FEWEST_DAYS}
          max={MOST_DAYS}
          label={t('mail.caseManagement.retentionDays')}
          disabled={!mayChange}
          value={shown.retainDays}
          onChange={(retainDays) => setShown({ ...shown, retainDays })}
        />
      </div>
      {!mayChange && <p className="mt-2 text-xs text-muted">{t('mail.caseManagement.retentionAdminOnly')}</p>}
      <p className="mt-2 text-xs text-muted">{t('mail.caseManagement.retentionSafety')}</p>
    </section>
  )
}

/** What a project needs that is run as a case. */
export function MailCaseManagementPanel() {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const templatesKey = ['mail', orgSlug, wsSlug, 'templates', projectId]
  const partiesKey = ['mail', orgSlug, wsSlug, 'parties', projectId]
  const retentionKey = ['mail', orgSlug, wsSlug, 'retention']
  const templates = useQuery({
    queryKey: templatesKey,
    queryFn: () => listMailReplyTemplates(orgSlug, wsSlug, projectId),
  })
  const parties = useQuery({
    queryKey: partiesKey,
    queryFn: () => listProjectMailContacts(orgSlug, wsSlug, projectId),
  })
  const retention = useQuery({
    queryKey: retentionKey,
    queryFn: () => getMailRetentionPolicy(orgSlug, wsSlug),
  })
  const changer =
    <Record,>(queryKey: string[]) =>
    (next: (all: readonly Record[]) => readonly Record[]) =>
      queries.setQueryData<readonly Record[]>(queryKey, (now) => now && next(now))
  const loads = [templates, parties, retention]
  const error = loads.find((load) => load.error)?.error
  if (error)
    return (
      <RetryCallout
        onRetry={() => Promise.all(loads.map((load) => load.refetch()))}
        isRetrying={loads.some((load) => load.isFetching)}
      >
        {safeErrorMessage(error, t('mail.caseManagement.loadError'))}
      </RetryCallout>
    )
  if (!templates.data || !parties.data || !retention.data) return <PaneLoading />
  return (
    <div className="grid gap-6 py-2">
      <div>
        <h4 className="font-semibold">{t('mail.caseManagement.title')}</h4>
        <p className="text-xs text-muted">{t('mail.caseManagement.hint')}</p>
      </div>
      <Templates all={templates.data} change={changer(templatesKey)} />
      <Parties all={parties.data} change={changer(partiesKey)} />
      <Retention policy={retention.data} put={(policy) => queries.setQueryData(retentionKey, policy)} />
      <MailLegalHoldExportPanel />
    </div>
  )
}
