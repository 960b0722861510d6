import type { ComponentType, ReactNode } from 'react'
import type { Guard, TitlePart } from './addresses.ts'
import type { TextKey } from './texts.ts'

type Load<Props = object> = () => Promise<{ default: ComponentType<Props> }>

/** A screen behind an address. Its module loads when the address is first opened. */
export interface Screen {
  path: string
  /** Only for an address that the table of addresses does not name. */
  guard?: Guard
  title?: readonly TitlePart[]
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

/**
 * The places in which a feature can put something of its own, each with what it hands over. Whoever shows a place
 * declares it here, as every file of texts declares its keys.
 */
// oxlint-disable-next-line typescript/no-empty-interface, typescript/no-empty-object-type
export interface Slots {}

/** Something that stands in a place for as long as the place is on the screen. */
export type Widget = { [Name in keyof Slots]: { id: string; slot: Name; load: Load<Slots[Name]> } }[keyof Slots]

/** What a feature offers to the rest of the page: its `index.ts` exports this and nothing heavy. */
export interface Feature {
  screens?: Screen[]
  commands?: Command[]
  panels?: Surface[]
  dialogs?: Surface[]
  widgets?: Widget[]
  /** What the feature knows on every screen: they stand around the whole page, so they load with it. */
  providers?: ComponentType<{ children: ReactNode }>[]
}

const features: Feature[] = []

export const registerFeatures = (added: Feature[]) => void features.push(...added)

type Offer = Required<Feature>

export const offered = <Kind extends keyof Offer>(kind: Kind): Offer[Kind] =>
  features.flatMap((feature) => (feature[kind] ?? []) as Offer[Kind][number][]) as Offer[Kind]
