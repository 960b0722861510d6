/*
 * Draws a row of coloured tags, and no wrapper at all for a card without labels.
 */
import { useText } from '../../../core/i18n.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'

interface Props {
  /**
   * Needs the labels themselves with name and colour, not just their ids.
   */
  labels: readonly { id: string; name: string; color: string }[]
}

/** The labels of a card, each in its own colour. */
export function CardLabels({ labels }: Props) {
  const t = useText()
  return (
    labels.length > 0 && (
      <div className="flex flex-wrap gap-1">
        {labels.map(({ id, name, color }) => (
          <Tag key={id} hue={color as `#${string}`}>
            {name || t('common.untitled')}
          </Tag>
        ))}
      </div>
    )
  )
}
