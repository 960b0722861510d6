/*
 * Follows the list of open files through opening, filling and closing. Each openTab call gets its
 * own reading number, and fillTab uses that number to find the tab an answer belongs to.
 */
import { expect, test } from 'vitest'
import { closeTab, fillTab, NO_FILES, openTab, type OpenFiles } from './file-tabs.ts'

const pathsOf = ({ tabs, activePath }: OpenFiles) => [...tabs.map(({ path }) => path), `> ${activePath}`]
const read = (text: string) => ({ is: 'read', text }) as const

test('one file has one tab, however somebody refers to it', () => {
  let files = openTab(NO_FILES, 'src/app.ts:12:4', 1)
  files = openTab(files, './src/app.ts', 2)
  files = openTab(files, '`src/app.ts#L3-L9`', 3)
  expect(pathsOf(files)).toEqual(['src/app.ts', '> src/app.ts'])
  // Nothing is left of this reference after normalizing, so the very same object comes back.
  expect(openTab(files, ' `` ', 4)).toBe(files)

  // The bare name is found at the place that has a tab already.
  files = openTab(files, 'app.ts', 5)
  expect(pathsOf(files)).toEqual(['src/app.ts', 'app.ts', '> app.ts'])
  // Reading 5 turns out to be src/app.ts, which reading 1 holds already: the newer tab goes and
  // the older one comes to the front.
  files = fillTab(files, 5, read('second'), 'src/app.ts')
  expect(pathsOf(files)).toEqual(['src/app.ts', '> src/app.ts'])
  files = fillTab(files, 1, read('first'), 'src/app.ts')
  expect(files.tabs[0]!.file).toEqual(read('first'))
})

test('a late answer fills neither a closed tab nor its successor', () => {
  const closed = closeTab(openTab(NO_FILES, 'a.ts', 1), 'a.ts')
  expect(fillTab(closed, 1, read('old'))).toBe(closed)
  const again = openTab(closed, 'a.ts', 2)
  // The new tab has the same path but reading 2, so the answer to reading 1 leaves it loading.
  expect(fillTab(again, 1, read('old')).tabs[0]!.file).toEqual({ is: 'loading' })
})

test.each([
  ['b', ['a', 'c', '> c']],
  ['c', ['a', 'b', '> b']],
])('closing %s brings its neighbour to the front', (path, left) => {
  // The fourth step opens a path that has a tab, which only makes it the active one before it is
  // closed.
  const three = ['a', 'b', 'c', path].reduce((files, name, at) => openTab(files, name, at), NO_FILES)
  expect(pathsOf(closeTab(three, path))).toEqual(left)
})

test('closing the last file shows the page again', () => {
  expect(closeTab(openTab(NO_FILES, 'a', 1), 'a')).toEqual(NO_FILES)
})
