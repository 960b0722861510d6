/** Whether a value can name an organization or a workspace in an address. */
export const isSlug = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= 64 && /^[a-z0-9]+(?:-[a-z0-9]+)*$/.test(value)
