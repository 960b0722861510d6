import { isSame } from '../../../core/is-same.ts'

/** What somebody has changed of a record and not saved: each field with what the cloud had when they began. */
export type Edits<Fields> = {
  readonly [Name in keyof Fields]?: { readonly value: Fields[Name]; readonly base: Fields[Name] }
}
type Names<Fields> = Extract<keyof Fields, string>[]

export const namesOf = <Fields>(edits: Edits<Fields>) => Object.keys(edits) as Names<Fields>

/** Another value for a field. Typed back to what the cloud has, it is no change. */
export function withEdit<Fields, Name extends keyof Fields>(
  edits: Edits<Fields>,
  current: Fields,
  name: Name,
  value: Fields[Name],
): Edits<Fields> {
  const base = edits[name] ? edits[name].base : current[name]
  return isSame(value, current[name]) ? withoutEdits(edits, [name]) : { ...edits, [name]: { value, base } }
}

export function withoutEdits<Fields>(edits: Edits<Fields>, names: readonly (keyof Fields)[]): Edits<Fields> {
  const left = { ...edits }
  for (const name of names) delete left[name]
  return left
}

export const changesOf = <Fields>(edits: Edits<Fields>) =>
  Object.fromEntries(namesOf(edits).map((name) => [name, edits[name]!.value])) as unknown as Partial<Fields>

/**
 * Compares the changes with what the cloud has by now. `overtaken` names the fields that somebody else has changed since:
 * they are never saved over unseen. Saved once more, they are.
 */
export function meetLatest<Fields>(edits: Edits<Fields>, latest: Fields) {
  const isOpen = (name: keyof Fields) => !isSame(edits[name]!.value, latest[name])
  const open = namesOf(edits).filter(isOpen)
  return {
    overtaken: open.filter((name) => !isSame(edits[name]!.base, latest[name])),
    edits: Object.fromEntries(
      open.map((name) => [name, { value: edits[name]!.value, base: latest[name] }]),
    ) as unknown as Edits<Fields>,
  }
}

/** What is left once `sent` is stored: what was typed since it went off. */
export const afterSaving = <Fields>(edits: Edits<Fields>, sent: Partial<Fields>, saved: Fields) =>
  meetLatest(
    withoutEdits(
      edits,
      namesOf(edits).filter((name) => name in sent && isSame(edits[name]!.value, sent[name])),
    ),
    saved,
  ).edits
