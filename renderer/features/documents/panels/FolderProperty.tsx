import type { DocumentFolder } from '../../../api/document-folders.ts'
import type { Document } from '../../../api/documents.ts'
import { buildFolderPath } from '../../../contexts/document-location.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { Property } from '../../../ui/layout/PropertyList.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { above, isFolder } from '../data/shelf.ts'

interface Props {
  item: Document | DocumentFolder
  folders: readonly DocumentFolder[]
  canChange: boolean
  /** To the root with null. */
  onChange(into: string | null): void
}

const MANY = 8

/** In which folder something lies. It can move to another one of its own place, and a folder not into itself. */
export function FolderProperty({ item, folders, canChange, onChange }: Props) {
  const t = useText()
  const { compare } = new Intl.Collator(useLanguage(), { sensitivity: 'base' })
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  const fits = (folder: DocumentFolder) =>
    folder.contextType === item.contextType &&
    folder.contextId === item.contextId &&
    ![folder, ...above(folder, byId)].some(({ id }) => id === item.id)
  const places = folders
    .filter(fits)
    .map((folder) => ({ value: folder.id, label: buildFolderPath(folder, folders) }))
    .toSorted((one, other) => compare(one.label, other.label))
  const options = [{ value: '', label: t(isFolder(item) ? 'docSidebar.documents' : 'docSidebar.unfiled') }, ...places]
  const folderId = isFolder(item) ? item.parentId : item.folderId
  /** One that the person may not see counts as none. */
  const current = options.find(({ value }) => value === folderId) ?? options[0]!
  const label = t(isFolder(item) ? 'docProperties.parentFolder' : 'docProperties.folder')
  return (
    <Property label={label}>
      {canChange ? (
        <SelectField
          searchable={places.length > MANY}
          className="w-full"
          triggerClassName="quillon-input quillon-input-compact"
          ariaLabel={label}
          value={current.value}
          options={options}
          onChange={(next) => onChange(next || null)}
        />
      ) : (
        current.label
      )}
    </Property>
  )
}
