/*
 * Lists the senders whose mail is linked to a project and lets people with the right to edit add,
 * switch and delete those rules. Rules, accounts, errors and actions come from one desk, which the
 * section also hands to its rows, so a row holds no state of its own. The section itself remembers
 * whether the form is open, which rule is being asked about and which address was created last. A
 * new address travels from the form through onCreated into the success note, and the two kinds of
 * load error have separate retry lines.
 */
import { Mail, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { MailAutoLinkRule } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useProjectData } from '../../projects/public.ts'
import { isImporting, useMailRules, type MailRulesDesk } from './mail-rules.ts'
import { NewMailRule } from './NewMailRule.tsx'

interface RowProps {
  rule: MailAutoLinkRule
  desk: MailRulesDesk
  /**
   * While true, Cancel and Delete stand in place of the bin, so a deletion takes two clicks.
   */
  isLeaving: boolean
  /**
   * True opens the question for this rule; false clears the section's stored id.
   */
  onAsk(isAsked: boolean): void
}

/**
 * Without mayEdit the delete controls are left out, but the toggle stays in view, disabled, so a
 * reader still sees whether the rule is on.
 */
function MailRuleRow({ rule, desk, isLeaving, onAsk }: RowProps) {
  const t = useText()
  const { senderEmail, enabled, account, backfills } = rule
  // Only the first backfill is looked at; an empty list leaves latest undefined and the row says
  // nothing about history.
  const [latest] = backfills
  // Asked by rule id, so work on one rule does not lock the controls of another.
  const isBusy = desk.isBusy(rule.id)
  // Serves as the guard of both history phrases and as their count. A linkedCount of 0 still makes
  // an object, so a finished import that linked nothing is reported with 0 instead of being
  // hidden.
  const history = latest && { count: latest.linkedCount }
  return (
    <li className="group flex min-h-13 items-center gap-3 px-3 py-2">
      <i aria-hidden className={`size-2 shrink-0 rounded-full ${enabled ? 'bg-blue' : 'bg-slate/50'}`} />
      <div className={`min-w-0 flex-1 ${enabled ? '' : 'text-muted'}`}>
        <p className="truncate font-medium select-text">{senderEmail}</p>
        <p className="truncate text-xs leading-4 text-muted">
          {account.displayName || account.email || t('automation.mail.mailbox')}
          {history && isImporting(rule) && ` · ${t('automation.mail.historyRunning', history)}`}
          {history && latest.status === 'completed' && ` · ${t('automation.mail.historyDone', history)}`}
        </p>
      </div>
      {desk.mayEdit &&
        (isLeaving ? (
          <span role="group" aria-label={t('automation.mail.deleteTitle')} className="flex gap-1">
            <Button variant="ghost" size="sm" onClick={() => onAsk(false)}>
              {t('common.cancel')}
            </Button>
            <Button
              autoFocus
              variant="danger"
              size="sm"
              onClick={() => {
                // The question closes first because nothing here waits for the removal; the row
                // shows its bin again while the desk works.
                onAsk(false)
                void desk.remove(rule)
              }}
            >
              {t('common.delete')}
            </Button>
          </span>
        ) : (
          <IconButton
            size="sm"
            icon={<Trash2 />}
            label={t('common.delete')}
            about={rule.senderEmail}
            disabled={isBusy}
            className="group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
            onClick={() => onAsk(true)}
          />
        ))}
      <Toggle
        checked={enabled}
        disabled={!desk.mayEdit || isBusy}
        ariaLabel={phrase(t(enabled ? 'automation.disable' : 'automation.enable'), ': ', senderEmail)}
        onChange={() => void desk.toggle(rule)}
      />
    </li>
  )
}

/** The senders whose mail is linked to the project by itself. */
export function MailSenderAutoLinkRulesSection() {
  const t = useText()
  const { projectId } = useProjectData()
  const desk = useMailRules()
  const { rules, accounts, rulesError, accountsError } = desk
  const [isAdding, setAdding] = useState(false)
  // Id of the rule whose deletion is being asked about, or null. One value for the whole list
  // means that asking on a second row closes the question on the first.
  const [leaving, setLeaving] = useState<string | null>(null)
  // The empty string means no note. Opening the form or closing the note brings it back to that.
  const [created, setCreated] = useState('')
  // Stands below the hooks because React needs the same hooks in the same order on each render,
  // and mayRead may change in between.
  if (!desk.mayRead) return null
  // False while accounts are still undefined as well as when there are none. The empty text
  // therefore also asks for accounts, so that a missing mailbox is not claimed before the list is
  // there.
  const hasMailbox = Boolean(accounts?.length)
  return (
    <section className="grid gap-3">
      <SectionHeading level={3} icon={<Mail aria-hidden />} title={t('automation.mail.title')}>
        {desk.mayEdit && hasMailbox && !isAdding && (
          <Button
            variant="secondary"
            size="sm"
            onClick={() => {
              // Removes the note about the previous rule before the form for the next one appears.
              setCreated('')
              setAdding(true)
            }}
          >
            <Plus size={14} aria-hidden />
            {t('automation.mail.addRule')}
          </Button>
        )}
      </SectionHeading>
      <p className="-mt-2 text-muted">{t('automation.mail.hint')}</p>
      {isAdding && accounts && (
        <NewMailRule
          projectId={projectId}
          accounts={accounts}
          create={desk.create}
          onCreated={setCreated}
          onClose={() => setAdding(false)}
        />
      )}
      {desk.isLoading && <PaneLoading rows={1} />}
      {rules?.length === 0 && accounts && !isAdding && (
        <p className="rounded-lg border border-dashed border-line px-4 py-3 text-center text-muted">
          {t(hasMailbox ? 'automation.mail.empty' : 'automation.mail.noMailbox')}
        </p>
      )}
      {rules && rules.length > 0 && (
        <ul className="divide-y divide-line rounded-lg border border-line bg-floor">
          {rules.map((rule) => (
            <MailRuleRow
              key={rule.id}
              rule={rule}
              desk={desk}
              isLeaving={leaving === rule.id}
              onAsk={(isAsked) => setLeaving(isAsked ? rule.id : null)}
            />
          ))}
        </ul>
      )}
      {created && (
        <Callout tone="success" role="status" onClose={() => setCreated('')}>
          {t('automation.mail.createSuccess', { email: created })}
        </Callout>
      )}
      {accountsError && <RetryCallout onRetry={desk.reload}>{accountsError}</RetryCallout>}
      {rulesError && <RetryCallout onRetry={desk.reload}>{rulesError}</RetryCallout>}
    </section>
  )
}
