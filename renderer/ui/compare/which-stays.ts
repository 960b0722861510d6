import { registerSignOutReset } from '../../core/sign-out.ts'
import { createStore } from '../../core/store.ts'
import type { ComparedText } from './types.ts'

export interface Question {
  texts: readonly ComparedText[]
  onChoose(keepsMine: boolean): void
}

export const openQuestion = createStore<Question | null>(null)
registerSignOutReset(() => openQuestion.set(null))

/** For fields that have no room for two texts: asks in a dialog over the screen. Whoever closes it is asked again later. */
export const askWhichStays = (question: Question) => openQuestion.set(question)
