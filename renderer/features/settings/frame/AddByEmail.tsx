/*
 * Shows a form that adds a person by email address, with a role where there is more than one to
 * choose from. The address lives in a session draft under `draftName`, while the role belongs to
 * the parent. `submit` awaits `add`, then clears the form or shows the failure. If the error is a
 * `MemberNeedsInvitationError`, the refused address is kept and `whenRefused` supplies the way on
 * beside the message.
 */
import { useRef, useState, type ReactNode } from 'react'
import { MemberNeedsInvitationError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Button } from '../../../ui/Button.tsx'
import { EMAIL_FIELD } from '../../../ui/fields/email-field.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { SelectOption } from '../../../ui/select/options.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  /** Names the place to which people are added. */
  draftName: string
  placeholder: string
  options: SelectOption[]
  role: string
  /**
   * Called with null after somebody was added, to give up the chosen role.
   */
  onRoleChange(role: string | null): void
  add(email: string): Promise<unknown>
  /** What is done here, for whoever has left by the time it fails. */
  title: string
  addedText: string
  errorFallback: string
  /** The way for an address without a usable account; `forget` once it was taken. */
  whenRefused(email: string, forget: () => void): ReactNode
  /** Why that is the way. */
  refusedHint?: string
}

/** Adds somebody who has an account, with a role. */
export function AddByEmail({ draftName, options, role, onRoleChange, add, whenRefused, ...words }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [email, setEmail] = useSessionDraft(`new-member.${draftName}`)
  // Whether the field was edited after the last submit. A ref, because a running `submit` would
  // see only the state of the render it began in.
  const typedSince = useRef(false)
  const [isAdding, setAdding] = useState(false)
  const failure = useErrorLine(words.title)
  /** The address that was refused, where an invitation helps. */
  const [uninvited, setUninvited] = useState<string | null>(null)
  const submit = async () => {
    const address = email.trim()
    // The button stays enabled while adding, so a second click or Enter is stopped here.
    if (!address || isAdding) return
    failure.show(null)
    setAdding(true)
    // Has to be reset before the wait, so that only typing during the request sets it again.
    typedSince.current = false
    try {
      await add(address)
      // Somebody else may stand there by now.
      if (!typedSince.current) {
        // Only an untouched field is cleared; an address typed during the request stays, and so
        // does the role.
        setEmail('')
        onRoleChange(null)
      }
      addNotification({ type: 'success', message: words.addedText })
    } catch (error) {
      // Any other error sets null, so that no invitation is offered for an earlier address.
      setUninvited(error instanceof MemberNeedsInvitationError ? address : null)
      failure.show(safeErrorMessage(error, words.errorFallback))
    }
    setAdding(false)
  }
  // Handed to `whenRefused`: hides the message and empties the field once the other way was taken.
  const forget = () => {
    failure.show(null)
    setEmail('')
  }
  return (
    <form
      className="grid gap-2.5"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        void submit()
      }}
    >
      <div className="flex flex-wrap items-start gap-2">
        <div className="min-w-[min(100%,13rem)] flex-1">
          <Input
            {...EMAIL_FIELD}
            aria-label={t('common.email')}
            placeholder={words.placeholder}
            value={email}
            onChange={(event) => {
              // Marks the edit for a request that may be running, so its success doesn't wipe this
              // text.
              typedSince.current = true
              setEmail(event.target.value)
            }}
          />
        </div>
        {options.length > 1 && (
          <SelectField
            ariaLabel={t('common.role')}
            className="w-44"
            value={role}
            options={options}
            onChange={onRoleChange}
          />
        )}
        <Button type="submit" className="h-9" disabled={!email.trim()} aria-busy={isAdding}>
          {isAdding && <Spinner />}
          {t(isAdding ? 'common.adding' : 'common.add')}
        </Button>
      </div>
      {failure.message && (
        <Callout tone="error" role="alert" action={uninvited && whenRefused(uninvited, forget)}>
          {failure.message}
          {uninvited && words.refusedHint && <p className="text-muted">{words.refusedHint}</p>}
        </Callout>
      )}
    </form>
  )
}
