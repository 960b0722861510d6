/*
 * Lists the documents a card sees in two parts: those linked to it directly, and a fold with those
 * inherited from wider levels. Unlinking and approving share one path that marks the row busy,
 * sends the request, reloads the lists and then reports the outcome as a notification. The lists
 * come from the card context and are not changed here by hand, so a change shows only after
 * `reload`. New links are made in the picker dialog, which also ends in a reload.
 */
import { Link2 } from 'lucide-react'
import { useState } from 'react'
import { reviewDocument, unlinkCardDocument, type Document } from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { useDocumentAbilities } from '../../documents/public.ts'
import { useCardDetail } from '../data/card-context.ts'
import { DIRECT_DOCUMENT_LEVEL, INHERITED_DOCUMENT_LEVELS } from '../logic/documents.ts'
import { DocumentLinkPicker } from './DocumentLinkPicker.tsx'
import { CardDocumentRow } from './CardDocumentRow.tsx'

/** The documents that a card sees: its own first, then those of its board, project, workspace and organization. */
export function CardDocumentsPanel() {
  const t = useText()
  const { card, project, documents } = useCardDetail()
  const canUpdate = usePermissions().can('document.update')
  const abilities = useDocumentAbilities()
  const { addNotification } = useNotifications()
  // One id for all lists, so opening a row closes the one open before, even in another section.
  // Null means that none is open.
  const [openId, setOpenId] = useState<string | null>(null)
  const { isBusy, during } = useBusyIds()
  const [isLinking, setLinking] = useState(false)
  const { orgSlug, wsSlug, projectId } = project
  const { byLevel, reload } = documents

  /** The pressed button may go with its row. */
  const attempt = async ({ id }: Document, work: () => Promise<unknown>, done: TextKey, fallback: TextKey) => {
    // `document` is the browser's here, because the parameter is taken apart into `id`; in
    // `unlink` and `approve` the same word means the card's document. The heir has to be found
    // before the work starts, while the pressed button is still in the page.
    const heir = focusHeirOf(document.activeElement)
    try {
      // The reload belongs to the busy time, so the row stays locked until the lists are fresh. If
      // the request fails, the reload is skipped and the error goes to the notification below.
      await during(id, async () => {
        await work()
        await reload()
      })
      heir.inherit()
      addNotification({ type: 'success', message: t(done) })
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
    }
  }
  // The request is passed as a function, not as a promise, because a promise already under way
  // could not be started a second time. `approve` does the same.
  const unlink = (document: Document) =>
    attempt(
      document,
      () => sendAgainIfLost(() => unlinkCardDocument(orgSlug, wsSlug, projectId, card.id, document.id)),
      'cardDocuments.unlinked',
      'cardDocuments.unlinkFailed',
    )
  const approve = (document: Document) =>
    attempt(
      document,
      () => sendAgainIfLost(() => reviewDocument(orgSlug, wsSlug, document.id, 'approved')),
      'documents.reviewApprovedSuccess',
      'documents.reviewFailed',
    )

  // The hooks all stand above this return, since React needs them called in the same order on each
  // render.
  if (documents.isLoading) return <PaneLoading rows={2} label={t('cardDocuments.loadingDocuments')} />
  const direct = byLevel?.direct ?? []
  // Empty levels are dropped and the order of the constant is kept. With 2, 0 and 3 documents on
  // three levels, two sections remain and the fold counts 5.
  const inherited = INHERITED_DOCUMENT_LEVELS.flatMap((level) => {
    const found = byLevel?.[level.key] ?? []
    return found.length ? [{ ...level, found }] : []
  })
  // Draws both direct and inherited documents. Unlinking is offered for direct ones alone and
  // needs the right to update, while approving is decided for each document by `abilities`,
  // whatever its level.
  const list = (found: readonly Document[], isDirect: boolean) => (
    <ul className="mt-2 divide-y divide-line rounded-lg border border-line">
      {found.map((document) => (
        <CardDocumentRow
          key={document.id}
          document={document}
          isOpen={openId === document.id}
          isBusy={isBusy(document.id)}
          onToggle={() => setOpenId(openId === document.id ? null : document.id)}
          onUnlink={isDirect && canUpdate ? () => void unlink(document) : undefined}
          onApprove={abilities.approve(document) ? () => void approve(document) : undefined}
        />
      ))}
    </ul>
  )
  // False without the right to update, which React draws as nothing. Otherwise it stands beside
  // the heading of the direct documents or, when there are none, in the empty state.
  const link = canUpdate && (
    <Button size="sm" variant="secondary" onClick={() => setLinking(true)}>
      <Link2 size={14} aria-hidden />
      {t('cardDocuments.linkDocument')}
    </Button>
  )
  // The empty state is held back while there is an error, because missing lists then do not prove
  // that nothing is linked.
  return (
    <div className="grid gap-4">
      {documents.error && <RetryCallout onRetry={reload}>{documents.error}</RetryCallout>}
      {direct.length > 0 ? (
        <section>
          <div className="flex items-center justify-between gap-3">
            <Tag hue={DIRECT_DOCUMENT_LEVEL.hue}>{`${t(DIRECT_DOCUMENT_LEVEL.label)} (${direct.length})`}</Tag>
            {link}
          </div>
          {list(direct, true)}
        </section>
      ) : (
        !documents.error && <PaneEmpty title={t('cardDocuments.noLinkedDoc')} action={link} />
      )}
      {inherited.length > 0 && (
        <Fold
          title={t('cardDocuments.projectLibrary')}
          count={inherited.reduce((sum, { found }) => sum + found.length, 0)}
        >
          <div className="-ml-5.5 grid gap-4 pt-1">
            {inherited.map(({ key, label, hue, found }) => (
              <section key={key}>
                <Tag hue={hue}>{`${t(label)} (${found.length})`}</Tag>
                {list(found, false)}
              </section>
            ))}
          </div>
        </Fold>
      )}
      <DocumentLinkPicker
        isOpen={isLinking}
        linkedIds={direct.map(({ id }) => id)}
        onLinked={() => void reload()}
        onClose={() => setLinking(false)}
      />
    </div>
  )
}
