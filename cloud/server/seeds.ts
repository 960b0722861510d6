import { Refusal } from './api.ts'
import type { Cloud } from './cloud.ts'

export type Seed = (cloud: Cloud) => void

/** What a file of `seed/` exports. One without a default export only lends its texts and ids to the others. */
export interface SeedFile {
  default?: Seed
  /** The seeds whose rows this one looks up, by the names of their files. */
  needs?: readonly string[]
  /** Adds what only measuring needs, once everything else stands: the scenario `large`. */
  large?: Seed
  /** Scenarios that differ from the believable one in something that nobody can change from within the program. */
  scenarios?: Readonly<Record<string, Seed>>
}

/** Each seed after those that it needs, whatever the names of their files. */
export function inOrder(files: ReadonlyMap<string, SeedFile>): SeedFile[] {
  const ordered = new Map<string, SeedFile>()
  const add = (name: string, askedBy: readonly string[]) => {
    if (ordered.has(name)) return
    const way = [...askedBy, name]
    if (askedBy.includes(name)) throw new Error(`Seeds need each other: ${way.join(' > ')}.`)
    const file = files.get(name)
    if (!file) throw new Error(`The seed "${askedBy.at(-1)}" needs "${name}", which is not there.`)
    for (const need of file.needs ?? []) add(need, way)
    ordered.set(name, file)
  }
  for (const name of files.keys()) add(name, [])
  return [...ordered.values()]
}

/** Fills an empty cloud. `workspace` is the believable one; `large` has too much of everything on top of it. */
export function sow(cloud: Cloud, seeds: readonly SeedFile[], scenario: string) {
  const more = seeds.flatMap(({ scenarios = {} }) => (Object.hasOwn(scenarios, scenario) ? [scenarios[scenario]!] : []))
  if (scenario !== 'workspace' && scenario !== 'large' && more.length === 0)
    throw new Refusal(400, 'UNKNOWN_SCENARIO', `There is no scenario "${scenario}".`)
  cloud.clear()
  for (const seed of seeds) seed.default?.(cloud)
  if (scenario === 'large') for (const seed of seeds) seed.large?.(cloud)
  for (const seed of more) seed(cloud)
}
