/*
 * Pins down how the text helpers read what agents write: which numbered lists become answers,
 * which failures are recognised, and which wording is left alone. They are pure functions, so each
 * case is just an input and its expected output.
 */
import { expect, it } from 'vitest'
import {
  attentionDetailsBeyondTitle,
  buildAttentionQuestionView,
  parseBlockerFailure,
  unsaidTitle,
} from './item-texts.ts'
import { extractNumberedChoices } from './numbered-choices.ts'

// In the second case the blank line ends the first list, so the second one stays in the body. In
// the fourth, the colon that led to the list goes with it.
it.each([
  ['Which one?\n1. red.\n2) blue\nTell me soon.', ['Red', 'Blue'], 'Which one?\nTell me soon.'],
  ['1. a one\n2. a two\n\n1. b one\n2. b two', ['A one', 'A two'], '1. b one\n2. b two'],
  ['Pick:\n1. stop here\n2. go on. The rest waits.', ['Stop here', 'Go on'], 'Pick:\nThe rest waits.'],
  ['How: 1. by mail, 2. by phone. Both are fine.', ['By mail', 'By phone'], 'How\n\nBoth are fine.'],
  ['It waits. 1. now   2. later', ['Now', 'Later'], 'It waits.'],
])('finds the answers in %j and loses no text', (text, choices, body) => {
  expect(extractNumberedChoices(text)).toEqual({ choices, body })
})

// In order: questions, answers equal but for case, bare numbers, a number that starts no list, and
// seven items where six are the most.
it.each([
  'Questions:\n1. Who is it for?\n2. When is it due?',
  'One\n1. same\n2. Same',
  '1. 10\n2. 20',
  'Version 2. Nothing else',
  Array.from({ length: 7 }, (_, at) => `${at + 1}. item`).join(' '),
])('takes no answers from %j', (text) => {
  expect(extractNumberedChoices(text)).toEqual({ choices: [], body: text })
})

it('offers the answers that an agent proposed, and keeps a list that says something else', () => {
  // The second "yes" is a duplicate once trimmed and lowercased, and 3 is no string, which leaves
  // Yes and No.
  const proposedAnswers = ['Yes', ' yes ', 'No', 3]
  const view = (details: string) => buildAttentionQuestionView({ title: 'Go on?', details, proposedAnswers })
  expect(view('1. Yes\n2. No')).toEqual({ choices: ['Yes', 'No'], title: 'Go on?', details: null })
  expect(view('1. Costs more\n2. Takes longer').details).toBe('1. Costs more\n2. Takes longer')
})

it.each([
  [
    'Step “Build” failed: Agent run ended with status: failed (runner exited)',
    'Build',
    'agent_failed',
    'runner exited',
  ],
  [
    'L’étape «Tests» a échoué : Local mission was stopped by the user.',
    'Tests',
    'local_runner_stopped',
    'Local mission was stopped by the user.',
  ],
  ['Step "Deploy" failed: timeout', 'Deploy', 'step_failed', 'timeout'],
  ['Agent run ended with status: completed.', null, 'agent_failed', 'Agent run ended with status: completed'],
  ['Agent run ended with status: completed (no changes)', null, 'step_failed', 'no changes'],
])('reads the failure %j', (title, stepLabel, reason, technical) => {
  // The same text goes in as title and details, and must be read only once.
  expect(parseBlockerFailure(title, title)).toEqual({ stepLabel, reason, technical })
})

it('leaves what somebody wrote in their own words', () => {
  expect(parseBlockerFailure('The password is missing', 'Ask Nora')).toBeNull()
  expect(unsaidTitle('The password is missing')).toBeUndefined()
  expect(unsaidTitle('Provide structured verification evidence.')).toBe('card.attention.unchecked')
  expect(attentionDetailsBeyondTitle('The password is missing', 'password')).toBe('password')
  expect(attentionDetailsBeyondTitle('I need the password of the archive', 'the password of the  ARCHIVE')).toBeNull()
})
