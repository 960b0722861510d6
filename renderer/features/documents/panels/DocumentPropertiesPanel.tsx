/*
 * Shows the properties of one document and saves changes to them field by field. The document
 * comes in as a prop and isn't copied into state here: a save sends the change, and the answer is
 * merged into the library, from which the prop is taken again. Shares and linked cards aren't part
 * of that record. They come from a separate query, and changed shares are put back under that
 * query's key. Saves go through one `save`, which files them under a field name, so that an error
 * can be shown beside the section it belongs to.
 */
import {
  getDocument,
  getDocumentProperties,
  reviewDocument,
  setDocumentShares,
  updateDocument,
  type Document,
  type DocumentProperties as Properties,
} from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { DocTypeBadge } from '../../../ui/document-parts/DocTypes.tsx'
import { DocumentReviewBlock } from '../../../ui/document-parts/DocumentReviewBlock.tsx'
import { DocumentSharesEditor } from '../../../ui/document-parts/DocumentSharesEditor.tsx'
import { LinkedCardsSection } from '../../../ui/document-parts/LinkedCards.tsx'
import { ReviewStatusBadge } from '../../../ui/document-parts/ReviewStatusBadge.tsx'
import { SavingShimmerFrame } from '../../../ui/document-parts/SavingShimmerFrame.tsx'
import { TagEditor } from '../../../ui/document-parts/TagEditor.tsx'
import { CREATABLE_DOC_TYPES, docTypeLook } from '../../../ui/document-parts/types.ts'
import { patchOnce } from '../../../ui/forms/change-once.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useDocumentAbilities } from '../abilities.ts'
import type { DocumentLibrary } from '../data/library.ts'
import { changeTags } from '../view/send-tag.ts'
import { isVisibleTag } from '../view/tags.ts'
import { isTypeFixed } from '../view/types.ts'
import { FolderProperty } from './FolderProperty.tsx'
import { NameField } from './NameField.tsx'
import { AccessProperties, FieldErrorText, DocumentIndexStatus, OwnerAndDates, PropertySection } from './parts.tsx'
import { changeShare, useKept, usePeople } from './shares.ts'
import { propertiesKey, useDocumentProperties } from './useDocumentProperties.ts'
import { usePlaceName } from './usePlaceName.ts'
import { useSaving } from './useSaving.ts'

/**
 * The caller keys the panel by document id, so state held by its hooks doesn't carry over from one
 * document to the next.
 */
interface Props {
  orgSlug: string
  wsSlug: string
  document: Document
  /**
   * Gives the folders to choose from and takes in the changed document after a save.
   */
  library: DocumentLibrary
  onOpenLinkedCards(): void
}

