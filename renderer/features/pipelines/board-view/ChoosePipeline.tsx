/*
 * Loads the workflows that may be assigned to this board and offers them in a select, with a
 * button that links the chosen one through `onLink`. Creating is left to the caller through
 * `onCreate`. If loading fails, a callout with a retry takes the place of the select and its
 * buttons, while the create button stays.
 */
import { useQuery } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { listAssignablePipelines } from '../../../api/pipelines.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  projectId: string
  scopeId: string
  /**
   * Undefined takes the create button away, as for people who may not create workflows.
   */
  onCreate: (() => void) | undefined
  /**
   * Has to deal with its own failures and resolve: `link` ends the busy state after the await, so
   * a rejection would leave the button disabled.
   */
  onLink(pipelineId: string): Promise<void>
}

/** Makes a workflow for the view, or takes one that may be used on its board. */
export function ChoosePipeline({ orgSlug, wsSlug, projectId, scopeId, onCreate, onLink }: Props) {
  const t = useText()
  // The empty string means no choice yet and is the value of the first option; the link button
  // stays disabled with it.
  const [chosen, setChosen] = useState('')
  const [isLinking, setLinking] = useState(false)
  const where = { projectId, scopeId }
  // The board is part of the key, so each one has its own cached list. `refetchOnMount` asks again
  // at every mount, even when the cached list still counts as fresh.
  const list = useQuery({
    queryKey: ['assignable-pipelines', orgSlug, wsSlug, where, 'view'],
    queryFn: () => listAssignablePipelines(orgSlug, wsSlug, where),
    refetchOnMount: 'always',
  })
  // Busy from the click until `onLink` settles, which keeps a second click from linking twice.
  const link = async () => {
    setLinking(true)
    await onLink(chosen)
    setLinking(false)
  }
  return (
    <div className="grid w-96 max-w-full gap-3 text-left">
      {onCreate && <Button onClick={onCreate}>{t('pipelines.scope.create')}</Button>}
      {list.error ? (
        <RetryCallout onRetry={() => list.refetch()} isRetrying={list.isFetching}>
          {safeErrorMessage(list.error, t('pipelines.scope.loadFailed'))}
        </RetryCallout>
      ) : (
        <div className="flex items-center gap-2">
          <SelectField
            className="flex-1"
            ariaLabel={t('pipelines.scope.selectExisting')}
            placeholder={t(list.isPending ? 'common.loading' : 'pipelines.scope.selectExisting')}
            disabled={list.isPending}
            value={chosen}
            options={[
              { value: '', label: t('pipelines.scope.selectExisting') },
              ...(list.data ?? []).map(({ id, name, description, enabled }) => ({
                value: id,
                label: name,
                ...(description && { description }),
                ...(!enabled && { badge: t('common.disabled') }),
              })),
            ]}
            onChange={setChosen}
          />
          <IconButton
            icon={<RefreshCw className={list.isFetching ? 'animate-spin' : ''} />}
            label={t('common.refresh')}
            onClick={() => void list.refetch()}
          />
          <Button variant="secondary" disabled={!chosen || isLinking} aria-busy={isLinking} onClick={() => void link()}>
            {isLinking && <Spinner />}
            {t('pipelines.scope.linkExisting')}
          </Button>
        </div>
      )}
    </div>
  )
}
