/*
 * Tests sorting and filtering on three documents, comparing their joined ids so that order and
 * content are checked together.
 */
import { expect, it } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { filterDocuments, NO_FILTER, sortDocuments, type DocumentFilter } from './listed.ts'

/**
 * 'a' and 'c' share date and type, which shows that ties keep their order. 'b' has no title and
 * sorts as 'Sans titre', between 'Été' and 'Zone'.
 */
const ALL = [
  { id: 'a', title: 'Zone', docType: 'spec', contextType: 'project', tags: ['shop'], updatedAt: '2026-01-02' },
  { id: 'b', title: '', docType: 'note', contextType: 'workspace', tags: [], updatedAt: '2026-01-03' },
  { id: 'c', title: 'Été à deux', docType: 'spec', contextType: 'workspace', tags: ['a b'], updatedAt: '2026-01-02' },
] as unknown as Document[]
const ids = (documents: Document[]) => documents.map(({ id }) => id).join('')

it.each([
  ['updated', 'bac'],
  ['title', 'cba'],
  ['type', 'bac'],
] as const)('sorts by %s', (sort, expected) => {
  expect(ids(sortDocuments(ALL, sort, 'fr-FR', 'Sans titre'))).toBe(expected)
})

// 'sho' finds 'a' through its tag 'shop', not its title.
it.each<[Partial<DocumentFilter>, string]>([
  [{ search: '  ' }, 'abc'],
  [{ search: 'ÉTÉ' }, 'c'],
  [{ search: 'a ' }, 'c'],
  [{ search: 'sho' }, 'a'],
  [{ docType: 'spec' }, 'ac'],
  [{ docType: 'spec', context: 'workspace' }, 'c'],
])('%j leaves %s', (filter, expected) => {
  expect(ids(filterDocuments(ALL, { ...NO_FILTER, ...filter }))).toBe(expected)
})
