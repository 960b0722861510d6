/*
 * Checks how a token is found and replaced in plain text, and then the same through the real
 * fields with a simulated keyboard. The first tests call the text functions directly; the later
 * ones render a field in a small form that keeps its value, type into it and read the text back.
 * The texts have to be loaded first, because controls are looked up by their visible names.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { i18nReady, loadTexts } from '../../../core/i18n.ts'
import { CanEditContext } from './reading.tsx'
import { findOpenTokenQuery, insertTemplateToken } from './template-text.ts'
import { TemplateInputField, TemplateTextField } from './TemplateField.tsx'

await i18nReady
await loadTexts('pipelines')

it('sees a value being named just before the caret', () => {
  expect(findOpenTokenQuery('a {{ car')).toEqual({ start: 2, query: 'car', isCertain: true })
  // Of three braces the last two count, so the first one stays in the text.
  expect(findOpenTokenQuery('{{{')).toEqual({ start: 1, query: '', isCertain: true })
  expect(findOpenTokenQuery('{')?.isCertain).toBe(false)
  // A space or a brace behind the name ends the naming, and a hyphen can't be part of it.
  expect(['{{car ', '{{car}', '{{a-', 'car'].map(findOpenTokenQuery)).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
  ])
})

// `|` marks the caret and `[` the start of a selection that ends there.
it.each([
  ['what was begun', 'See {{ ca| now', 'See {{x}}| now'],
  ['the whole token around it', 'See {{card.ti|tle}} now', 'See {{x}}| now'],
  ['a token from its first brace on', 'See {|{card.title}} now', 'See {{x}}| now'],
  ['what is selected', 'See [this| now', 'See {{x}}| now'],
  ['a selection that ends in a token', 'a [b {{c.|d}} e', 'a {{x}}| e'],
  ['nothing that belongs to JSON', '{"a":{"b":"{{ca|"}}', '{"a":{"b":"{{x}}|"}}'],
  ['nothing beside a written one', '{{a}}|{{b}}', '{{a}}{{x}}|{{b}}'],
])('puts a value in the place of %s', (_, marked, result) => {
  const text = marked.replace('[', '').replace('|', '')
  // Measured without the `[`, which would shift it by one: `See [this| now` gives start 4 and end
  // 8 in `See this now`.
  const end = marked.replace('[', '').indexOf('|')
  const start = marked.includes('[') ? marked.indexOf('[') : end
  const { nextValue, cursor } = insertTemplateToken(text, start, end, 'x')
  expect(`${nextValue.slice(0, cursor)}|${nextValue.slice(cursor)}`).toBe(result)
})

function Form({ Field = TemplateTextField, first = '' }: { Field?: typeof TemplateInputField; first?: string }) {
  const [value, setValue] = useState(first)
  return <Field label="Message" steps={[]} value={value} onChange={setValue} />
}
const field = () => screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Message' })

it('offers values as soon as a brace is typed, and takes the first with Enter or Tab', async () => {
  const user = userEvent.setup()
  render(<Form />)
  // `{{` types one brace here, so the field receives `See {{card.t`.
  await user.type(field(), 'See {{{{card.t')
  expect(screen.getByRole('button', { name: '{{card.title}}' })).toBeTruthy()
  // The `!` typed straight after Tab shows that the caret stands behind the inserted token.
  await user.keyboard('{Enter} and {{{{proj{Tab}!')
  expect(field().value).toBe('See {{card.title}} and {{project.name}}!')
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('leaves Enter alone behind a single brace, as in JSON, and where nothing matches', async () => {
  const user = userEvent.setup()
  render(<Form />)
  // The first Enter follows one lone brace, the last a name that matches nothing: both must stay
  // line breaks.
  await user.type(field(), '{{{Enter}"a": 1}{Enter}{{{{nothing{Enter}')
  expect(field().value).toBe('{\n"a": 1}\n{{nothing\n')
})

it('inserts from the button at the end of a field that nobody entered, and goes back to it', async () => {
  const user = userEvent.setup()
  render(<Form Field={TemplateInputField} first="About " />)
  await user.click(screen.getByRole('button', { name: 'Insert a variable' }))
  await user.type(screen.getByRole('searchbox'), 'board{Enter}')
  expect(field().value).toBe('About {{scope.name}}')
  // Goes to whatever has the focus, so the full stop lands in the field only if the focus came
  // back, with the caret at the end.
  await user.keyboard('.')
  expect(field().value).toBe('About {{scope.name}}.')
})

it('is a text to whoever may only read', () => {
  render(
    <CanEditContext value={false}>
      <Form first="Look at {{card.title}}" />
    </CanEditContext>,
  )
  // `definition` is the role of the `dd` that stands in for the control.
  expect(screen.getByRole('definition').textContent).toBe('Look at {{card.title}}')
  expect(screen.queryByRole('textbox')).toBeNull()
})
