import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { i18n } from '../../core/i18n.ts'
import { ListField } from './ListField.tsx'
import { readNumber } from './number.ts'
import { NumberField } from './NumberField.tsx'
import { TextField } from './TextField.tsx'

const field = () => screen.getByRole<HTMLInputElement>('textbox')

it.each([
  ['1,5', 1.5, 1.5],
  ['1.5', 1.5, 1.5],
  ['1,500', 1500, 1.5],
  ['0,500', 0.5, 0.5],
  ['1 500,25', 1500.25, 1500.25],
  ['1.234.567', 1_234_567, 1_234_567],
  ['1,234.5', 1234.5, 1234.5],
  ['1.234,5', 1234.5, 1234.5],
  ['−3', -3, -3],
  ['1,2,3', undefined, undefined],
  ['12 h', undefined, undefined],
  ['.', undefined, undefined],
])('reads %s as %d in English and as %d in French', (typed, english, french) => {
  expect([readNumber(typed, 'en'), readNumber(typed, 'fr')]).toEqual([english, french])
})

describe('NumberField', () => {
  const onChange = vi.fn()
  // What was typed in the last test is given when its field goes.
  beforeEach(() => onChange.mockClear())
  afterEach(() => act(() => i18n.changeLanguage('en')))
  function Steps({ first = 20 }: { first?: number }) {
    const [value, setValue] = useState(first)
    const change = (next: number) => {
      onChange(next)
      setValue(next)
    }
    return <NumberField label="Steps" min={1} max={50} value={value} onChange={change} />
  }

  it('gives the number when it is left, not at each key, and writes it as the reader does', async () => {
    await act(() => i18n.changeLanguage('fr'))
    const user = userEvent.setup()
    render(<Steps />)
    await user.clear(field())
    await user.type(field(), '1.5')
    expect(field().value).toBe('1.5')
    expect(onChange).not.toHaveBeenCalled()
    await user.tab()
    expect(onChange.mock.calls).toEqual([[1.5]])
    expect(field().value).toBe('1,5')
  })

  it('keeps what is out of bounds, says so once it is left, and lets no form go out with it', async () => {
    const user = userEvent.setup()
    render(<Steps />)
    await user.clear(field())
    await user.type(field(), '500')
    expect(screen.queryByRole('alert')).toBeNull()
    await user.keyboard('{Enter}')
    expect(screen.getByRole('alert').textContent).toBe('From 1 to 50.')
    expect([field().value, field().validity.valid]).toEqual(['500', false])
    expect(onChange).not.toHaveBeenCalled()
    await user.keyboard('{Backspace}{Enter}')
    expect(screen.queryByRole('alert')).toBeNull()
    expect(field().validity.valid).toBe(true)
    expect(onChange.mock.calls).toEqual([[50]])
  })

  it('does not lose a number when its panel closes first', () => {
    const { unmount } = render(<Steps />)
    fireEvent.change(field(), { target: { value: '7' } })
    unmount()
    expect(onChange.mock.calls).toEqual([[7]])
  })

  it('tells what is typed to a button that waits for a right number', async () => {
    const [user, onType] = [userEvent.setup(), vi.fn(() => true)]
    const { unmount } = render(
      <NumberField label="Points" isWhole max={9} value={3} onChange={onChange} onType={onType} />,
    )
    await user.clear(field())
    await user.type(field(), '12{Backspace}')
    expect(onType.mock.calls).toEqual([[3], [undefined], [1], [undefined], [1]])
    // What a caller answers is nothing to tidy up.
    unmount()
  })

  it('tells an empty field from a wrong one', async () => {
    const user = userEvent.setup()
    render(<NumberField label="Points" mayBeEmpty value={3} onChange={onChange} />)
    await user.clear(field())
    await user.type(field(), 'three{Enter}')
    expect(onChange).not.toHaveBeenCalled()
    await user.clear(field())
    await user.tab()
    expect(onChange.mock.calls).toEqual([[null]])
  })
})

it('cleans a text when it is left, and lets people write what they mean until then', async () => {
  const [saved, user] = [vi.fn(), userEvent.setup()]
  function Name() {
    const [value, setValue] = useState('')
    const clean = (typed: string) => typed.trim().toLowerCase().replaceAll(/\s+/g, '-')
    return <TextField label="Folder" value={value} onChange={setValue} clean={clean} onLeave={saved} />
  }
  render(<Name />)
  await user.type(field(), 'To be tested ')
  expect(field().value).toBe('To be tested ')
  await user.tab()
  expect(field().value).toBe('to-be-tested')
  await user.click(field())
  await user.tab()
  expect(saved.mock.calls).toEqual([['to-be-tested']])
})

describe('ListField', () => {
  function Domains() {
    const [values, setValues] = useState<string[]>([])
    return (
      <>
        <ListField
          label="Domains"
          values={values}
          onChange={setValues}
          problemOf={(entry) => (entry.includes('@') ? 'No addresses.' : undefined)}
        />
        <output>{values.join('|')}</output>
      </>
    )
  }
  const values = () => screen.getByRole('status').textContent

  it('takes an entry with a comma, Enter or when it is left, blanks inside and all', async () => {
    const user = userEvent.setup()
    render(<Domains />)
    await user.type(field(), 'To be tested, law of the sea{Enter}LAW of the sea,taxes')
    expect(values()).toBe('To be tested|law of the sea')
    await user.tab()
    expect(values()).toBe('To be tested|law of the sea|taxes')
    await user.click(field())
    await user.keyboard('{Backspace}{Backspace}{Enter}')
    expect(values()).toBe('To be tested|law of the sea|taxe')
  })

  it('takes many that are pasted, and keeps the wrong one to be mended', async () => {
    const user = userEvent.setup()
    render(<Domains />)
    await user.click(field())
    await user.paste('a.example\r\nme@b.example\nc.example; d.example\n')
    expect(values()).toBe('a.example|c.example|d.example')
    expect(field().value).toBe('me@b.example')
    expect(screen.getByRole('alert').textContent).toBe('No addresses.')
    await user.click(screen.getByRole('button', { name: 'Remove c.example' }))
    expect(values()).toBe('a.example|d.example')
  })
})
