import type { DelegationItem } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import type { OpenItem } from '../data/reply.ts'
import { wordsOf } from '../logic/item-words.ts'
import { delegationSourcePath } from '../logic/source-path.ts'
import { Dot, type Arrival } from './Detail.tsx'
import { nameOf } from './looks.ts'

export interface ItemDetailProps extends OpenItem {
  arrival: Arrival
}

export const useItemTitle = () => {
  const t = useText()
  return (item: DelegationItem) => wordsOf(item, t).title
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
    source: item.kind === 'proposal' && !item.projectId ? undefined : delegationSourcePath(place.wsBase, item),
    error: decisions.outcome?.error,
  }
}
