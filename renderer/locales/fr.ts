/** Every file of `fr/` is one namespace; together they are the one table that is loaded for French. */
const files = import.meta.glob<Record<string, string>>('./fr/*.ts', { eager: true, import: 'default' })

const table: Record<string, string> = Object.assign({}, ...Object.values(files))
export default table
