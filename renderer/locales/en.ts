/** Every file of `en/` is one namespace; together they are the one table that is loaded for English. */
const files = import.meta.glob<Record<string, string>>('./en/*.ts', { eager: true, import: 'default' })

const table: Record<string, string> = Object.assign({}, ...Object.values(files))
export default table
