/** One piece of work that never runs beside itself. */
export class SingleFlight {
  private readonly work: () => Promise<void>
  private running: Promise<void> | undefined
  private next: Promise<void> | undefined

  constructor(work: () => Promise<void>) {
    this.work = work
  }

  /** Joins the work in progress. */
  run(): Promise<void> {
    this.running ??= this.work().finally(() => (this.running = undefined))
    return this.running
  }

  /** For a caller that knows something new: work in progress may have missed it, so one more follows. */
  runAfresh(): Promise<void> {
    if (!this.running) return this.run()
    this.next ??= this.running.then(() => {
      this.next = undefined
      return this.run()
    })
    return this.next
  }

  async idle() {
    while (this.running) await this.running
  }
}
