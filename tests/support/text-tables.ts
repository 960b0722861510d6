import type { Language } from './program.ts'

const files = import.meta.glob<Record<string, string>>('../../renderer/locales/{en,fr}/**/*.ts', {
  eager: true,
  import: 'default',
})
const allOf = (language: Language): Record<string, string> =>
  Object.assign({}, ...Object.keys(files).flatMap((file) => (file.includes(`/${language}/`) ? [files[file]] : [])))

export const tables = { en: allOf('en'), fr: allOf('fr') }
