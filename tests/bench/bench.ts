export interface Measurement {
  what: string
  value: number
  unit: string
  /** What it should stay under. */
  bar?: number
  /** It ends when a change was painted: what an empty page takes for that is not the program's, and is taken off. */
  isPainted?: boolean
}

/** The default export of each file of this folder that measures something; `npm run bench` runs them all. */
export interface Bench {
  name: string
  run(): Promise<Measurement[]>
}

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1]!
