import { createContext, use } from 'react'

/** The numbers that the canvas shows, by the step's place in the run. */
export const StepNumbersContext = createContext<ReadonlyMap<number, number>>(new Map())

/** What a step of the run is numbered, wherever it is named. One that nothing leads to has no number. */
export function useStepNumber() {
  const numbers = use(StepNumbersContext)
  return (index: number) => numbers.get(index) ?? '–'
}
