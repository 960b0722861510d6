import { createStore } from '../../core/store.ts'
import type { LocalRunnersTabId } from './panel/LocalRunnersTabs.tsx'

/** The part of “This computer” that is open; null while the panel is closed. */
export const openTab = createStore<LocalRunnersTabId | null>(null)

/** Leads to where something about this computer is settled. */
export const openThisComputer = (tab: LocalRunnersTabId = 'execution') => openTab.set(tab)
