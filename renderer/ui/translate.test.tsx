/*
 * Checks the translate field against a faked cloud: which address it calls for the page it is on,
 * what it sends and reports, and what becomes of text typed during a call. Answers are queued
 * before the click that uses them, and the tests then wait for a callback or an input to show the
 * result.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter, Route, Routes } from 'react-router'
import { expect, it, vi } from 'vitest'
import { answer, fakeCloud, jsonOf, sent } from '../../tests/support/api-calls.ts'
import { TranslateField } from './TranslateField.tsx'

fakeCloud()

const field = (
  path: string,
  sourceValue: string,
  report: { onChange(text: string): void; onError(error: unknown): void },
) =>
  render(
    <MemoryRouter initialEntries={[path]}>
      <Routes>
        {['/o/:orgSlug/w/:wsSlug', '/super-admin'].map((route) => (
          <Route
            key={route}
            path={route}
            element={<TranslateField value="" sourceValue={sourceValue} sourceLang="fr" targetLang="en" {...report} />}
          />
        ))}
      </Routes>
    </MemoryRouter>,
  )

it.each([
  ['/o/acme/w/studio', '/orgs/acme/workspaces/studio/ai/translate'],
  ['/super-admin', '/admin/communications/translate'],
])('translates on %s through %s', async (page, address) => {
  const report = { onChange: vi.fn(), onError: vi.fn() }
  answer({ body: { translated: ' Hello ' } })
  field(page, ' Bonjour ', report)
  fireEvent.click(screen.getByRole('button', { name: 'Translate from FR' }))
  await waitFor(() => expect(report.onChange).toHaveBeenCalledWith(' Hello '))
  // Both cases read the first entry, so the record has to start empty for each of them.
  expect(sent[0]!.path).toBe(address)
  // The source is trimmed on its way out, while the translation above arrives with its blanks.
  expect(jsonOf(sent[0]!)).toEqual({ text: 'Bonjour', from: 'fr', to: 'en' })

  // An answer of blanks counts as a failure: it reaches onError, and the one onChange call is
  // still that of the first answer.
  answer({ body: { translated: '  ' } })
  fireEvent.click(screen.getByRole('button'))
  await waitFor(() => expect(report.onError.mock.calls[0]![0]).toHaveProperty('name', 'UserFacingError'))
  expect(report.onChange).toHaveBeenCalledOnce()
})

it('has nothing to translate in blanks', () => {
  field('/super-admin', '  ', { onChange() {}, onError() {} })
  expect(screen.getByRole<HTMLButtonElement>('button').disabled).toBe(true)
})

it('loses nothing that is typed while it translates', async () => {
  // The change handler spreads the form of its own render. A field that held on to the handler
  // from the click would put Bonjour back over the longer text, so it has to call the newest one.
  function Form() {
    const [form, setForm] = useState({ fr: 'Bonjour', en: '' })
    return (
      <MemoryRouter>
        <input aria-label="French" value={form.fr} onChange={(event) => setForm({ ...form, fr: event.target.value })} />
        <TranslateField
          label="English"
          value={form.en}
          sourceValue={form.fr}
          sourceLang="fr"
          targetLang="en"
          onChange={(en) => setForm({ ...form, en })}
        />
      </MemoryRouter>
    )
  }
  answer({ body: { translated: 'Hello' } })
  render(<Form />)
  const [french, english] = ['French', 'English'].map((name) => screen.getByLabelText<HTMLInputElement>(name))
  fireEvent.click(screen.getByRole('button'))
  // The target can't be edited during the call, as the answer replaces its text.
  expect(english!.readOnly).toBe(true)
  fireEvent.change(french!, { target: { value: 'Bonjour à tous' } })
  await waitFor(() => expect(english!.value).toBe('Hello'))
  expect([french!.value, english!.readOnly]).toEqual(['Bonjour à tous', false])
})
