import { LOCAL_REPOSITORY_ERRORS } from '../../../../shared/bridge/repos.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

type Refusal = keyof typeof LOCAL_REPOSITORY_ERRORS

const refusalOf = (error: unknown) => {
  const code = error instanceof Error && /\bLOCAL_REPO_[A-Z_]+\b/.exec(error.message)?.[0]
  return (Object.keys(LOCAL_REPOSITORY_ERRORS) as Refusal[]).find(
    (refusal) => LOCAL_REPOSITORY_ERRORS[refusal] === code,
  )
}

/** The program makes new folders only where the person pointed in the system's own dialog. */
export const isParentUnknown = (error: unknown) => refusalOf(error) === 'parentNotChosen'

/** What to say when this computer refused something about a folder. */
export function localRepositoryErrorMessage(error: unknown, fallback: TextKey): string {
  const refusal = refusalOf(error)
  return refusal ? text(`project.create.local.errors.${refusal}`) : safeErrorMessage(error, text(fallback))
}
