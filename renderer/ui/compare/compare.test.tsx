/*
 * Checks the comparison from bare word lists up to the rendered choice. The components are
 * imported directly and found by their English wording, so the texts have to be loaded before the
 * first test runs.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { loadTexts } from '../../core/i18n.ts'
import Choice from './Choice.tsx'
import { differences, passagesOf } from './differences.ts'

await loadTexts('compare')

it('finds only what differs, and the passages in which it stands', () => {
  const words = (text: string) => text.split(' ')
  const { mine, theirs } = differences(words('a b c d e'), words('a x c e f'))
  // Turns the flags into positions: a, c and e are common, which leaves b and d at 1 and 3, x and
  // f at 1 and 4.
  expect([mine, theirs].map((side) => side.flatMap((isOwn, at) => (isOwn ? at : [])))).toEqual([[1, 3], [1, 4]]) // prettier-ignore
  expect(passagesOf('# Plan\n\n- one\n- two\n- three\n\nEnd', '# Plan\n\n- one\n- 2\n- three\n\nEnd\n\nMore', false)).toEqual([
    { mine: '- two\n', theirs: '- 2\n' },
    { mine: '', theirs: 'More' },
  ]) // prettier-ignore
  expect(passagesOf('same', 'same\n', true)).toEqual([])
  // The table would need 3001 × 3001 cells, about 9 million against a limit of 4 million, so what
  // follows the shared first line stays one passage.
  const long = Array.from({ length: 3000 }, (_, at) => `line ${at}`)
  const other = long.map((line) => `${line}!`)
  expect(passagesOf(['same', ...long].join('\n'), ['same', ...other].join('\n'), true)).toHaveLength(1)
})

it('shows both texts before one of them is chosen, and says what is only painted', async () => {
  const onChoose = vi.fn<(keepsMine: boolean) => void>()
  const texts = [
    { label: 'Subject', mine: 'Offer', theirs: 'Offer', isPlain: true },
    { label: 'Text', mine: 'See you on **Monday** at ten.', theirs: 'See you on **Friday** at ten.' },
    { label: 'Look', mine: 'plain', theirs: '_plain_' },
  ]
  render(
    <Choice title="Two versions" texts={texts} onChoose={onChoose}>
      One stays.
    </Choice>,
  )
  expect(screen.queryByText('Subject')).toBeNull()
  // Subject is alike and draws no row, so the first group belongs to Text and the second to Look.
  const [mine, form] = screen.getAllByRole('group', { name: 'Your version' })
  const [theirs] = screen.getAllByRole('group', { name: 'The other version' })
  expect(mine!.textContent).toContain('Only here: Monday')
  expect(theirs!.textContent).toContain('Only here: Friday')
  // Both sides render the same word, so no word differs and the whole text is named.
  expect(form!.textContent).toContain('Only here: plain')
  await userEvent.click(screen.getByRole('button', { name: 'Take theirs' }))
  expect(onChoose).toHaveBeenCalledWith(false)
})
