import { offered } from '../../../core/features.ts'

/** The records of the home itself. */
const OWN = ['mission', 'todo', 'decision', 'member', 'insight', 'event']

export const isOwnPanel = (type: string) => OWN.includes(type)
export const registeredPanel = (type: string) => offered('panels').find((panel) => panel.type === type)
/** An old link may name what no longer exists. */
export const isPanelKnown = (type: string) => isOwnPanel(type) || registeredPanel(type) !== undefined
