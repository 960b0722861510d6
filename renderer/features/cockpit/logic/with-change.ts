export type Change<Of> = { [Key in keyof Of]?: Of[Key] | undefined }

/** A field that the change leaves undefined is gone: in what is stored, an absent one has a meaning of its own. */
export const withChange = <Of extends object>(before: Of, change: Change<Of>) =>
  Object.fromEntries(Object.entries({ ...before, ...change }).filter(([, value]) => value !== undefined)) as Of
