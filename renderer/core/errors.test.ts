import { describe, expect, it } from 'vitest'
import {
  errorMessageFromBody,
  errorMessageFromResponse,
  meaningOf,
  safeErrorMessage,
  UserFacingError,
} from './errors.ts'
import { changeLanguage, text } from './i18n.ts'

describe('a refused call', () => {
  it.each([
    [404, 'not JSON', 'Fallback'],
    [404, '[{"code":"USER_NOT_FOUND"}]', 'Fallback'],
    [404, '{"code":"constructor"}', 'Fallback'],
    [502, 'not JSON', text('api.error.serverError')],
    [429, '{"code":"AUTH_RATE_LIMITED"}', text('api.error.authRateLimited')],
    [429, '{"code":"UNKNOWN"}', text('api.error.tooManyRequests')],
  ])('%i with %s', async (status, body, message) => {
    expect(await errorMessageFromResponse(new Response(body, { status }), 'Fallback')).toBe(message)
  })
})

it('shows only what was written for people', async () => {
  const shown = (error: unknown) => safeErrorMessage(error, 'Fallback')
  expect(shown(new Error("Cannot read properties of undefined (reading 'id')"))).toBe('Fallback')
  expect(shown('Access denied.')).toBe('Fallback')
  expect(shown(new UserFacingError(' 3 of 5 files were sent. '))).toBe('3 of 5 files were sent.')
  expect(shown(new UserFacingError(' '))).toBe('Fallback')
  expect(shown(new Error(' USER_NOT_FOUND '))).toBe(text('api.error.userNotFound'))

  const english = new Error(errorMessageFromBody(403, null, ''))
  expect(shown(english)).toBe('Access denied.')
  expect(shown(Object.assign(new Error('Access denied.'), { undone: 'Not renamed. Try again.' }))).toBe(
    'Not renamed. Access denied.',
  )
  await changeLanguage('fr')
  expect(shown(english)).toBe('Fallback')
  await changeLanguage('en')
})

it('still knows what a failure means once it is put into words', () => {
  const refused = Object.assign(new Error('No.'), { status: 422 })
  expect(meaningOf(new UserFacingError('It is not allowed.', { cause: refused }))).toBe('refused')
  expect(meaningOf(new UserFacingError('Nobody answers.', { cause: new Error('fetch') }))).toBe('unanswered')
})
