import type { ComponentType } from 'react'
import type { Guard } from './addresses.ts'
import type { TextKey } from './texts.ts'

type Load<Props = object> = () => Promise<{ default: ComponentType<Props> }>

/** A screen behind an address. Its module loads when the address is first opened. */
export interface Screen {
  path: string
  /** Only for an address that the table of addresses does not name. */
  guard?: Guard
  load: Load
}

/** Something the command palette offers. */
export interface Command {
  id: string
  title: TextKey
  run(): void
}

/** A panel or dialog that any screen can open by its name. */
export interface Surface {
  name: string
  load: Load<never>
}

/** A small piece that the frame shows in one of its places. */
export interface Widget {
  id: string
  place: string
  load: Load<never>
}

/** What a feature offers to the rest of the page: its `index.ts` exports this and nothing heavy. */
export interface Feature {
  screens?: Screen[]
  commands?: Command[]
  panels?: Surface[]
  dialogs?: Surface[]
  widgets?: Widget[]
}

const features: Feature[] = []

export const registerFeatures = (added: Feature[]) => void features.push(...added)

type Offer = Required<Feature>

export const offered = <Kind extends keyof Offer>(kind: Kind): Offer[Kind] =>
  features.flatMap((feature) => (feature[kind] ?? []) as Offer[Kind][number][]) as Offer[Kind]
