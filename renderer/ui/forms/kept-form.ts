import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'

/** What a form has that the cloud has not, on this computer. */
interface KeptForm<Draft> {
  draft: Draft
  /** Texts that stand for the draft, and for what the cloud had when it was begun. */
  draftKey: string
  serverKey: string
  /** That itself, for a form that can tell what was changed in it. */
  base?: Draft | undefined
  /** What was sent without an answer. */
  sent?: readonly Sent<Draft>[]
}

export interface Sent<Draft> {
  key: string
  draft: Draft
}

const nameOf = (name: string) => `quillon.draft.form:${name}` as const
const isObject = (value: unknown): value is Record<string, unknown> => value !== null && typeof value === 'object'

/** Whether a stored value can stand where the sample does. Another version of the program may have kept it. */
function isLike(sample: unknown, value: unknown): boolean {
  if (!isObject(sample) || !isObject(value)) return sample === null || value === null || typeof sample === typeof value
  if (Array.isArray(sample)) {
    return Array.isArray(value) && (!sample.length || value.every((entry) => isLike(sample[0], entry)))
  }
  return !Array.isArray(value) && Object.keys(sample).every((key) => isLike(sample[key], value[key]))
}

export const readKeptForm = <Draft>(name: string, sample: Draft) =>
  readLocalDraft(
    'local',
    nameOf(name),
    (value): value is KeptForm<Draft> =>
      isObject(value) &&
      typeof value['draftKey'] === 'string' &&
      typeof value['serverKey'] === 'string' &&
      isLike(sample, value['draft']) &&
      (value['base'] === undefined || isLike(sample, value['base'])) &&
      (value['sent'] === undefined || isLike([{ key: '', draft: sample }], value['sent'])),
  )

export const keepForm = <Draft>(name: string, kept: KeptForm<Draft>) => writeLocalDraft('local', nameOf(name), kept)

/** Whether this very draft is kept. */
export const isKept = (name: string, draftKey: string) =>
  readLocalDraft('local', nameOf(name), isObject)?.['draftKey'] === draftKey

/** Forgets what was kept, but not what somebody has typed since. */
export function forgetForm(name: string, draftKey: string) {
  if (isKept(name, draftKey)) writeLocalDraft('local', nameOf(name), null)
}

/** Forgets whatever was kept: the person has thrown it away. */
export const dropForm = (name: string) => writeLocalDraft('local', nameOf(name), null)
