/*
 * Shows the properties of one folder and saves changes to its name, place, access and shares. Name
 * and access go out as a patch, a move goes through the library, and shares are read and written
 * by calls of their own. An updated folder is put into the library, from which the `folder` prop
 * is taken again, while shares live in a query cache. What can be changed depends on two things
 * together: the person's role in the folder and their general abilities.
 */
import { useQuery } from '@tanstack/react-query'
import {
  listDocumentFolderShares,
  setDocumentFolderShares,
  updateDocumentFolder,
  type DocumentFolder,
} from '../../../api/document-folders.ts'
import type { DocumentShare } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { DocumentSharesEditor } from '../../../ui/document-parts/DocumentSharesEditor.tsx'
import { SavingShimmerFrame } from '../../../ui/document-parts/SavingShimmerFrame.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { useDocumentAbilities } from '../abilities.ts'
import type { DocumentLibrary } from '../data/library.ts'
import { FolderProperty } from './FolderProperty.tsx'
import { NameField } from './NameField.tsx'
import { AccessProperties, FieldErrorText, OwnerAndDates, PropertySection } from './parts.tsx'
import { changeShare, useKept, usePeople } from './shares.ts'
import { usePlaceName } from './usePlaceName.ts'
import { useSaving } from './useSaving.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  folder: DocumentFolder
  /**
   * Supplies the folders to move into, carries out a move and takes in the updated folder.
   */
  library: DocumentLibrary
}

/** What is known of a folder. Who manages it can change it. */
export function FolderPropertiesPanel({ orgSlug, wsSlug, folder, library }: Props) {
  const t = useText()
  const abilities = useDocumentAbilities()
  // Without a role the person counts as a viewer, which hides the name field and keeps the shares
  // from being asked for.
  const { id, name, ownerId, effectiveRole = 'viewer' } = folder
  const isManager = effectiveRole === 'manager'
  // Covers name and access. Moving asks for the edit ability alone, so somebody who isn't a
  // manager may still get to move the folder; sharing asks for the manager role and the share
  // ability.
  const canChange = isManager && abilities.edit(folder)
  const { isSaving, errorOf, forget, save } = useSaving<'name' | 'place' | 'access' | 'shares'>()
  const people = usePeople(orgSlug, wsSlug, isManager)
  // Used for both reading and keeping the shares, so a stored change shows in the editor without
  // another request. The folder id in it keeps the lists of different folders apart.
  const queryKey = ['folder-shares', orgSlug, wsSlug, id]
  // Runs for managers only. A disabled query without data stays pending, which is why `loading`
  // below also checks `isManager`; otherwise other people would see the editor load without end.
  const shares = useQuery({
    queryKey,
    queryFn: () => listDocumentFolderShares(orgSlug, wsSlug, id),
    enabled: isManager,
  })
  const keep = useKept<DocumentShare[]>(queryKey)
  // The field name files the error, and `changes` holds just what is new, such as `{ name }`. The
  // folder in the answer, not the one sent, goes into the library.
  const update = (field: 'name' | 'access', changes: Partial<DocumentFolder>) =>
    save(field, async () => library.putFolder(await updateDocumentFolder(orgSlug, wsSlug, id, changes)))
  const place = usePlaceName(folder)
  return (
    <SavingShimmerFrame saving={isSaving} savingAnnouncement={t('docProperties.savingLive')}>
      <div className="grid gap-6">
        <PropertySection title={t('docProperties.sectionGeneral')} hint={t('docProperties.hintFolderGeneral')}>
          {canChange && (
            <NameField
              label={t('docProperties.name')}
              maxLength={120}
              value={name}
              error={errorOf('name')}
              save={(next) => update('name', { name: next })}
              onRevert={forget}
            />
          )}
          <PropertyList>
            {!canChange && <Property label={t('docProperties.name')}>{name}</Property>}
            <FolderProperty
              item={folder}
              folders={library.folders}
              canChange={abilities.edit(folder)}
              onChange={(into) => void save('place', () => library.moveFolder(id, into))}
            />
            <Property label={t('docProperties.context')}>{place}</Property>
          </PropertyList>
          <FieldErrorText>{errorOf('place')}</FieldErrorText>
        </PropertySection>
        <PropertySection title={t('docProperties.access')} hint={t('docProperties.hintFolderAccess')}>
          <PropertyList>
            <AccessProperties
              item={folder}
              canChange={canChange}
              onChange={(accessMode) => void update('access', { accessMode })}
            />
          </PropertyList>
          <FieldErrorText>{errorOf('access')}</FieldErrorText>
        </PropertySection>
        <PropertySection title={t('docProperties.sectionMetadata')} hint={t('docProperties.hintMetadata')}>
          <PropertyList>
            <OwnerAndDates item={folder} people={people} />
          </PropertyList>
        </PropertySection>
        <PropertySection title={t('docProperties.sectionSharing')} hint={t('docProperties.hintSharing')}>
          <p className="text-muted">{t('docProperties.sharesDescription')}</p>
          <DocumentSharesEditor
            loading={isManager && (shares.isPending || people.isPending)}
            panelError={shares.isError || people.isError ? t('documents.loadError') : null}
            actionError={errorOf('shares') ?? null}
            saving={isSaving}
            shares={shares.data ?? []}
            canManageShares={isManager && abilities.share}
            folderManagerGate={!isManager}
            people={people.others(ownerId)}
            memberLabel={people.labelOf}
            onChange={(userId, role) =>
              void save('shares', () =>
                changeShare(
                  {
                    // Asks the cloud again at the time of the change, as the cached list may have
                    // been overtaken by somebody else's change.
                    read: () => listDocumentFolderShares(orgSlug, wsSlug, id),
                    write: (next) => setDocumentFolderShares(orgSlug, wsSlug, id, next),
                    // The cache entry is the bare list here, so the stored shares replace it
                    // whole; there are no other fields to carry over.
                    keep: (stored) => keep(() => stored),
                  },
                  userId,
                  role,
                ),
              )
            }
          />
        </PropertySection>
      </div>
    </SavingShimmerFrame>
  )
}
