/** Keeps the last answer of a slow question, and asks it once for everybody who wants to know meanwhile. */
export class CatalogCache<Catalog> {
  private readonly lifetimeOf: (catalog: Catalog) => number
  private loading: Promise<Catalog> | undefined
  private kept: { catalog: Catalog; until: number } | undefined

  constructor(lifetimeOf: (catalog: Catalog) => number) {
    this.lifetimeOf = lifetimeOf
  }

  async get(load: () => Promise<Catalog>): Promise<Catalog> {
    if (this.kept && Date.now() < this.kept.until) return this.kept.catalog
    return (this.loading ??= this.start(load))
  }

  /** The next question is asked anew; a load under way still answers those who wait for it. */
  forget() {
    this.loading = undefined
    this.expire()
  }

  /** Drops the answer, not the load under way. */
  expire() {
    this.kept = undefined
  }

  private start(load: () => Promise<Catalog>): Promise<Catalog> {
    const loading: Promise<Catalog> = Promise.resolve()
      .then(load)
      .then((catalog) => {
        // What was asked for before `forget` may no longer be true.
        if (this.loading === loading) this.kept = { catalog, until: Date.now() + this.lifetimeOf(catalog) }
        return catalog
      })
      .finally(() => {
        if (this.loading === loading) this.loading = undefined
      })
    return loading
  }
}
