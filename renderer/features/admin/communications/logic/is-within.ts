/** Whether everything that a record says stands in the other one too. Long texts are compared without writing them anew. */
export const isWithin = (part: unknown, whole: unknown): boolean =>
  part !== null && typeof part === 'object'
    ? Object.entries(part).every(([name, value]) => isWithin(value, (whole as Record<string, unknown> | null)?.[name]))
    : part === whole
