/*
 * Types the props of the local set-up, deriving state and commands from the functions that produce
 * them.
 */
import type { LocalPlace, LocalSetup } from '../data/local-setup.ts'
import type { commandsOf } from '../logic/activation.ts'

export interface LocalSetupProps {
  setup: LocalSetup
  state: ReturnType<LocalSetup['state']['get']>
  place: LocalPlace
  /** Those of the chosen computer. */
  commands: ReturnType<ReturnType<typeof commandsOf>['on']> | undefined
}
