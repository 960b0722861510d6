/*
 * Turns a briefing into one string, either plain text or Markdown. Both forms walk the same
 * section table, so their order can't drift apart.
 */
import type { PilotageBriefing } from '../../../../api/pilotage-records.ts'
import { text } from '../../../../core/i18n.ts'
import { formatDateTime } from '../../../../ui/format/date-format.ts'

/**
 * `list` names the briefing's field to read; `as const` keeps it literal, so `briefing[list]`
 * stays typed.
 */
const SECTIONS = [
  { mark: '✅', key: 'cockpit.briefing.highlights', list: 'highlights' },
  { mark: '⚠️', key: 'cockpit.briefing.concerns', list: 'concerns' },
  { mark: '📋', key: 'cockpit.briefing.actions', list: 'suggestedActions' },
] as const

/** For a message that knows no formats. */
export const briefingAsText = (briefing: PilotageBriefing) =>
  [
    briefing.summary,
    ...SECTIONS.flatMap(({ mark, key, list }) => [
      '',
      `${mark} ${text(key)} :`,
      ...briefing[list].map((line) => `  - ${line}`),
    ]),
  ].join('\n')

/**
 * The blank entry after each section also separates the closing line from the last list. An empty
 * section keeps its heading.
 */
export const briefingAsMarkdown = (briefing: PilotageBriefing) =>
  [
    `## ${text('cockpit.briefing.title')}`,
    '',
    briefing.summary,
    '',
    ...SECTIONS.flatMap(({ key, list }) => [`### ${text(key)}`, ...briefing[list].map((line) => `- ${line}`), '']),
    `_${text('cockpit.briefing.generatedAt')} ${formatDateTime(briefing.generatedAt)}_`,
  ].join('\n')
