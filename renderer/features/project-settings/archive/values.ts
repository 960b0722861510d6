import type { Card } from '../../../api/cards.ts'

/** Whether there is anything to show. */
export const hasCustomFieldValue = (value: unknown) =>
  value !== undefined &&
  value !== null &&
  (typeof value === 'string' ? value.trim() !== '' : !Array.isArray(value) || value.length > 0)

/** Whatever a newer program may have stored in an own field, as text. */
export function customFieldValueText(value: unknown): string {
  if (value === undefined || value === null || value === '') return '—'
  if (Array.isArray(value)) return value.map(customFieldValueText).join(', ')
  return typeof value === 'object' ? JSON.stringify(value) : String(value as string | number | boolean)
}

export const numbered = ({ number, title }: Pick<Card, 'number' | 'title'>, untitled: string) =>
  `${number === null ? '' : `#${number} `}${title || untitled}`
