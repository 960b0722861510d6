/*
 * Fills the media library of each place with 66 pictures made from a small painted set. Six colour
 * pairs in three sizes give 18 images, which are reused in turn, while title, source, project,
 * card and date are derived from the running number. The painted buffers are kept at module level
 * and shared by later calls.
 */
import { files } from '../server/files.ts'
import { addMedia } from '../documents/media.ts'
import { paint } from '../server/pictures.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow } from './ids.ts'
import { PLACES, seedId } from './plan.ts'

const SIGHTS = {
  en: ['Harbour at noon', 'Morning over the hills', 'Market square', 'Workshop', 'Shop window', 'First snow'],
  fr: ['Port à midi', 'Matin sur les collines', 'Place du marché', 'Atelier', 'Vitrine', 'Première neige'],
}
const COLOURS = [
  [
    [176, 214, 240],
    [38, 92, 128],
  ],
  [
    [250, 214, 165],
    [120, 72, 66],
  ],
  [
    [206, 232, 210],
    [44, 104, 82],
  ],
  [
    [228, 214, 246],
    [86, 70, 140],
  ],
  [
    [248, 208, 214],
    [130, 54, 84],
  ],
  [
    [226, 232, 240],
    [84, 98, 118],
  ],
] as const
const SIZES = [
  [360, 240],
  [240, 240],
  [240, 360],
] as const
const COUNT = 66

/** Painted once, for all clouds of a process. */
let pictures: Buffer[] | undefined

/** Enough pictures for a second page; every third is generated, every fifth lies on a card. */
const sow: Seed = (cloud) => {
  pictures ??= COLOURS.flatMap(([from, to]) => SIZES.map(([width, height]) => paint(width, height, from, to)))
  for (const [number, { workspaceId, language, web, app, cards }] of PLACES.entries())
    for (let at = 0; at < COUNT; at++) {
      const bytes = pictures[at % pictures.length]!
      // Sizes vary fastest in the painted list, so three neighbours share a colour pair and a
      // sight. Number 20 wraps to 2 and is still the first sight, number 21 wraps to 3 and is the
      // second. Each language needs as many sights as there are colour pairs.
      const sight = SIGHTS[language][Math.floor((at % pictures.length) / SIZES.length)]!
      const originalName = `${sight.toLowerCase().replaceAll(' ', '-')}-${at + 1}.png`
      const isMade = at % 3 === 2
      // A card takes precedence over the rotation of projects: number 5 would have no project, but
      // lies on the checkout card and so belongs to the web project.
      const card = at % 5 === 0 ? cards.checkout : undefined
      addMedia(cloud, files(cloud).add({ name: originalName, type: 'image/png', bytes }), {
        id: seedId(42 + number, at),
        workspaceId,
        title: `${sight} ${at + 1}`,
        source: isMade ? 'ai_generated' : 'uploaded',
        model: isMade ? 'gpt-image-1' : null,
        projectId: card ? web.id : ([web.id, app.id, null][at % 3] ?? null),
        cardId: card?.id ?? null,
        createdAt: daysFromNow(-Math.floor(at / 3), 18 - (at % 3)),
      })
    }
}
export default sow
