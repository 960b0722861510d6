import { inject } from 'vitest'
import { keepSignsInLine } from '../../renderer/core/french.ts'
import type { TextKey, TextValues } from '../../renderer/core/texts.ts'
import type { Language } from './program.ts'

/** A text as the page shows it in a language, so that journeys read screens by what people see. */
export function textIn(language: Language, key: TextKey, values: TextValues = {}): string {
  const text = inject('texts')[language][key]
  if (text === undefined) throw new Error(`There is no text ${key} in ${language}.`)
  return (language === 'fr' ? keepSignsInLine(text) : text).replace(/\{\{(\w+)\}\}/g, (_, name: string) =>
    String(values[name]),
  )
}

/** What names a text, and what is put into it. */
export type Words = [key: TextKey, values?: TextValues]

export const textsIn =
  (language: Language) =>
  (...words: Words) =>
    textIn(language, ...words)
