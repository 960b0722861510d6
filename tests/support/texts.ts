import { keepSignsInLine } from '../../renderer/core/french.ts'
import type { TextKey, TextValues } from '../../renderer/core/texts.ts'
import type { Language } from './program.ts'

const tables = import.meta.glob<Record<string, string>>('../../renderer/locales/{en,fr}/**/*.ts', {
  eager: true,
  import: 'default',
})

/** A text as the page shows it in a language, so that journeys read screens by what people see. */
export function textIn(language: Language, key: TextKey, values: TextValues = {}): string {
  for (const [file, table] of Object.entries(tables))
    if (file.includes(`/${language}/`) && Object.hasOwn(table, key))
      return (language === 'fr' ? keepSignsInLine(table[key]!) : table[key]!).replace(
        /\{\{(\w+)\}\}/g,
        (_, name: string) => String(values[name]),
      )
  throw new Error(`There is no text ${key} in ${language}.`)
}

/** What names a text, and what is put into it. */
export type Words = [key: TextKey, values?: TextValues]

export const textsIn =
  (language: Language) =>
  (...words: Words) =>
    textIn(language, ...words)
