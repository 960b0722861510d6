import { UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore, type Store } from '../../../core/store.ts'
import { afterSaving, changesOf, meetLatest, namesOf, withEdit, withoutEdits, type Edits } from './edits.ts'

const stores = new Map<string, Store<Edits<never>>>()
registerSignOutReset(() => stores.clear())

const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null
const isEdits = (value: unknown): value is Record<string, { value: unknown; base: unknown }> =>
  isObject(value) && Object.values(value).every((edit) => isObject(edit) && 'value' in edit && 'base' in edit)

const keyOf = (name: string) => `quillon.draft.admin:${name}` as const

/** Whether something was typed for a record and not saved, when the console was last open. */
export const hasKeptEdits = (name: string) => readLocalDraft('local', keyOf(name), isEdits) !== null

/** One for each record, whoever shows it: a save that ends after its form has gone still knows what it has saved. */
function storeOf<Fields extends object>(name: string, current: Fields): Store<Edits<Fields>> {
  const known = stores.get(name) as Store<Edits<Fields>> | undefined
  if (known) return known
  const key = keyOf(name)
  const kept = Object.entries(readLocalDraft('local', key, isEdits) ?? {})
  // Another version of the program may have kept fields that this one doesn't have.
  const store = createStore(
    Object.fromEntries(kept.filter(([field]) => Object.hasOwn(current, field))) as Edits<Fields>,
  )
  stores.set(name, store as unknown as Store<Edits<never>>)
  store.subscribe(() => {
    // Nobody's words are kept after they have signed out.
    if ((stores.get(name) as unknown) !== store) return
    const edits = store.get()
    writeLocalDraft('local', key, namesOf(edits).length ? edits : null)
  })
  return store
}

interface Cloud<Fields> {
  /** The record as it is by now. */
  read(): Promise<Fields>
  /** Stores what was changed and nothing else. */
  write(changes: Partial<Fields>): Promise<Fields>
  /** What people call a field. */
  labelOf(name: keyof Fields): string
}

/**
 * The fields of a record that several administrators may have open at once, with this one's changes over them. Changes
 * stay until they are saved or discarded, whatever is loaded, shown or closed meanwhile. `name` is the record's in the
 * whole console.
 */
export function useEdits<Fields extends object>(name: string, current: Fields) {
  const store = storeOf(name, current)
  const edits = useStore(store)
  return {
    fields: { ...current, ...changesOf(edits) },
    changed: namesOf(edits),
    set<Field extends keyof Fields>(field: Field, value: Fields[Field]) {
      store.set((now) => withEdit(now, current, field, value))
    },
    /** All changes, unless some fields are named. */
    discard(fields?: readonly (keyof Fields)[]) {
      store.set((now) => withoutEdits(now, fields ?? namesOf(now)))
    },
    /** Fails, and saves nothing, where a colleague has changed the same field. */
    async save({ read, write, labelOf }: Cloud<Fields>) {
      const latest = await read()
      const met = meetLatest(store.get(), latest)
      store.set(met.edits)
      if (met.overtaken.length)
        throw new UserFacingError(text('admin.edits.overtaken', { fields: met.overtaken.map(labelOf).join(', ') }))
      const changes = changesOf(met.edits)
      if (!namesOf(met.edits).length) return
      const saved = await write(changes)
      store.set((now) => afterSaving(now, changes, saved))
    },
  }
}
