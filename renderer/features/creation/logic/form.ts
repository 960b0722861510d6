import type { LocalFolderInspection } from '../../../../shared/bridge/repos.ts'
import type { GithubRepository } from '../../../api/github.ts'
import type { ProjectKind } from '../../../shell/frame/slots.ts'
import { caseReferenceCode, displayNameFromSlug } from './names.ts'
import { slugifyFolderName } from './paths.ts'

type ProjectSource = 'blank' | 'github' | 'local'

/** A folder of this computer: one that the program may use already, or one that was picked just now. */
export type LocalFolderChoice = { folder: LocalFolderInspection } & (
  | { is: 'registered'; repositoryId: string }
  | { is: 'selection'; selectionId: string }
)

export interface CreationForm {
  kind: ProjectKind
  source: ProjectSource
  name: string
  description: string
  referenceCode: string
  /** What the person wrote, which no suggestion replaces. */
  own: { name?: boolean; description?: boolean; referenceCode?: boolean; folderName?: boolean }
  deadline: string | null
  memberIds: readonly string[]
  createsLocal: boolean
  /** Until somebody decides, a new local repository gets its twin on GitHub. */
  createsGithub: boolean | null
  isPrivate: boolean
  parentDirectory: string
  /** Of the new local repository, and of the one on GitHub. */
  folderName: string
  repository: GithubRepository | null
  /** A clone on this computer, or the one that is there already. */
  clones: boolean
  cloneName: string
  folder: LocalFolderChoice | null
  /** The files to bring along; null for the usual ones. */
  importIds: ReadonlySet<string> | null
}

interface FirstWords {
  kind: ProjectKind
  name?: string | undefined
  description?: string | undefined
  parentDirectory: string
}

export const emptyForm = ({ kind, name = '', description = '', parentDirectory }: FirstWords): CreationForm => ({
  kind,
  source: 'blank',
  name,
  description,
  referenceCode: kind === 'case' ? caseReferenceCode(name) : '',
  own: { name: Boolean(name.trim()), description: Boolean(description.trim()) },
  deadline: null,
  memberIds: [],
  createsLocal: false,
  createsGithub: null,
  isPrivate: true,
  parentDirectory,
  folderName: slugifyFolderName(name),
  repository: null,
  clones: true,
  cloneName: '',
  folder: null,
  importIds: null,
})

const lastSegment = (fullName: string) => fullName.split('/').at(-1) ?? ''

const withFolderName = (form: CreationForm): CreationForm =>
  form.own.folderName ? form : { ...form, folderName: slugifyFolderName(form.name) }

const withReference = (form: CreationForm): CreationForm =>
  form.kind !== 'case' || form.own.referenceCode ? form : { ...form, referenceCode: caseReferenceCode(form.name) }

/** What the source says of itself, in place of what nobody wrote. */
function withSuggestion(form: CreationForm): CreationForm {
  const { source, repository, folder } = form
  const [slug, text] =
    source === 'github' && repository
      ? [lastSegment(repository.fullName), repository.description]
      : source === 'local' && folder
        ? [folder.folder.suggestedName, folder.folder.suggestedDescription]
        : ['', '']
  return withFolderName({
    ...form,
    name: form.own.name ? form.name : displayNameFromSlug(slug),
    description: form.own.description ? form.description : (text ?? '').trim(),
  })
}

export const withName = (form: CreationForm, name: string) =>
  withReference(withFolderName({ ...form, name, own: { ...form.own, name: Boolean(name.trim()) } }))

export const withDescription = (form: CreationForm, description: string): CreationForm => ({
  ...form,
  description,
  own: { ...form.own, description: Boolean(description.trim()) },
})

export const withKind = (form: CreationForm, kind: ProjectKind) => withReference({ ...form, kind })

export const withSource = (form: CreationForm, source: ProjectSource) => withSuggestion({ ...form, source })

export const withRepository = (form: CreationForm, repository: GithubRepository | null) =>
  withSuggestion({
    ...form,
    repository,
    importIds: null,
    cloneName: repository ? slugifyFolderName(lastSegment(repository.fullName)) : form.cloneName,
  })

export const withFolder = (form: CreationForm, folder: LocalFolderChoice | null) =>
  withSuggestion({ ...form, folder, importIds: null })
