/*
 * Pins the exact notes for tool calls in English and French. A table runs every action through
 * both languages with the same repository path, and a separate test covers the length limit. The
 * cases include empty targets, which must fall back to a general phrase, and addresses whose query
 * and password must not appear.
 */
import { expect, it } from 'vitest'
import type { LocalToolAction } from './action.ts'
import { describeLocalToolAction, type ToolOutcome } from './describe.ts'

/**
 * Ends in a slash, while the listed folder below does not; both must still be recognised as the
 * same place.
 */
const REPOSITORY = '/home/ada/app/'
/**
 * Two of the five count as completed, one per spelling. The null and the plain text have no status
 * but still count towards the total, hence 2/5.
 */
const TODOS = [
  { status: 'completed' },
  { status: 'TODO_STATUS_COMPLETED' },
  { status: 'in_progress', content: 'Write  tests' },
  null,
  'later',
]

// Each row holds the action, the English note, the French note and, if needed, the outcome.
it.each<[LocalToolAction, string, string, ToolOutcome?]>([
  [{ kind: 'read', path: '/home/ada/app/lib/util.py' }, 'Reads lib/util.py', 'Lit lib/util.py'],
  [{ kind: 'list', path: '/home/ada/app' }, 'Lists .', 'Liste .'],
  [{ kind: 'edit', path: '/home/ada/apples/a.ts' }, 'Edits /home/ada/apples/a.ts', 'Modifie /home/ada/apples/a.ts'],
  [{ kind: 'run', command: 'cd "/home/ada/app/" && pytest -q' }, 'Runs pytest -q', 'Lance pytest -q'],
  [{ kind: 'run', command: 'cat /home/ada/app/a.txt\nrm b' }, 'Runs cat a.txt', 'Lance cat a.txt'],
  [{ kind: 'run', command: '' }, 'Runs a command', 'Lance une commande'],
  [
    { kind: 'run', command: 'make' },
    'Runs make (failed, exit 2)',
    'Lance make (échec, code 2)',
    { failed: true, exitCode: 2 },
  ],
  [{ kind: 'search', pattern: 'a b', path: 'src' }, 'Searches for “a b” in src', 'Cherche «\u00a0a b\u00a0» dans src'],
  [{ kind: 'find_files', pattern: '', path: 'src' }, 'Looks for files', 'Cherche des fichiers'],
  [{ kind: 'fetch', url: 'https://me:pw@a.test/x?token=1#y' }, 'Opens https://a.test/x', 'Consulte https://a.test/x'],
  [{ kind: 'fetch', url: 'a.test/x?token=1' }, 'Opens a.test/x', 'Consulte a.test/x'],
  [{ kind: 'plan', todos: TODOS }, 'Plan (2/5): Write tests', 'Plan (2/5)\u00a0: Write tests'],
  [{ kind: 'plan', todos: [] }, 'Updates its plan', 'Met à jour son plan'],
  [
    { kind: 'call', tool: 'create_card', server: 'quillon' },
    'Calls create_card (quillon)',
    'Appelle create_card (quillon)',
  ],
])('describes %j', (action, english, french, outcome) => {
  // No language is given here, which must yield English.
  expect(describeLocalToolAction(action, { repositoryPath: REPOSITORY }, outcome)).toBe(english)
  expect(describeLocalToolAction(action, { repositoryPath: REPOSITORY, language: 'fr' }, outcome)).toBe(french)
})

it('shows a long target on one line of 160 characters', () => {
  // The line break and tab collapse into one space, giving 202 characters. The cut keeps 159 of
  // them, “a ” and 157 times “b”, and the ellipsis makes 160; the quotation marks come on top.
  const note = describeLocalToolAction({ kind: 'web_search', query: `a\n\t${'b'.repeat(200)}` }, {})
  expect(note).toBe(`Searches the web for “a ${'b'.repeat(157)}…”`)
})
