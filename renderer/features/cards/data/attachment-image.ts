import { useEffect, useEffectEvent, useState } from 'react'
import { getCardAttachmentFile, type CardAttachment } from '../../../api/card-attachments.ts'
import type { CardProject } from './card-context.ts'

export const isImageAttachment = ({ mimeType }: Pick<CardAttachment, 'mimeType'>) =>
  (mimeType as string | undefined)?.startsWith('image/') ?? false

const MOST_AT_ONCE = 3
const waiting: (() => void)[] = []
let running = 0

/** A card with thirty photographs must not ask for all of them at once. */
async function inTurn<Result>(isWanted: () => boolean, work: () => Promise<Result>): Promise<Result | undefined> {
  if (running < MOST_AT_ONCE) running++
  else await new Promise<void>((go) => waiting.push(go))
  try {
    return isWanted() ? await work() : undefined
  } finally {
    // Whoever comes next takes the place over.
    const next = waiting.shift()
    if (next) next()
    else running--
  }
}

/**
 * The address of a picture on a card, which only the page's own fetch may read, for as long as it is shown. Another
 * picture needs a component of its own.
 */
export function useAttachmentImage(
  project: Pick<CardProject, 'orgSlug' | 'wsSlug' | 'projectId'>,
  cardId: string,
  attachmentId: string,
  isWanted: boolean,
) {
  const [image, setImage] = useState<{ url?: string; error?: unknown }>({})
  const read = useEffectEvent(() =>
    getCardAttachmentFile(project.orgSlug, project.wsSlug, project.projectId, cardId, attachmentId),
  )
  useEffect(() => {
    if (!isWanted) return
    let isOver = false
    let url: string | undefined
    const load = async () => {
      try {
        const file = await inTurn(
          () => !isOver,
          () => read(),
        )
        if (!file || isOver) return
        url = URL.createObjectURL(file)
        setImage({ url })
      } catch (error) {
        if (!isOver) setImage({ error })
      }
    }
    void load()
    return () => {
      isOver = true
      if (url) URL.revokeObjectURL(url)
    }
  }, [isWanted])
  return image
}
