/*
 * Loads one delivered version and lays it out in the detail frame, with the review bar as its
 * footer. The versions listed beside it tell whether a newer one exists; if so, a callout leads
 * there and takes an unsent draft along. Drafts are stored by delivery id, while the decision
 * state and the corrections come from the parent and are handed on to the bar.
 */
import type { DelegationDelivery } from '../../../api/delegation.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import type { Corrections } from '../data/corrections.ts'
import type { Decisions } from '../data/decisions.ts'
import type { DraftStore } from '../data/drafts.ts'
import { useDelivery } from '../data/inbox.ts'
import type { Place } from '../data/place.ts'
import { newestVersion } from '../logic/deliveries.ts'
import { cardPath } from '../logic/source-path.ts'
import { DeliveryPreview } from './DeliveryPreview.tsx'
import { Detail, Dot, type Arrival } from './Detail.tsx'
import { Failed, Waiting } from './Placeholders.tsx'
import { UnsentDraft } from './ReplyField.tsx'
import { ReviewBar } from './ReviewBar.tsx'

/**
 * The opened version is fetched by its id; the listed ones serve to find the newest.
 */
interface Props {
  deliveryId: string
  listed: readonly DelegationDelivery[]
  place: Place
  drafts: DraftStore
  decisions: Decisions
  corrections: Corrections
  arrival: Arrival
  onSelect(id: string): void
}

/** A version of an agent's work: what was delivered, and the person's word on it. */
export function DeliveryDetail({
  deliveryId,
  listed,
  place,
  drafts,
  decisions,
  corrections,
  arrival,
  onSelect,
}: Props) {
  const t = useText()
  const { canAll } = usePermissions()
  const { data: delivery, error, refetch } = useDelivery(place, deliveryId)

  // An error takes the whole pane just when there is nothing to show. If a later fetch fails, the
  // loaded version stays and the error appears above its content.
  if (!delivery)
    return (
      <div className="px-6 py-5">
        {error ? (
          <Failed text={safeErrorMessage(error, t('delegation.requestError'))} onRetry={refetch} />
        ) : (
          <Waiting text={t('delegation.loadingPreview')} />
        )}
      </div>
    )

  const { version, createdAt, cardId, projectId, projectName, snapshot } = delivery
  const newest = newestVersion(delivery, listed)
  // With version 2 open and 3 the newest, this is true and the callout offers version 3. With 3
  // open the two are equal and no callout appears.
  const isOlder = newest.version > version
  const mayDecide = canAll('task.update', 'ai.use')
  // The id belongs to one version, so each version has a draft of its own.
  const draftKey = drafts.keyOf('deliveries', deliveryId)
  const draft = drafts.get(draftKey)
  const openNewest = () => {
    const newestKey = drafts.keyOf('deliveries', newest.id)
    // The draft is copied before the selection moves, or the newest version would open with an
    // empty field. A draft already written there is kept, and the one on this version is not
    // removed.
    if (draft && !drafts.get(newestKey)) drafts.set(newestKey, draft)
    onSelect(newest.id)
  }
  // The key mounts a new frame for each delivery. The frame's focus effect depends on the way of
  // arrival and not on the delivery, so without the key it would not run again when just the
  // version changes.
  return (
    <Detail
      key={deliveryId}
      {...arrival}
      overline={
        <>
          <span>{projectName}</span>
          <Dot />
          <span>{t('delegation.version', { version })}</span>
          <Dot />
          <time dateTime={createdAt}>{formatDateTime(createdAt, { dateStyle: 'medium', timeStyle: 'short' })}</time>
        </>
      }
      title={snapshot.title}
      source={cardPath(place.wsBase, projectId, cardId)}
      error={decisions.outcome?.error}
      footer={
        <ReviewBar
          delivery={delivery}
          place={place}
          drafts={drafts}
          decisions={decisions}
          corrections={corrections}
          isOlder={isOlder}
          mayDecide={mayDecide}
          onOutdated={() => void refetch()}
        />
      }
    >
      {error && <Failed text={safeErrorMessage(error, t('delegation.requestError'))} onRetry={refetch} />}
      {isOlder && (
        <Callout
          tone="warning"
          action={
            <Button variant="secondary" size="sm" onClick={openNewest}>
              {t('delegation.openLatest', { version: newest.version })}
            </Button>
          }
        >
          {t('delegation.olderVersion')}
        </Callout>
      )}
      {isOlder && mayDecide && draft && <UnsentDraft draft={draft} />}
      {snapshot.summary && <MarkdownRenderer content={snapshot.summary} headingOffset={2} />}
      <DeliveryPreview delivery={delivery} place={place} />
    </Detail>
  )
}
