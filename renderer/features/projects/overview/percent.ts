import { currentLocale } from '../../../ui/date-format.ts'

/** "40%", as the reader's language writes it. */
export const percent = (share: number) => (share / 100).toLocaleString(currentLocale(), { style: 'percent' })
