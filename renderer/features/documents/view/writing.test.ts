import { describe, expect, it, vi } from 'vitest'
import { uploadEmbeddedImages } from './embedded-images.ts'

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
