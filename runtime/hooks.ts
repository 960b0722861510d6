type Next = (specifier: string, context: unknown) => unknown

/** The loader hook for `import … from 'electron'`. */
export const resolve = (specifier: string, context: unknown, next: Next) =>
  specifier === 'electron'
    ? { url: new URL('./electron.js', import.meta.url).href, shortCircuit: true }
    : next(specifier, context)
