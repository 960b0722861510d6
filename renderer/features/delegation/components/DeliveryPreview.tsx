/*
 * Puts together the body of a delivery: its artifacts, the remaining work, a warning about the
 * capture, the verification and the feedback. Sections with nothing in them are left out, except
 * for the artifacts and the verification, which are rendered in any case.
 */
import type { DelegationDelivery } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { unsaidTitle } from '../../missions/public.ts'
import type { Place } from '../data/place.ts'
import { Artifacts } from './Artifacts.tsx'
import { History, Verification } from './Checks.tsx'

/** The work itself, what is left of it, and how far it was checked. */
export function DeliveryPreview({ delivery, place }: { delivery: DelegationDelivery; place: Place }) {
  const t = useText()
  const { remainingWork, captureWarnings } = delivery.snapshot
  // Some entries stand for a text of the app: if unsaidTitle finds a key for one, it is
  // translated. Other entries are shown in their own words.
  const wordsOf = (work: string) => {
    const unsaid = unsaidTitle(work)
    return unsaid ? t(unsaid) : work
  }
  return (
    <>
      <Artifacts delivery={delivery} place={place} />
      {remainingWork.length > 0 && (
        <section className="text-sm">
          <h3 className="font-semibold">{t('delegation.remainingWork')}</h3>
          <ul className="mt-1.5 grid list-disc gap-1 pl-5 text-muted select-text marker:text-faint">
            {remainingWork.map((work) => (
              <li key={work}>{wordsOf(work)}</li>
            ))}
          </ul>
        </section>
      )}
      {captureWarnings.length > 0 && <p className="text-sm text-warning">{t('delegation.captureWarning')}</p>}
      <div>
        <Verification delivery={delivery} />
        {delivery.feedback.length > 0 && <History delivery={delivery} />}
      </div>
    </>
  )
}
