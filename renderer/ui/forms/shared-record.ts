import { OvertakenError } from './overtaken.ts'

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * A form over a record that other people may change too. It knows what the record was when this person began, and so what
 * they have changed.
 */
export function createSharedRecord<Form extends object>(shown: Form) {
  let base = shown
  return {
    /** The form shows what the cloud has. */
    begin(stored: Form) {
      base = stored
    },
    /** Stores what was changed here over the newest record. Throws once where others have changed the same field. */
    async save<Saved>(form: Form, newest: Form, write: (merged: Form) => Promise<Saved>) {
      const names = Object.keys(form) as (keyof Form)[]
      const changed = names.filter((name) => !isSame(form[name], base[name]))
      const taken = (fields: readonly (keyof Form)[], from: Form) =>
        Object.fromEntries(fields.map((name) => [name, from[name]])) as Partial<Form>
      const overtaken = changed.filter((name) => !isSame(newest[name], base[name]) && !isSame(newest[name], form[name]))
      if (overtaken.length) {
        base = { ...base, ...taken(overtaken, newest) }
        throw new OvertakenError()
      }
      const saved = await write({ ...newest, ...taken(changed, form) })
      base = form
      return saved
    },
  }
}
