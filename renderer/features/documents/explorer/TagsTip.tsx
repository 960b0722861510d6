import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface Props {
  title: string
  tags: readonly string[]
  /** The title as it is drawn; otherwise on one line. */
  children?: ReactNode
}

/** A title that tells its tags when it is pointed at; without tags, all of itself where it is cut off. */
export function TagsTip({ title, tags, children }: Props) {
  const t = useText()
  const words = children ?? <span className="truncate">{title}</span>
  if (!tags.length)
    return (
      <Tooltip text={title} onlyWhenTruncated className="flex min-w-0">
        {words}
      </Tooltip>
    )
  const label = t('docProperties.sectionTags')
  return (
    <Tooltip
      className="flex min-w-0"
      accessibleLabel={`${title}. ${label}: ${tags.join(', ')}`}
      content={
        <>
          <span className="block">{title}</span>
          <span className="mt-1.5 block border-t border-line pt-1.5 text-3xs font-semibold text-muted uppercase">
            {label}
          </span>
          <span className="mt-1 flex flex-wrap gap-1">
            {tags.map((tag, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- a tag may stand there twice
              <span key={at} className="rounded-xs bg-press px-1.5 py-0.5 text-2xs">
                {tag}
              </span>
            ))}
          </span>
        </>
      }
    >
      {words}
    </Tooltip>
  )
}
