import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { isAddress } from '../../../ui/format/display-email.ts'
import { normalizeRecipientList, parseRecipientText, type RecipientName } from '../drafts/recipients.ts'
import type { DraftSession, DraftState } from '../drafts/session.ts'

/** The people of a draft, and what is typed on the way to them. */
export function useRecipients(session: DraftSession, { fields, typed }: DraftState) {
  const t = useText()
  const [errors, setErrors] = useState<Partial<Record<RecipientName, string | undefined>>>({})
  const refuse = (name: RecipientName, why: string | undefined) => setErrors((last) => ({ ...last, [name]: why }))
  const add = (name: RecipientName, addresses: readonly string[]) => {
    session.setFields({ [name]: normalizeRecipientList([...session.state.get().fields[name], ...addresses]) })
    session.setTyped(name, '')
  }
  /** Takes what is typed for addresses; false when it is none. */
  const commit = (name: RecipientName) => {
    const added = parseRecipientText(session.state.get().typed[name])
    if (!added.length) return true
    const wrong = added.find((address) => !isAddress(address))
    refuse(name, wrong && t('mail.invalidRecipient', { email: wrong }))
    if (!wrong) add(name, added)
    return !wrong
  }
  return {
    add,
    commit,
    refuse,
    /** What a field of people shows and does. */
    fieldOf: (name: RecipientName) => ({
      label: t(`mail.${name}`),
      values: fields[name],
      pending: typed[name],
      error: errors[name],
      onPendingChange: (text: string) => session.setTyped(name, text),
      onCommit: () => void commit(name),
      onRemove: (address: string) => session.setFields({ [name]: fields[name].filter((other) => other !== address) }),
    }),
  }
}
