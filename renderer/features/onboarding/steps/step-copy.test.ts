/*
 * Checks the fallbacks of the step texts against the real onboarding texts.
 */
import { expect, it } from 'vitest'
import { loadTexts, text } from '../../../core/i18n.ts'
import { domainStepCopy, stepImpactText } from './step-copy.ts'

// Has to finish before the test runs, as text looks its keys up synchronously.
await loadTexts('onboarding')

it('says what holds for everybody where a domain has no words of its own', () => {
  const heading = (domain: string) => domainStepCopy(text, domain, 'intakeHeading', 'onboarding.tunnel.intakeHeading')
  expect(heading('tech')).toBe('How do ideas and bugs reach you?')
  expect(heading('bakery')).toBe(text('onboarding.tunnel.intakeHeading'))
  expect(stepImpactText(text, 'tech', 'work')).toBe(text('onboarding.tunnel.impact.default.work'))
  // An impact key without a text in either place gives undefined, not an empty string.
  expect(stepImpactText(text, 'tech', 'quite_new')).toBeUndefined()
})
