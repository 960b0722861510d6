/*
 * Tests the shelf that lists, searches and places entries, and the width rules of the sidebar. One
 * small tree of folders and documents serves the shelf tests, with broken parents put in on
 * purpose. The drag test is a single sequence: each step depends on the state left by the one
 * before.
 */
import { expect, it } from 'vitest'
import type { DocumentFolder } from '../../../../api/document-folders.ts'
import type { Document } from '../../../../api/documents.ts'
import { createShelf } from '../../data/shelf.ts'
import { clampSidebarWidth, sizeAfterKey, startSidebarDrag } from './width.ts'

/**
 * Name and title equal the id, so searches and expected results can be read from the ids alone.
 */
const folder = (id: string, parentId: string | null = null, fields: Partial<DocumentFolder> = {}) =>
  ({ id, name: id, parentId, order: 0, contextId: 'project', ...fields }) as DocumentFolder
const document = (id: string, folderId: string | null = null, fields: Partial<Document> = {}) =>
  ({ id, title: id, folderId, tags: [], contextId: 'project', updatedAt: '2026-01-01', ...fields }) as Document

/**
 * "lost" names a parent that is not in the list, and "a" and "b" are each other's parent. All
 * three are still expected at the top level.
 */
const FOLDERS = [
  folder('research'),
  folder('interviews', 'research'),
  folder('lost', 'kept from me'),
  folder('a', 'b'),
  folder('b', 'a'),
]
const DOCUMENTS = [
  document('plan', null, { updatedAt: '2026-01-03' }),
  document('report', 'research', { tags: ['Checkout'], sharedWithMe: true }),
  document('call with Nora', 'interviews', { updatedAt: '2026-01-05', description: 'about the checkout' }),
  document('secret', 'kept from me'),
  document('circled', 'a'),
  document('readme'),
]
/**
 * "readme" is passed as the third argument too, and none of the expected lists below contains it.
 */
const shelf = createShelf(DOCUMENTS, FOLDERS, 'readme', 'en')
const idsAt = (location: string, search?: string) => {
  const { folders, documents } = shelf.listed(location, search)
  return [folders, documents].map((entries) => entries.map(({ id }) => id).join(' '))
}

// Search ignores case and outer spaces and looks at tags and descriptions: " CHECKOUT " finds the
// report by its tag and the call by its description. Both lie in folders, so the same search under
// "unfiled" finds nothing. "recent" runs from the newest date down; the three documents of equal
// date follow by title.
it.each([
  // What lies in a folder out of reach, or in one that lies in itself, can still be found.
  ['all', '', 'a b lost research', 'plan secret'],
  ['unfiled', '', 'a b lost research', 'plan secret'],
  ['unfiled', 'checkout', '', ''],
  ['research', '', 'interviews', 'report'],
  ['a', '', '', 'circled'],
  ['recent', '', '', 'call with Nora plan circled report secret'],
  ['shared', '', '', 'report'],
  ['all', ' CHECKOUT ', '', 'call with Nora report'],
  ['all', 'interv', 'interviews', ''],
  ['research', 'plan', '', ''],
  ['media', '', '', ''],
])('%s, searched for "%s", shows "%s" and "%s"', (location, search, folders, documents) =>
  expect(idsAt(location, search)).toEqual([folders, documents]),
)

it('knows the way to a folder, and which folder finds room in which', () => {
  expect(shelf.pathTo('interviews').map(({ id }) => id)).toEqual(['research', 'interviews'])
  const [research, interviews, lost] = FOLDERS
  const elsewhere = document('elsewhere', null, { contextId: 'board' })
  // Refused in turn: a folder into its own child, a folder into itself, "lost" to the top where it
  // is already listed, and a document whose contextId differs from the folder's.
  expect([
    shelf.fits(research!, 'interviews'),
    shelf.fits(lost!, 'lost'),
    shelf.fits(lost!, null),
    shelf.fits(elsewhere, 'research'),
  ]).toEqual([false, false, false, false])
  expect([shelf.fits(interviews!, null), shelf.fits(lost!, 'research'), shelf.fits(DOCUMENTS[0]!, 'research')]).toEqual(
    [true, true, true],
  )
})

// The number is an index into DOCUMENTS. The report, 1, stays in "recent" and "shared" but from
// "all" leads to its folder; the plan, 0, is not shared and so falls back to "all".
it.each([
  ['all', 1, 'research'],
  ['recent', 1, 'recent'],
  ['shared', 1, 'shared'],
  ['shared', 0, 'all'],
  ['unfiled', 0, 'unfiled'],
  ['media', 3, 'all'],
])('from %s, document %i shows at %s', (now, at, location) =>
  expect(shelf.locationOf(DOCUMENTS[at]!, now)).toBe(location),
)

it('folds the list at the second narrow move, or when it is let go there, and unfolds it again', () => {
  expect([1000, 100, 319.6].map(clampSidebarWidth)).toEqual([560, 240, 320])
  // The edge starts at 420 - 100 = 320, so the offset is 0. Moving to 350 gives 250, the first
  // narrow move; 349 is the second and folds.
  const drag = startSidebarDrag({ width: 320, isCollapsed: false }, 100, 420)
  expect(drag.move(350)).toEqual({ width: 250, isCollapsed: false })
  expect(drag.end(390)).toEqual({ width: 320, isCollapsed: true })
  expect(drag.move(349)).toEqual({ width: 320, isCollapsed: true })
  // Folding at 349 made that point count as 40. So 355 counts as 46, not yet past 48, while 360
  // counts as 51 and unfolds. From there 360 counts as 320, and 400 as 360.
  expect(drag.move(355)).toBeUndefined()
  expect(drag.move(360)).toEqual({ width: 320, isCollapsed: false })
  expect(drag.move(400)).toEqual({ width: 360, isCollapsed: false })
  expect(drag.end(400)).toBeUndefined()
})

// 316 - 16 = 300 just reaches the folding width, 320 - 16 = 304 does not, and 550 + 16 = 566 is
// held at 560.
it.each([
  ['ArrowLeft', 316, false, { width: 320, isCollapsed: true }],
  ['ArrowLeft', 320, false, { width: 304, isCollapsed: false }],
  ['ArrowRight', 550, false, { width: 560, isCollapsed: false }],
  ['ArrowRight', 320, true, { width: 320, isCollapsed: false }],
  ['ArrowLeft', 320, true, undefined],
])('%s at %i px (folded: %s)', (key, width, isCollapsed, expected) =>
  expect(sizeAfterKey(key, { width, isCollapsed })).toEqual(expected),
)
