import { listCardAttachments, uploadCardAttachment } from '../../../api/card-attachments.ts'
import { makeOnce, markOfFile } from '../../../ui/forms/made-once.ts'

type CardPlace = readonly [orgSlug: string, wsSlug: string, projectId: string, cardId: string]

/** Puts a file on a card; an answer that got lost puts it there only once. */
export const uploadOnce = (at: CardPlace, file: File) =>
  makeOnce(['file of a card', ...at, markOfFile(file)], () => uploadCardAttachment(...at, file), {
    list: () => listCardAttachments(...at),
    isIt: ({ originalName, size }) => originalName === file.name && size === file.size,
  })
