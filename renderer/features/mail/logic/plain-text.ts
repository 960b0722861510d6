import { escaped } from '../../../ui/markdown/document/escape.ts'

/** Addresses become links by themselves, unless every sign of theirs is written as a sign. */
const ADDRESS = /:\/\/|www\.|@/i
const lineOf = (line: string) => escaped(line.trim(), ADDRESS.test(line) ? 2 : 1, true)

/** Words of somebody else as markdown that shows them to the letter: no links, no pictures, no tasks of theirs. */
export const plainTextAsMarkdown = (text: string) =>
  text
    .replaceAll('\r\n', '\n')
    .trim()
    .split(/\n{2,}/)
    .map((paragraph) => paragraph.split('\n').map(lineOf).join('\\\n'))
    .join('\n\n')
