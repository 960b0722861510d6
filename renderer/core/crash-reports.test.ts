import { beforeEach, expect, it, vi } from 'vitest'
import { reportClientError } from './crash-reports.ts'

const reports = vi.hoisted(() => [] as Record<string, string>[])
vi.mock('./api-fetch.ts', () => ({
  apiFetch: async (_path: string, { body }: { body: string }) => reports.push(JSON.parse(body)),
}))
beforeEach(() => void vi.useFakeTimers())

it('says where in the program it happened, and nothing of where the program lies', () => {
  location.hash = '#/o/acme/w/main?card=1'
  const error = Object.assign(new Error('late'), { stack: `at a (${new URL('assets/x.js', location.href).href}:1:2)` })
  reportClientError('crash', error)
  expect(reports[0]).toMatchObject({ route: '/o/acme/w/main', stack: 'at a (assets/x.js:1:2)' })
  location.hash = ''
  reports.length = 0
})

it('reports each crash once a minute, cut to size, and no noise', () => {
  reportClientError('crash', new TypeError(`x is undefined${' '.repeat(3000)}!`), { componentStack: ' ' })
  expect(reports).toEqual([
    {
      kind: 'crash',
      message: `x is undefined${' '.repeat(1986)}`,
      name: 'TypeError',
      stack: expect.any(String),
      route: '/',
      platform: 'web',
    },
  ])
  const report = (error: unknown) => reportClientError('crash', error)
  for (const noise of [new DOMException('Gone', 'AbortError'), 'Script error.', new Error('Failed to fetch'), 7])
    report(noise)
  report(' ')
  report('Same')
  report('Same')
  vi.advanceTimersByTime(60_000)
  report('Same')
  expect(reports.slice(1).map(({ message }) => message)).toEqual(['Unknown error', 'Same', 'Same'])
  for (let index = 0; index < 40; index++) report(`Other ${index}`)
  expect(reports).toHaveLength(29)
})
