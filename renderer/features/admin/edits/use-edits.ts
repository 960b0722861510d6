import { UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { isSame } from '../../../core/is-same.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { registerSignInReader, registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore } from '../../../core/store.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { afterSaving, changesOf, meetLatest, namesOf, withEdit, withoutEdits, type Edits } from './edits.ts'

type Kept = Readonly<Record<string, Edits<Record<string, unknown>>>>

const KEY = 'quillon.draft.admin'
const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null
const isKept = (value: unknown): value is Kept =>
  isObject(value) &&
  Object.values(value).every(
    (edits) =>
      isObject(edits) && Object.values(edits).every((edit) => isObject(edit) && 'value' in edit && 'base' in edit),
  )

/** The unsaved changes of each record, whoever shows it: a save that ends after its form has gone knows what it saved. */
const readKept = () => readLocalDraft('local', KEY, isKept) ?? {}
const records = createStore<Kept>(readKept())
records.subscribe(() => {
  const kept = records.get()
  writeLocalDraft('local', KEY, Object.keys(kept).length ? kept : null)
})
registerSignOutReset(() => records.set({}))
registerSignInReader(() => records.set(readKept()))

function change<Fields extends object>(name: string, next: (now: Edits<Fields>) => Edits<Fields>) {
  const { [name]: now = {}, ...others } = records.get()
  const edits = next(now as Edits<Fields>)
  records.set(namesOf(edits).length ? { ...others, [name]: edits as Kept[string] } : others)
}

/** Another version of the program may have kept fields that this one doesn't have. */
const editsOf = <Fields extends object>(kept: Kept, name: string, current: Fields) =>
  Object.fromEntries(
    Object.entries(kept[name] ?? {}).filter(([field]) => Object.hasOwn(current, field)),
  ) as Edits<Fields>

/** Which records have changes that wait to be saved. */
export function useUnsaved() {
  const kept = useStore(records)
  return (name: string) => Object.hasOwn(kept, name)
}
export const isUnsaved = (name: string) => Object.hasOwn(records.get(), name)
/** For a record that was deleted, whoever has it open. */
export const forgetEdits = (name: string) => change(name, () => ({}))

interface Ways<Fields> {
  /** The record as it is by now. */
  read(): Promise<Fields>
  /** Stores what was changed and nothing else. */
  write(changes: Partial<Fields>): Promise<Fields>
}

/** Answers with the record as it is then, also where only the answer got lost. */
export const storeChanges = <Fields extends object>({ read, write }: Ways<Fields>, changes: Partial<Fields>) =>
  changeOnce(() => write(changes), {
    read,
    isDone: (now) => (Object.keys(changes) as (keyof Fields)[]).every((name) => isSame(now[name], changes[name])),
  })

interface Cloud<Fields> extends Ways<Fields> {
  /** What people call a field. */
  labelOf(name: keyof Fields): string
}

/**
 * The fields of a record that several administrators may have open at once, with this one's changes over them. Changes
 * stay until they are saved or discarded, whatever is loaded, shown or closed meanwhile. `name` is the record's in the
 * whole console.
 */
export function useEdits<Fields extends object>(name: string, current: Fields) {
  const edits = editsOf(useStore(records), name, current)
  return {
    fields: { ...current, ...changesOf(edits) },
    changed: namesOf(edits),
    set<Field extends keyof Fields>(field: Field, value: Fields[Field]) {
      change<Fields>(name, (now) => withEdit(now, current, field, value))
    },
    /** All changes, unless some fields are named. */
    discard(fields?: readonly (keyof Fields)[]) {
      change<Fields>(name, (now) => withoutEdits(now, fields ?? namesOf(now)))
    },
    /** Fails, and saves nothing, where a colleague has changed the same field. */
    async save({ read, write, labelOf }: Cloud<Fields>) {
      const latest: Fields = await read()
      const met = meetLatest<Fields>(editsOf(records.get(), name, latest), latest)
      change<Fields>(name, () => met.edits)
      if (met.overtaken.length)
        throw new UserFacingError(text('admin.edits.overtaken', { fields: met.overtaken.map(labelOf).join(', ') }))
      const changes = changesOf(met.edits)
      if (!namesOf(met.edits).length) return
      const saved = await storeChanges({ read, write }, changes)
      change<Fields>(name, (now) => afterSaving(now, changes, saved))
    },
  }
}
