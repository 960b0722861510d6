import { getDocument, updateDocument, type Document } from '../../../api/documents.ts'
import { isSame } from '../../../core/is-same.ts'
import { oneByOne } from '../../../core/one-by-one.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import type { Unsent } from '../../../ui/forms/outbox.ts'

export type TagPlace = readonly [orgSlug: string, wsSlug: string, documentId: string]

const inTurn = oneByOne()

/** One change after the other, each laid over the tags that the document has by now: others change them, too. */
export function changeTags(at: TagPlace, change: (tags: readonly string[]) => readonly string[]): Promise<Document> {
  const read = () => getDocument(...at)
  const isDone = ({ tags }: Document) => isSame(change(tags), tags)
  const work = async () => {
    const newest = await read()
    return isDone(newest) ? newest : updateDocument(...at, { tags: [...change(newest.tags)] })
  }
  return inTurn(at.join('/'), () => changeOnce(work, { read, isDone }))
}

export const withTag = (tag: string) => (tags: readonly string[]) => (tags.includes(tag) ? tags : [...tags, tag])
export const withoutTag = (tag: string) => (tags: readonly string[]) => tags.filter((other) => other !== tag)

export default ({ at, input }: Unsent<string, TagPlace>) => changeTags(at!, withTag(input))
