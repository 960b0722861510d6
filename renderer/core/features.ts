import type { LucideIcon } from 'lucide-react'
import type { ComponentType, ReactNode } from 'react'
import {
  ADDRESSES,
  type Address,
  type Guard,
  type KnownPath,
  type Listing,
  type Need,
  type TitlePart,
} from './addresses.ts'
import { loadTexts } from './i18n.ts'
import { loadOnce } from './loaded.ts'
import type { TextKey } from './texts.ts'

export type Load<Props = object> = () => Promise<{ default: ComponentType<Props> }>

interface ScreenCode {
  load: Load
  /** What it asks the cloud first, below the workspace's address: at the start that doesn't wait for its code. */
  asks?: readonly string[]
}

/** A screen behind an address. Its module loads when the address is first opened. */
export type Screen = ScreenCode &
  (
    | { path: KnownPath; guard?: undefined }
    /** Behind an address that only the feature knows. */
    | { path: string; guard: Guard; title?: readonly TitlePart[]; listing?: Listing }
  )

/** Something the command palette offers: it opens an address. */
export interface Command {
  id: string
  title: TextKey
  /** Below the open workspace, such as `settings?panel=new`, or with a slash before it anywhere. */
  to: string
  icon?: LucideIcon
  /** More words by which it is found, in both languages and in small letters. */
  words?: string
  needs?: Need
}

/** What a panel gets. After a reload there is no `data`: it reads its record by the id. */
export interface PanelProps<Data = unknown> {
  id: string
  data: Data | undefined
  /** Leaves this panel for the one below it. */
  onClose(): void
}

/** What slides over any screen, opened by its type. */
export interface Panel {
  type: string
  load: Load<PanelProps<never>>
  /** 540 unless said. */
  width?: number
  /** It pads and scrolls by itself. */
  isBare?: true
}

/**
 * The slots in which a feature can put something of its own, each with what it hands over. Whoever shows a slot
 * declares it here, as every file of texts declares its keys.
 */
// oxlint-disable-next-line typescript/no-empty-interface, typescript/no-empty-object-type
export interface Slots {}

/** Something that stands in a slot for as long as the slot is on the screen. */
export type Widget = { [Name in keyof Slots]: { id: string; slot: Name; load: Load<Slots[Name]> } }[keyof Slots]

/** Sends one kind of what people add line by line and leave: its outboxes are named after the kind. */
export interface Sender {
  kind: string
  load: () => Promise<{ default: (entry: never) => Promise<unknown> }>
}

/** What a feature offers to the rest of the page: its `index.ts` exports this and nothing heavy. */
export interface Feature {
  screens?: Screen[]
  commands?: Command[]
  panels?: Panel[]
  /** For what was still on its way when the window was closed. */
  senders?: Sender[]
  widgets?: Widget[]
  /** What the feature knows on every screen: they stand around the whole page, so they load with it. */
  providers?: ComponentType<{ children: ReactNode }>[]
  /** Folders of texts that it shows beside its own. */
  texts?: string[]
}

const features = new Map<string, Feature>()

/** Waits for the texts of a feature, its own and those that it borrows. */
const textsOf = (name: string) =>
  Promise.all([name, ...(features.get(name)?.texts ?? [])].map((folder) => loadTexts(folder)))

/** Code that is shown once its feature's texts are there too. */
export const withTexts = <Module>(name: string, load: () => Promise<Module>) =>
  loadOnce(async () => {
    const [module] = await Promise.all([load(), textsOf(name)])
    return module
  })

/** Takes what the features offer, each by the name of its folder. */
export function registerFeatures(found: Record<string, Feature>) {
  for (const [name, feature] of Object.entries(found)) {
    // Screens with the same code stay one screen.
    const loads = new Map<unknown, unknown>()
    const ready = <Offer extends { load: unknown }>(offer: Offer): Offer => {
      const load = loads.get(offer.load) ?? withTexts(name, offer.load as () => Promise<unknown>)
      loads.set(offer.load, load)
      return { ...offer, load }
    }
    const { screens = [], panels = [], senders = [], widgets = [] } = feature
    features.set(name, {
      ...feature,
      screens: screens.map(ready),
      panels: panels.map(ready),
      senders: senders.map(ready),
      widgets: widgets.map(ready),
    })
  }
}

type Offer = Required<Feature>

export const offered = <Kind extends Exclude<keyof Offer, 'texts'>>(kind: Kind): Offer[Kind] =>
  [...features.values()].flatMap((feature) => (feature[kind] ?? []) as Offer[Kind][number][]) as Offer[Kind]

/** Every address: those of the table, then those that only a feature knows. */
export const allAddresses = (): Address[] => [
  ...ADDRESSES,
  ...offered('screens').flatMap((screen) => (screen.guard ? [{ title: [], ...screen }] : [])),
]