/** What is known of a document beside its text, and what its editors and managers can change about it. */
export function DocumentPropertiesPanel({ orgSlug, wsSlug, document, library, onOpenLinkedCards }: Props) {
  const t = useText()
  const abilities = useDocumentAbilities()
  // A document that comes without a role counts as a viewer's, so a missing role never opens the
  // manager's controls.
  const { id, title, docType, tags, ownerId, reviewStatus, effectiveRole = 'viewer' } = document
  const canEdit = abilities.edit(document)
  // Both conditions are needed: a manager who may not edit can't change the access mode, and an
  // editor who isn't a manager can change title, type, folder and tags but not access. Sharing
  // doesn't follow this flag; it goes by `canManageShares` from the loaded properties.
  const canManage = canEdit && effectiveRole === 'manager'
  // Type and folder are both saved as 'place', so they share one error text below the general
  // list. `isSaving` isn't split by field: it drives the shimmer around the whole panel and the
  // saving state of the shares editor.
  const { isSaving, errorOf, forget, save } = useSaving<'title' | 'place' | 'access' | 'tags' | 'shares'>()
  // Names the owner and the people in the shares editor. That editor waits for this list as well
  // as for the properties, and an error in either is shown there as a load error.
  const people = usePeople(orgSlug, wsSlug)
  const properties = useDocumentProperties(orgSlug, wsSlug, id)
  // Built from the same three values as the query above, so that a share change lands in the
  // record of this document. Another key would leave the editor showing the old shares.
  const keep = useKept<Properties>(propertiesKey(orgSlug, wsSlug, id))
  // Undefined until the properties have loaded. The fallbacks below then give no cards, no shares
  // and no right to manage shares.
  const { data } = properties
  const place = usePlaceName(document)
  // Sends the changed fields and not the whole document: a new title goes out as `{ title }`
  // alone. `patchOnce` also gets a way to read the document afresh, and what it returns is merged
  // into the library. The field name decides where an error appears, so it has to match an
  // `errorOf` call below.
  const update = (field: Parameters<typeof save>[0], changes: Partial<Document>) =>
    save(field, async () =>
      library.merge(
        await patchOnce(
          changes,
          (patch) => updateDocument(orgSlug, wsSlug, id, patch),
          () => getDocument(orgSlug, wsSlug, id),
        ),
      ),
    )

  // Tags that `isVisibleTag` turns down aren't shown or edited here, so what the editor commits is
  // never the full list of a document that has such tags.
  const visible = tags.filter(isVisibleTag)
  // Takes the editor's whole new list of visible tags, not a single added or removed one.
  const changeTagsTo = (next: readonly string[]) =>
    save('tags', async () => {
      // Three lists meet here: the wanted tags, the visible ones the editor started from, and the
      // tags `changeTags` passes in as `now`. With 'a' and 'b' visible and 'c' added, the first is
      // a, b, c and the second a, b. The second has to be the visible list: with the full one as
      // the start, hidden tags would look as if the person had removed them.
      const merge = (now: readonly string[]) => mergeRecord({ tags: next }, [{ tags: visible }], { tags: now }).tags
      library.merge(await changeTags([orgSlug, wsSlug, id], merge))
    })
  return (
    <SavingShimmerFrame saving={isSaving} savingAnnouncement={t('docProperties.savingLive')}>
      <div className="grid gap-6">
        <PropertySection title={t('docProperties.sectionGeneral')} hint={t('docProperties.hintGeneral')}>
          {canEdit && (
            <NameField
              label={t('docView.documentTitle')}
              maxLength={200}
              value={title}
              emptyText={t('documents.untitled')}
              error={errorOf('title')}
              save={(next) => update('title', { title: next })}
              onRevert={forget}
            />
          )}
          <PropertyList>
            {!canEdit && <Property label={t('docView.documentTitle')}>{title || t('documents.untitled')}</Property>}
            <Property label={t('docProperties.type')}>
              {canEdit && !isTypeFixed(docType) ? (
                <SelectField
                  className="w-full"
                  triggerClassName="quillon-input quillon-input-compact"
                  ariaLabel={t('docProperties.type')}
                  value={docType}
                  options={CREATABLE_DOC_TYPES.map(([value]) => ({ value, label: t(docTypeLook(value).label) }))}
                  onChange={(next) => void update('place', { docType: next })}
                />
              ) : (
                <DocTypeBadge docType={docType} />
              )}
            </Property>
            <FolderProperty
              item={document}
              folders={library.folders}
              canChange={canEdit}
              onChange={(folderId) => void update('place', { folderId })}
            />
            <Property label={t('docProperties.context')}>{place}</Property>
            <Property label={t('docProperties.cardLinks')}>
              <LinkedCardsSection
                loading={properties.isPending}
                linkedCards={data?.linkedCards ?? []}
                orgSlug={orgSlug}
                wsSlug={wsSlug}
                onOpenPanel={onOpenLinkedCards}
              />
            </Property>
          </PropertyList>
          <FieldErrorText>{errorOf('place')}</FieldErrorText>
        </PropertySection>
        <PropertySection title={t('docProperties.sectionAccessReview')} hint={t('docProperties.hintAccess')}>
          <PropertyList>
            <AccessProperties
              item={document}
              canChange={canManage}
              onChange={(accessMode) => void update('access', { accessMode })}
            />
            <Property label={t('docProperties.review')}>
              <ReviewStatusBadge status={reviewStatus} />
            </Property>
          </PropertyList>
          <FieldErrorText>{errorOf('access')}</FieldErrorText>
          {canEdit && reviewStatus && (
            <DocumentReviewBlock
              documentId={id}
              reviewStatus={reviewStatus}
              reviewedAt={document.reviewedAt}
              reviewNote={document.reviewNote}
              onReview={async (action, note) =>
                library.merge(await sendAgainIfLost(() => reviewDocument(orgSlug, wsSlug, id, action, note)))
              }
            />
          )}
        </PropertySection>
        <PropertySection title={t('docProperties.sectionMetadata')} hint={t('docProperties.hintMetadata')}>
          <PropertyList>
            <OwnerAndDates item={document} people={people} />
            <Property label={t('docProperties.indexStatus')}>
              <DocumentIndexStatus document={document} />
            </Property>
          </PropertyList>
        </PropertySection>
        <PropertySection title={t('docProperties.sectionTags')} hint={t('docProperties.hintTags')}>
          {canEdit ? (
            <TagEditor tags={visible} onCommit={(next) => void changeTagsTo(next)} />
          ) : (
            <p className="text-muted">{visible.map((tag) => `#${tag}`).join(' ') || t('docProperties.tagsEmpty')}</p>
          )}
          <FieldErrorText>{errorOf('tags')}</FieldErrorText>
        </PropertySection>
        <PropertySection title={t('docProperties.sectionSharing')} hint={t('docProperties.hintSharing')}>
          <p className="text-muted">{t('docProperties.sharesDescription')}</p>
          <DocumentSharesEditor
            loading={properties.isPending || people.isPending}
            panelError={properties.isError || people.isError ? t('documents.loadError') : null}
            actionError={errorOf('shares') ?? null}
            saving={isSaving}
            shares={data?.shares ?? []}
            canManageShares={data?.canManageShares ?? false}
            people={people.others(ownerId)}
            memberLabel={people.labelOf}
            onChange={(userId, role) =>
              void save('shares', () =>
                changeShare(
                  {
                    // Reads the shares from the cloud and not from `data`, which may be older than
                    // a change made elsewhere.
                    read: async () => (await getDocumentProperties(orgSlug, wsSlug, id)).shares,
                    // Takes a list of shares, not just the one that was changed.
                    write: (next) => setDocumentShares(orgSlug, wsSlug, id, next),
                    // Replaces the shares alone. Linked cards and `canManageShares` lie in the
                    // same record and would be lost if the list were stored in its place.
                    keep: (shares) => keep((known) => ({ ...known, shares })),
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
