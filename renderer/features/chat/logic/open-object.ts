/** What the cloud leaves open is read leniently: anything but a plain object has no fields. */
export const fieldsIn = (value: unknown): Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Record<string, unknown>) : {}

export const textIn = (value: unknown) => (typeof value === 'string' && value ? value : undefined)
