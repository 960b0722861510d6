/*
 * Keeps each change of the mailbox form under one name, together with the key of the values it was
 * begun from. On opening, the kept form is taken up only if the connection still gives that key;
 * otherwise the connection's own values show.
 */
import { useState } from 'react'
import type { CommsConnection } from '../../../../api/admin-communications.ts'
import { forgetForm, keepForm, readKeptForm } from '../../../../ui/forms/kept-form.ts'
import { COMMS_EMAIL_CONNECTION_DEFAULTS, mailAccountForm, type MailAccountForm } from '../logic/mail-account.ts'

const NAME = 'communications-mailbox'
const keyOf = (form: MailAccountForm) => JSON.stringify(form)

/** What was typed about the mailbox outlives the panel, but for the password. */
export function useMailAccountForm(connection: CommsConnection | undefined) {
  // Fixed at the first render: a connection that arrives later changes neither the form nor its
  // key.
  const [stored] = useState(() => mailAccountForm(connection))
  const serverKey = keyOf(stored)
  const [form, setForm] = useState(() => {
    const kept = readKeptForm(NAME, COMMS_EMAIL_CONNECTION_DEFAULTS)
    return kept?.serverKey === serverKey ? kept.draft : stored
  })
  return {
    form,
    /** What the form began as. */
    begun: stored,
    change(next: MailAccountForm) {
      setForm(next)
      keepForm(NAME, { draft: next, draftKey: keyOf(next), serverKey })
    },
    forget: () => forgetForm(NAME, keyOf(form)),
  }
}
