/*
 * Shows whether a mail subscription can be ended by the token in the link, and ends it on request.
 * A query fetches the state of the link and a mutation confirms the unsubscribing; useSubscription
 * folds both into one status that selects the mark and the text. Opening the page only reads, and
 * the change waits for the button.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, Link2Off, Mail } from 'lucide-react'
import { confirmUnsubscribe, fetchUnsubscribeInfo } from '../../../api/communications.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Loader } from '../../../ui/LogoLoader.tsx'
import { Card } from '../components/Card.tsx'
import { Mark } from '../components/Mark.tsx'
import type { PageProps } from '../frame/shown-address.ts'

const WORDS = 'text-md leading-relaxed text-muted text-pretty'

/**
 * The keys double as the type of the status, so a new status needs its mark here before it
 * compiles.
 */
const MARKS = {
  loading: <Mark icon={<Mail />} />,
  ready: <Mark icon={<Mail />} />,
  done: <Mark icon={<CircleCheck />} hue="success" />,
  error: <Mark icon={<Link2Off />} hue="failure" />,
}

function useSubscription(token: string) {
  // The token is part of the key, so the cached answer for one link is not shown for another.
  const { data, isPending, isError } = useQuery({
    queryKey: ['unsubscribe', token],
    queryFn: () => fetchUnsubscribeInfo(token),
  })
  const confirmation = useMutation({ mutationFn: () => confirmUnsubscribe(token) })
  const status = (): keyof typeof MARKS => {
    // Pending is tested first: once neither pending nor error holds for the query, data is certain
    // to be there for the checks below.
    if (isPending || confirmation.isPending) return 'loading'
    if (isError || confirmation.isError || !data.valid) return 'error'
    // The answer to the confirmation outranks the fetched data, which still describes the time
    // before the click. An answer with a falsy ok shows the error, although the request itself
    // succeeded.
    if (confirmation.data) return confirmation.data.ok ? 'done' : 'error'
    // Someone already unsubscribed sees the success text at once. The strict comparison means that
    // a missing value still offers the button.
    return data.subscribed === false ? 'done' : 'ready'
  }
  return { status: status(), confirm: confirmation.mutate }
}

function Subscription({ token }: { token: string }) {
  const t = useText()
  const { status, confirm } = useSubscription(token)
  return (
    <Card className="justify-items-center text-center">
      {MARKS[status]}
      <h1 className="text-xl font-semibold tracking-tight">{t('unsubscribe.title')}</h1>
      {status === 'loading' && <Loader size="sm" />}
      {status === 'ready' && (
        <>
          <p className={WORDS}>{t('unsubscribe.description')}</p>
          <Button size="lg" className="w-full" onClick={() => confirm()}>
            {t('unsubscribe.confirm')}
          </Button>
        </>
      )}
      {status === 'done' && (
        <p role="status" className={WORDS}>
          {t('unsubscribe.success')}
        </p>
      )}
      {status === 'error' && (
        <p role="alert" className={WORDS}>
          {t('unsubscribe.error')}
        </p>
      )}
    </Card>
  )
}

export function UnsubscribePage({ address }: PageProps) {
  const token = new URLSearchParams(address.search).get('token') ?? ''
  // The key remounts the component when the token changes. Otherwise the finished mutation of the
  // earlier link would remain and show its result for the new one.
  return <Subscription key={token} token={token} />
}
