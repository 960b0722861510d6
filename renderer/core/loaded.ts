/** By the loader that loaded it. */
const ready = new WeakMap<object, Promise<unknown>>()

/** Tells at once, where an ordinary promise waits a moment: `lazy` would show something else in that moment. */
function atOnce<Module>(module: Module): Promise<Module> {
  const promise = Promise.resolve(module)
  const then = (done?: ((value: Module) => unknown) | null) => Promise.resolve(done ? done(module) : module)
  // oxlint-disable-next-line unicorn/no-thenable -- that is the point
  return Object.assign(promise, { then })
}

/** What this loader has loaded, if it has. */
export const loadedBy = <Module>(loader: () => Promise<Module>) => ready.get(loader) as Promise<Module> | undefined

/** A loader that loads once, unless it fails. Called in time, a screen or a part of one stands without a placeholder. */
export function loadOnce<Module>(load: () => Promise<Module>): () => Promise<Module> {
  let loading: Promise<Module> | undefined
  const loader = (): Promise<Module> =>
    loadedBy(loader) ??
    (loading ??= load().then(
      (module) => {
        ready.set(loader, atOnce(module))
        return module
      },
      (error: unknown) => {
        loading = undefined
        throw error
      },
    ))
  return loader
}
