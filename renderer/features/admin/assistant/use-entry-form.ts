import { UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useEdits } from '../edits/use-edits.ts'
import { usePellCache } from './data.ts'
import { fieldsOf } from './entries.ts'

/** Under which the changes of an entry are kept; those of a new one have no id. */
export const entryEdits = (what: 'knowledge' | 'actions', id: string | null = null) => `pell ${what} ${id ?? 'new'}`

/** What a form is open for: a new entry, or one as it was when it was opened. */
export type OpenEntry<Entry> = 'new' | Entry

interface Source<Entry, Fields> {
  what: 'knowledge' | 'actions'
  defaults: Fields
  list(): Promise<Entry[]>
  create(fields: Fields): Promise<Entry>
  update(id: string, changes: Partial<Fields>): Promise<Entry>
  /** Where a new one stands. */
  place(entries: Entry[], made: Entry): Entry[]
  labelOf(name: keyof Fields): string
}

/** A form over one entry of the assistant's lists. What is typed in it stays until it is saved or cancelled. */
export function useEntryForm<Entry extends Fields & { id: string }, Fields extends object>(
  open: OpenEntry<Entry>,
  entries: Entry[] | undefined,
  source: Source<Entry, Fields>,
) {
  const t = useText()
  const { put } = usePellCache()
  const { what, defaults } = source
  const id = open === 'new' ? null : open.id
  const known = entries?.find((entry) => entry.id === id)
  /** A colleague has deleted it: what stands here can be made anew. */
  const isGone = id !== null && entries !== undefined && !known
  const current = fieldsOf(defaults, open === 'new' ? defaults : (known ?? open))
  const edits = useEdits(entryEdits(what, id), current)

  const update = (entryId: string) =>
    edits.save({
      async read() {
        const latest = await source.list()
        await put<Entry[]>(what, () => latest)
        const entry = latest.find((one) => one.id === entryId)
        if (!entry) throw new UserFacingError(t('admin.pell.entryGone'))
        return fieldsOf(defaults, entry)
      },
      async write(changes) {
        const saved = await source.update(entryId, changes)
        await put<Entry[]>(what, (now) => now?.map((entry) => (entry.id === entryId ? saved : entry)))
        return fieldsOf(defaults, saved)
      },
      labelOf: source.labelOf,
    })
  const create = async () => {
    const { fields } = edits
    const sent = JSON.stringify(fields)
    const made = await makeOnce([`pell ${what}`, fields], () => source.create(fields), {
      known: entries,
      list: source.list,
      isIt: (entry) => JSON.stringify(fieldsOf(defaults, entry)) === sent,
    })
    await put<Entry[]>(
      what,
      (now) =>
        now &&
        source.place(
          now.filter((entry) => entry.id !== made.id),
          made,
        ),
    )
    edits.discard()
  }
  return {
    ...edits,
    isNew: id === null || isGone,
    isGone,
    store: () => (id === null || isGone ? create() : update(id)),
  }
}
