/*
 * Offers a field for a folder's name and, built on it, a pair of controls for where a new folder
 * goes and what it is called. Neither keeps state: the values come in as props and each change
 * goes back through a callback. The preview joins the parent with the cleaned name, so it shows
 * the path before the field itself has been cleaned.
 */
import { FolderOpen } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { joinDirectoryPath, shortenPath, slugifyFolderName } from '../logic/paths.ts'

interface NameProps {
  label: string
  value: string
  disabled: boolean
  onChange(name: string): void
}

/** Typed as people like; it becomes a folder's name when the field is left. */
export function FolderNameField(props: NameProps) {
  // The props go on to TextField as they are, and slugifyFolderName is given to it as the cleaning
  // step. The owner's value can therefore hold raw text for a while and must be cleaned before it
  // is used as a path.
  const t = useText()
  return (
    <TextField
      {...props}
      data-voice-dictation-exclude="true"
      clean={slugifyFolderName}
      placeholder={t('project.create.slugPlaceholder')}
      spellCheck={false}
    />
  )
}

interface Props {
  parentDirectory: string
  directoryName: string
  nameLabel: string
  disabled: boolean
  onChooseParent(): void
  onDirectoryNameChange(name: string): void
}

/** Where a new folder will lie, and what it is called. */
export function FolderLocationField({ parentDirectory, directoryName, nameLabel, disabled, ...on }: Props) {
  // The two callbacks are gathered in the rest object, so they are called as on.onChooseParent and
  // on.onDirectoryNameChange.
  const t = useText()
  // Cleaned here as well, since directoryName may still be as it was typed.
  const name = slugifyFolderName(directoryName)
  // Without a parent, or with a name of which nothing is left after cleaning, this is an empty
  // string and the preview is left out. It is also the full text of the tooltip, as the line
  // itself is shortened.
  const path = parentDirectory && name && joinDirectoryPath(parentDirectory, name)
  return (
    <div className="grid gap-1.5">
      <div className="grid gap-3 sm:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-1.5">
          <span className="text-xs leading-4 font-semibold text-muted">{t('project.create.repository.location')}</span>
          <button
            type="button"
            aria-label={
              parentDirectory
                ? t('project.create.local.changeLocation', { path: shortenPath(parentDirectory, 2) })
                : t('project.create.repository.chooseLocation')
            }
            disabled={disabled}
            onClick={on.onChooseParent}
            className="quillon-input flex items-center gap-2 text-left"
          >
            <FolderOpen size={14} aria-hidden className="shrink-0 text-faint" />
            <span className="min-w-0 truncate">
              {parentDirectory ? shortenPath(parentDirectory, 2) : t('project.create.repository.chooseLocation')}
            </span>
          </button>
        </div>
        <FolderNameField
          label={nameLabel}
          value={directoryName}
          disabled={disabled}
          onChange={on.onDirectoryNameChange}
        />
      </div>
      {path && (
        <Tooltip text={path} onlyWhenTruncated className="flex min-w-0">
          <span data-testid="folder-location-preview" className="truncate font-mono text-2xs leading-4 text-faint">
            {shortenPath(path, 4)}
          </span>
        </Tooltip>
      )}
    </div>
  )
}
