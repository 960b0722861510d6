import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import {
  fetchDelegationPreferences,
  updateDelegationPreferences,
  type DelegationPreferences,
} from '../../../api/delegation.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { inboxKey, type Place } from '../data/place.ts'
import { Failed, Waiting } from './Placeholders.tsx'

const CHANNELS = ['actionEmail', 'digestEmail', 'desktop'] as const

interface Props {
  id: string
  place: Place
  onSaved(): void
  onClose(): void
}

/** How the person wants to hear that somebody waits. */
export function Preferences({ id, place, onSaved, onClose }: Props) {
  const t = useText()
  const queries = useQueryClient()
  const queryKey = [...inboxKey(place), 'preferences']
  const { data, error, isFetching, refetch } = useQuery({
    queryKey,
    queryFn: () => fetchDelegationPreferences(place),
    staleTime: Infinity,
  })
  const change = useMutation({
    mutationFn: (changes: Partial<DelegationPreferences>) => updateDelegationPreferences(place, changes),
    onMutate: () => queries.cancelQueries({ queryKey }),
    onSuccess(saved) {
      queries.setQueryData(queryKey, saved)
      onSaved()
    },
  })
  const failure = change.error ?? error
  return (
    <section id={id} aria-labelledby={`${id}-title`} className="border-b border-line bg-surface px-4 py-4">
      <header className="flex items-center justify-between">
        <h2 id={`${id}-title`} className="font-semibold">
          {t('delegation.preferences')}
        </h2>
        <IconButton icon={<X />} label={t('common.close')} size="sm" tooltip={false} onClick={onClose} />
      </header>
      {failure && !isFetching && (
        <Failed
          text={safeErrorMessage(failure, t('delegation.requestError'))}
          onRetry={() => {
            change.reset()
            return refetch()
          }}
        />
      )}
      {data ? (
        <div className="mt-2 flex flex-wrap gap-x-8 gap-y-3">
          {CHANNELS.map((channel) => (
            <Toggle
              key={channel}
              label={t(`delegation.preference.${channel}`)}
              checked={data[channel]}
              disabled={change.isPending}
              onChange={(next) => change.mutate({ [channel]: next })}
            />
          ))}
        </div>
      ) : (
        isFetching && <Waiting text={t('common.loading')} />
      )}
    </section>
  )
}
