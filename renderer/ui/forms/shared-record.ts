import { isSame } from '../../core/is-same.ts'
import { OvertakenError } from './overtaken.ts'

/**
 * What was changed in a form since `base`, laid over the newest record. Where others have changed the same field it throws,
 * unless the person is sure.
 */
export function mergeRecord<Form extends object>(form: Form, base: Form, newest: Form, isSure = false): Form {
  const changed = (Object.keys(form) as (keyof Form)[]).filter((name) => !isSame(form[name], base[name]))
  const isOvertaken = (name: keyof Form) => !isSame(newest[name], base[name]) && !isSame(newest[name], form[name])
  if (!isSure && changed.some(isOvertaken)) throw new OvertakenError()
  const mine = Object.fromEntries(changed.map((name) => [name, form[name]])) as Partial<Form>
  return { ...newest, ...mine }
}

/**
 * A form over a record that other people may change too. It knows what the record was when this person began, and so what
 * they have changed.
 */
export function createSharedRecord<Form extends object>(shown: Form) {
  let base = shown
  return {
    base: () => base,
    /** From here on other changes count. */
    begin(stored: Form) {
      base = stored
    },
    /** Stores what was changed here over the newest record, or throws as `mergeRecord` does. */
    async save<Saved>(form: Form, newest: Form, write: (merged: Form) => Promise<Saved>, isSure = false) {
      const saved = await write(mergeRecord(form, base, newest, isSure))
      base = form
      return saved
    },
  }
}
