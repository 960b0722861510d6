/** Saves one thing at a time, and of those that wait only the newest: an older one that arrives last would undo it. */
export function createSaveLine() {
  let waiting: (() => Promise<void>) | null = null
  let running: Promise<void> | null = null
  const run = async () => {
    while (waiting) {
      const save = waiting
      waiting = null
      // oxlint-disable-next-line no-await-in-loop -- one after the other is what it is for
      await save()
    }
    running = null
  }
  return {
    /** Nothing newer waits behind the one that runs. */
    isLast: () => waiting === null,
    /** `save` tells of its failure by itself. */
    save(save: () => Promise<void>) {
      waiting = save
      running ??= run()
      return running
    },
    /** Drops what waits. Nothing is saved any more once this settles. */
    async stop() {
      waiting = null
      await running
    },
  }
}
