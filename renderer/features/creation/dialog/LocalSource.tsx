/*
 * Shows the folder picker until the form has a folder, then the chosen folder with the agent files
 * that can be imported from it. The form alone decides which: choosing sets its folder, and
 * clearing sets it to null and brings the picker back.
 */
import { useText } from '../../../core/i18n.ts'
import type { Creation } from '../data/creation.ts'
import { withFolder } from '../logic/form.ts'
import { ChosenFolder } from './ChosenFolder.tsx'
import { LocalFolderPicker } from './LocalFolderPicker.tsx'
import { ImportChoice } from './ImportChoice.tsx'

/** Which folder of this computer the project begins from. */
export function LocalSource(creation: Creation) {
  const t = useText()
  // The folder controls follow isLocalLocked, while isSubmitting goes separately to the chosen
  // folder, which also shows the connection to GitHub.
  const { desktop, form, change, around, workspaceId, isLocalLocked, isSubmitting } = creation
  // Folders are reached through the desktop bridge, so without it there is nothing to show. From
  // here on the picker can rely on it being there.
  if (!desktop) return null
  return (
    <section aria-label={t('project.create.source.local')} className="grid gap-3">
      {form.folder ? (
        <>
          <ChosenFolder
            choice={form.folder}
            workspaceId={workspaceId}
            disabled={isLocalLocked}
            onClear={() => change(withFolder(form, null))}
            remote={creation.remote}
            connection={creation.connection}
            isSubmitting={isSubmitting}
          />
          <ImportChoice {...creation} />
        </>
      ) : (
        <LocalFolderPicker
          desktop={desktop}
          workspaceId={workspaceId}
          repositories={around.repositories}
          disabled={isLocalLocked}
          // The name may have been typed while the folder was looked for.
          onChoose={(folder) => change((now) => withFolder(now, folder))}
        />
      )}
    </section>
  )
}
