/*
 * Drives the workspace form and the delete dialog through labels, buttons and visible text, while
 * a fake cloud answers the requests. The workspace form is rendered before each test with 'Studio'
 * as its source, so the set-up choice stands at 'import' from the start. The last test renders the
 * delete dialog in addition to it.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { answer, fakeCloud, jsonOf, sent } from '../../../tests/support/api-calls.ts'
import { text } from '../../core/i18n.ts'
import { CreateWorkspaceModal } from './CreateWorkspaceModal.tsx'
import { docDeleteItemsText, DocumentDeleteDialog } from './DocumentDeleteDialog.tsx'

fakeCloud()

const onCreated = vi.fn()
const field = (key: 'common.name' | 'common.slug') => screen.getByLabelText<HTMLInputElement>(text(key))
const type = (key: 'common.name' | 'common.slug', value: string) => fireEvent.change(field(key), { target: { value } })
const create = () => fireEvent.click(screen.getByRole('button', { name: text('common.create') }))

beforeEach(() => {
  onCreated.mockClear()
  // What one test leaves in the session storage must not fill the form of the next.
  sessionStorage.clear()
  const source = { id: 'w1', name: 'Studio' }
  render(
    <CreateWorkspaceModal isOpen onClose={() => {}} orgSlug="acme" sourceWorkspace={source} onCreated={onCreated} />,
  )
})

it('proposes an address until somebody writes their own', () => {
  type('common.name', 'Équipe Nord & Sud')
  expect(field('common.slug').value).toBe('equipe-nord-sud')
  // The space at the end becomes a dash that stays while typing, so that another word can follow;
  // leaving the field takes it off. From here on the address is the person's own, and the later
  // name 'Another' leaves it alone.
  type('common.slug', 'Mon Espace ')
  expect(field('common.slug').value).toBe('mon-espace-')
  fireEvent.blur(field('common.slug'))
  type('common.name', 'Another')
  expect(field('common.slug').value).toBe('mon-espace')
})

it('refuses a short address by itself, keeps what the cloud refuses, and hands over what it creates', async () => {
  type('common.name', 'x')
  // The name 'x' has given the address 'x', which counts as complete but is too short, so the form
  // itself refuses it and nothing is sent.
  create()
  screen.getByText(text('orgSettings.address.error.tooShort'))
  expect(document.activeElement).toBe(field('common.slug'))
  expect(sent).toHaveLength(0)

  type('common.slug', 'taken')
  const read = () => []
  // The first attempt to create gets a 500 and the second gets the workspace.
  answer({ status: 500, body: {}, read }, { body: { slug: 'taken' }, read })
  create()
  await screen.findByText(text('api.error.serverError'))
  expect(field('common.name').value).toBe('x')
  create()
  await waitFor(() => expect(onCreated).toHaveBeenCalledWith({ slug: 'taken' }, 'import'))
  // Nobody touched the set-up cards, so the request carries 'import' and the id of the source.
  expect(jsonOf(sent.at(-1)!)).toEqual({ name: 'x', slug: 'taken', setupMode: 'import', copyFromWorkspaceId: 'w1' })
})

it('says what a project still holds, and stays open when deleting fails', async () => {
  expect([docDeleteItemsText(3, 0), docDeleteItemsText(0, 2), docDeleteItemsText(1, 2)]).toEqual([
    '3 documents',
    '2 folders',
    '1 document and 2 folders',
  ])
  const onClose = vi.fn()
  const onError = vi.fn()
  // These words must not reach the person: onError is expected to get the general text instead.
  const fail = () => Promise.reject(new Error('raw words of a server'))
  render(
    <DocumentDeleteDialog
      isOpen
      onClose={onClose}
      documentCount={3}
      contextLabel="Alpha"
      onArchive={fail}
      onDelete={() => Promise.resolve()}
      onError={onError}
    />,
  )
  fireEvent.click(screen.getByText(text('docDelete.archiveDocs')))
  await waitFor(() => expect(onError).toHaveBeenCalledWith(text('common.error')))
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.click(screen.getByText(text('docDelete.deletePermanently')))
  await waitFor(() => expect(onClose).toHaveBeenCalled())
})
