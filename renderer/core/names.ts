import { currentLanguage } from './i18n.ts'

/** What a row of the cloud is called. One that comes without a name must not take its whole list down. */
type Name = string | null | undefined

/** Sorts by name, in the reader's language; what has none stands first. */
export const compareNames = (one: Name, other: Name) => (one ?? '').localeCompare(other ?? '', currentLanguage())

/** Whether a name has the searched words, which are given in small letters. */
export const includesWords = (name: Name, words: string) => (name ?? '').toLowerCase().includes(words)

/** A label made of the cloud's words and figures. A dash stands for what is missing, where a plain text says "null". */
export const phrase = (...words: (string | number | null | undefined)[]) => words.map((word) => word ?? '—').join('')
