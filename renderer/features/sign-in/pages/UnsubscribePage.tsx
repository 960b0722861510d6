import { useMutation, useQuery } from '@tanstack/react-query'
import { confirmUnsubscribe, fetchUnsubscribeInfo } from '../../../api/communications.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Loader } from '../../../ui/LogoLoader.tsx'
import { Card } from '../components/Card.tsx'
import type { PageProps } from '../frame/shown-address.ts'

function useSubscription(token: string) {
  const { data, isPending, isError } = useQuery({
    queryKey: ['unsubscribe', token],
    queryFn: () => fetchUnsubscribeInfo(token),
  })
  const confirmation = useMutation({ mutationFn: () => confirmUnsubscribe(token) })
  const status = () => {
    if (isPending || confirmation.isPending) return 'loading'
    if (isError || confirmation.isError || !data.valid) return 'error'
    if (confirmation.data) return confirmation.data.ok ? 'done' : 'error'
    return data.subscribed === false ? 'done' : 'ready'
  }
  return { status: status(), confirm: confirmation.mutate }
}

function Subscription({ token }: { token: string }) {
  const t = useText()
  const { status, confirm } = useSubscription(token)
  if (status === 'loading') return <Loader size="sm" className="py-4" />
  if (status === 'error') return <p role="alert">{t('unsubscribe.error')}</p>
  if (status === 'done') return <p role="status">{t('unsubscribe.success')}</p>
  return (
    <>
      <p>{t('unsubscribe.description')}</p>
      <Button size="lg" className="w-full" onClick={() => confirm()}>
        {t('unsubscribe.confirm')}
      </Button>
    </>
  )
}

export function UnsubscribePage({ address }: PageProps) {
  const t = useText()
  const token = new URLSearchParams(address.search).get('token') ?? ''
  return (
    <Card className="text-center text-md text-muted text-pretty">
      <h1 className="text-xl font-semibold tracking-tight text-ink">{t('unsubscribe.title')}</h1>
      <Subscription key={token} token={token} />
    </Card>
  )
}
