import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'

interface Settings<Stored extends object, Form extends object> {
  /** As the cloud has them by now: another window may have changed them. */
  read(): Promise<Stored>
  formOf(stored: Stored): Form
  put(stored: Stored): void
  send(changes: Partial<Form>): Promise<Stored>
}

/** Stores what was changed in a form, and leaves the rest as the cloud has it. `own` as `mergeRecord` takes it. */
export async function saveOver<Stored extends object, Form extends object>(
  form: Form,
  own: readonly NoInfer<Form>[],
  isSure: boolean,
  { read, formOf, put, send }: Settings<Stored, Form>,
) {
  const newest = await read()
  put(newest)
  const theirs = formOf(newest)
  put(await send(changedRecord(mergeRecord(form, own, theirs, isSure), theirs, newest)))
}
