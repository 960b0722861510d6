import { describe, expect, it, vi } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { DocumentContentConflictError } from '../../../api/errors.ts'
import { uploadEmbeddedImages } from './embedded-images.ts'
import { createRevisionDesk } from './revision-desk.ts'

describe('pictures that stand in a markdown text', () => {
  const [png, jpg] = ['data:image/png;base64,AAAA', 'DATA:image/JPEG;base64,BBBB']

  it('are moved once each, and the words between them stay', async () => {
    const upload = vi.fn(async (file: File, title: string) => `/media/${file.name}?${title}`)
    const text = `a ![one](${png}) b ![](${png})\n![three](${jpg}) ![out](https://elsewhere.test/x.png) c`
    expect(await uploadEmbeddedImages(text, 'Plan', upload)).toBe(
      'a ![one](/media/Plan-1.png?Plan) b ![](/media/Plan-1.png?Plan)\n![three](/media/Plan-3.jpg?Plan) ![out](https://elsewhere.test/x.png) c',
    )
    expect(upload.mock.calls.map(([file]) => [file.type, file.size])).toEqual([
      ['image/png', 3],
      ['image/jpeg', 3],
    ])
  })

  it('of other kinds stop it', async () => {
    const upload = vi.fn(async () => '')
    await expect(uploadEmbeddedImages('![](data:image/gif;base64,AAAA)', '', upload)).rejects.toThrow('Unsupported')
    expect(upload).not.toHaveBeenCalled()
  })
})

describe('the text of a document', () => {
  /** A stored text that refuses to be overwritten by somebody who hasn't seen it. */
  function cloudWith(content: string) {
    const stored = { content, contentRevision: 1 } as Document
    const write = (words: string) => {
      stored.content = words
      stored.contentRevision++
    }
    return {
      stored,
      write,
      async send(words: string, base: number) {
        if (base !== stored.contentRevision) throw new DocumentContentConflictError(stored.contentRevision, 'u')
        write(words)
        return { ...stored }
      },
      read: async () => ({ ...stored }),
    }
  }

  it('replaces nothing that its writer has not seen', async () => {
    const cloud = cloudWith('')
    const desk = createRevisionDesk(1)
    await desk.save('one', cloud)
    await desk.save('one two', cloud)
    cloud.write('theirs')
    await expect(desk.save('mine', cloud)).rejects.toThrow(DocumentContentConflictError)
    const send = vi.spyOn(cloud, 'send')
    await expect(desk.save('mine, longer', cloud)).rejects.toThrow(DocumentContentConflictError)
    expect(send).not.toHaveBeenCalled()
    expect(cloud.stored.content).toBe('theirs')
    desk.settle(cloud.stored.contentRevision)
    await desk.save('mine, longer', cloud)
    expect(cloud.stored.content).toBe('mine, longer')
  })

  it('is saved when only the answer was lost', async () => {
    const cloud = cloudWith('')
    const desk = createRevisionDesk(1)
    cloud.write('mine')
    await desk.save('mine', cloud)
    await desk.save('next', cloud)
    expect(cloud.stored.content).toBe('next')
  })
})
