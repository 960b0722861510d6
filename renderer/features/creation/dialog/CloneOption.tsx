/*
 * Lets a project that begins from a GitHub repository also have it on this computer. If a clone is
 * already there, the option links it and offers what to import from it; if not, it asks where the
 * new clone goes and what its folder is called.
 */
import { useText } from '../../../core/i18n.ts'
import type { Creation } from '../data/creation.ts'
import { shortenPath } from '../logic/paths.ts'
import { FolderLocationField } from './FolderLocationField.tsx'
import { ImportChoice } from './ImportChoice.tsx'
import { OptionRow } from './OptionRow.tsx'

/** The chosen GitHub repository on this computer: cloned now, or the clone that is there. */
export function CloneOption(creation: Creation) {
  const t = useText()
  // Whether clone is set decides title, hint and content together, but the tick is form.clones in
  // both cases, so it stays as it is when a clone turns up.
  const { form, change, clone, isLocalLocked } = creation
  return (
    <div className="rounded-lg border border-line">
      <OptionRow
        title={t(clone ? 'project.create.clone.linkToggle' : 'project.create.clone.toggle')}
        hint={
          clone
            ? t('project.create.clone.existing', { path: shortenPath(clone.path, 3) })
            : t('project.create.clone.description')
        }
        checked={form.clones}
        disabled={isLocalLocked}
        onChange={(clones) => change({ ...form, clones })}
      >
        {clone ? (
          <ImportChoice {...creation} />
        ) : (
          <FolderLocationField
            parentDirectory={creation.parentDirectory}
            directoryName={form.cloneName}
            nameLabel={t('project.create.local.folderName')}
            disabled={isLocalLocked}
            onChooseParent={creation.chooseParent}
            onDirectoryNameChange={(cloneName) => change({ ...form, cloneName })}
          />
        )}
      </OptionRow>
    </div>
  )
}
