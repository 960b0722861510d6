/*
 * Shows the form for a new sender rule and checks the address before anything is sent. The typed
 * text is trimmed and lower-cased on each render, and that result goes to the preview, the address
 * test, create and onCreated alike. Leaving the field or choosing history asks for the preview,
 * which can bring a thread count and a conflict; a conflict holds the rule back. Once create has
 * resolved, the kept text is given up, the parent learns the address and the form closes.
 */
import { useRef, useState } from 'react'
import type { MailAccount } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { isAddress } from '../../../ui/format/display-email.ts'
import { FormFoot } from '../../../ui/forms/FormFoot.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { MailRulesDesk } from './mail-rules.ts'
import { useRulePreview } from './preview.ts'

/**
 * These names are keys of NOTHING and also the ends of text keys, so a new follow-up needs an
 * entry in both places and a text.
 */
const FOLLOW_UPS = ['autoImportAttachments', 'suggestTask', 'suggestDeadline'] as const
/**
 * History and follow-ups start switched off, so a rule does no more than link unless somebody asks
 * for it.
 */
const NOTHING = { includeHistory: false, autoImportAttachments: false, suggestTask: false, suggestDeadline: false }

interface Props {
  projectId: string
  accounts: readonly MailAccount[]
  create: MailRulesDesk['create']
  onCreated(senderEmail: string): void
  onClose(): void
}

export function NewMailRule({ projectId, accounts, create, onCreated, onClose }: Props) {
  const t = useText()
  const field = useRef<HTMLInputElement>(null)
  // The key holds the project id, so text begun in one project does not turn up in the form of
  // another. Mailbox and options are plain state and start afresh when the form is mounted again.
  const [typed, setTyped, typedTaken] = useSessionDraft(`new-mail-rule.${projectId}`)
  const [chosen, setChosen] = useState('')
  const [options, setOptions] = useState(NOTHING)
  const [isWrong, setWrong] = useState(false)
  const { isBusy, submit, ...sending } = useSubmission(true, 'mail.autoLink.createError', t('automation.mail.newRule'))
  // Falls back to the first account while nothing is chosen or the chosen one has gone. With
  // accounts a and b, '' gives a and 'b' gives b; if b disappears, a is used again. Without
  // accounts it is the empty string.
  const accountId = (accounts.find(({ id }) => id === chosen) ?? accounts[0])?.id ?? ''
  // The field keeps showing what was typed; only this derived value loses its outer blanks and
  // capitals.
  const senderEmail = typed.trim().toLowerCase()
  const { preview, conflict, ...asked } = useRulePreview(accountId, senderEmail)
  // Serves the leave button in the foot. A successful send closes by onClose instead and gives up
  // its text through typedTaken.
  const leave = () => {
    // What is on its way may still fail.
    if (!isBusy) setTyped('')
    onClose()
  }
  const send = () => {
    // Set on each attempt, in both directions, so a corrected address also clears an older mark.
    // On a wrong one the next line moves the focus back to the field, where the correction has to
    // be made.
    setWrong(!isAddress(senderEmail))
    if (!isAddress(senderEmail)) return field.current?.focus()
    // It stands in the form already.
    if (conflict) return
    void submit(
      async () => {
        // The three pieces make up the whole rule: options carries includeHistory and the
        // follow-ups under the names that create expects.
        await create({ accountId, senderEmail, ...options })
        // Reached only when create has resolved; a rejection skips it and the text stays. It gets
        // the text as typed, not the normalised address, because that is what the draft holds.
        typedTaken(typed)
      },
      () => {
        // The parent keeps the address for its note, since the state of this form is lost when it
        // closes.
        onCreated(senderEmail)
        onClose()
      },
    )
  }
  // Builds one labelled check box from a single name: 'suggestTask' reads options.suggestTask and
  // the text automation.mail.suggestTask. Being limited to the keys of NOTHING, a misspelt name
  // does not compile.
  const box = (name: keyof typeof NOTHING, hint?: string) => (
    // oxlint-disable-next-line jsx-a11y/label-has-associated-control -- the check box is a button inside
    <label key={name} className="flex w-fit items-start gap-2">
      <Checkbox
        className="mt-px"
        checked={options[name]}
        ariaLabel={t(`automation.mail.${name}`)}
        onChange={(isOn) => {
          setOptions({ ...options, [name]: isOn })
          // The thread count is shown only with history chosen, so switching it on asks for the
          // preview and switching it off does not.
          if (name === 'includeHistory' && isOn) void asked.ask()
        }}
      />
      <span>
        {t(`automation.mail.${name}`)}
        {hint && <span className="block text-xs leading-4 text-muted">{hint}</span>}
      </span>
    </label>
  )
  // One reason is shown at a time: a malformed address first, then a failed submission, then a
  // failed preview.
  const problem = (isWrong && t('automation.mail.invalidEmail')) || sending.error || asked.error
  return (
    <form
      noValidate
      aria-label={t('automation.mail.newRule')}
      className="grid gap-3 rounded-lg border border-line bg-floor p-4"
      onSubmit={(event) => {
        // Otherwise the browser would submit the form by itself and load a page.
        event.preventDefault()
        send()
      }}
    >
      <div>
        <h4 className="font-semibold">{t('automation.mail.newRule')}</h4>
        <p className="text-xs text-muted">{t('automation.mail.createHint')}</p>
      </div>
      <SelectField
        label={t('automation.mail.mailbox')}
        value={accountId}
        options={accounts.map(({ id, displayName, email }) => ({
          value: id,
          label: displayName || email,
          ...(displayName && { description: email }),
        }))}
        onChange={setChosen}
      />
      <div className="grid gap-1">
        <Input
          ref={field}
          autoFocus
          type="email"
          autoComplete="off"
          spellCheck={false}
          label={t('automation.mail.sender')}
          placeholder={t('automation.mail.senderPlaceholder')}
          aria-invalid={isWrong}
          value={typed}
          onChange={({ target }) => {
            setTyped(target.value)
            // The mark goes with the first keystroke; the address is judged again on the next
            // attempt to send.
            setWrong(false)
          }}
          onBlur={() => void asked.ask()}
        />
        {/* The check begins when the field is left, often for the button below: it must not push that away. */}
        <p className="relative pr-5 text-xs text-muted">
          {t('automation.mail.senderHint')}
          {asked.isLoading && (
            <span role="status" className="absolute top-0.5 right-0">
              <Spinner size={12} />
              <span className="sr-only">{t('automation.mail.checking')}</span>
            </span>
          )}
        </p>
      </div>
      {box('includeHistory', t('automation.mail.includeHistoryHint'))}
      <fieldset className="grid gap-2">
        <legend className="mb-2 text-xs font-semibold text-muted">{t('automation.mail.followUpActions')}</legend>
        {FOLLOW_UPS.map((name) => box(name))}
        <p className="text-xs text-muted">{t('automation.mail.followUpActionsHint')}</p>
      </fieldset>
      {preview && options.includeHistory && (
        <p role="status" className="text-xs text-muted">
          {t('automation.mail.previewCount', { count: preview.indexedThreadCount })}
          {!preview.syncComplete && ` · ${t('mail.autoLink.previewIncomplete')}`}
        </p>
      )}
      {conflict && (
        <Callout tone="warning" role="alert">
          {t('mail.autoLink.conflict', { project: conflict })}
        </Callout>
      )}
      <FormFoot
        error={problem}
        isBusy={isBusy}
        canSubmit={conflict === null}
        submitLabel={t('automation.mail.createRule')}
        onLeave={leave}
      />
    </form>
  )
}
