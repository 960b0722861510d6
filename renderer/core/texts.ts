/**
 * The type of the English table. Every file of `locales/en` adds its own keys to it, so a misspelt key is a
 * compile error without a central list.
 */
// oxlint-disable-next-line typescript/no-empty-interface, typescript/no-empty-object-type
export interface TextTable {}

type Key = keyof TextTable & string
type Bare<K extends string> = K extends `${infer Base}_one` ? Base : K extends `${string}_other` ? never : K

/** What a call may name: plural texts are named without their `_one` and `_other`. */
export type TextKey = Bare<Key>

export type TextValues = Record<string, string | number>
