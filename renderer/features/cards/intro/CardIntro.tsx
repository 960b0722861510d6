import { Tag } from '../../../ui/layout/Tag.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { useCardDetail } from '../detail/card-context.ts'
import { normalizeIfStructured } from '../logic/description.ts'

/** What a card is called and what it is about. */
export function CardIntro() {
  const { card, project } = useCardDetail()
  const labels = project.labels.filter(({ id }) => card.labelIds.includes(id))
  return (
    <div className="grid gap-2">
      {labels.length > 0 && (
        <div className="flex flex-wrap gap-1">
          {labels.map(({ id, name, color }) => (
            <Tag key={id} hue={color as `#${string}`}>
              {name}
            </Tag>
          ))}
        </div>
      )}
      <h3 className="text-xl leading-7 font-semibold wrap-anywhere">{card.title}</h3>
      {card.description.trim() && (
        <MarkdownRenderer content={normalizeIfStructured(card.description)} headingOffset={3} />
      )}
    </div>
  )
}
