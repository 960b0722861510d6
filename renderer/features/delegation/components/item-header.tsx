import type { DelegationItem } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import type { OpenItem } from '../data/reply.ts'
import { delegationSourcePath } from '../logic/source-path.ts'
import { parseBlockerFailure } from '../../missions/public.ts'
import { Dot, type Arrival } from './Detail.tsx'
import { nameOf } from './looks.ts'

export interface ItemDetailProps extends OpenItem {
  arrival: Arrival
}

/** An item that no agent can take, or that tells of a failure, says so instead of the title that the cloud gave it. */
export const useItemTitle = () => {
  const t = useText()
  return ({ systemCode, title, details }: DelegationItem) => {
    if (systemCode === 'no_available_agent') return t('delegation.agentRequired')
    return parseBlockerFailure(title, details) ? t('card.attention.failure.agentFailed') : title
  }
}

/** What the frame of every item says. */
export function useItemHeader({ item, place, decisions, arrival }: ItemDetailProps) {
  const titleOf = useItemTitle()
  return {
    ...arrival,
    overline: (
      <>
        {item.projectName && (
          <>
            <span>{item.projectName}</span>
            <Dot />
          </>
        )}
        <span>{nameOf('kind', item.kind)}</span>
      </>
    ),
    title: titleOf(item),
    source: delegationSourcePath(place.wsBase, item),
    error: decisions.outcome?.error,
  }
}
