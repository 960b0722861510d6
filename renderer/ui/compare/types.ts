import type { ReactNode } from 'react'

export interface ComparedText {
  /** Names a field where there are several, such as a subject. */
  label?: string
  /** Markdown, unless it `isPlain`. */
  mine: string
  theirs: string
  isPlain?: boolean
}

export interface TextChoiceProps {
  title: string
  /** What the choice means. */
  children: ReactNode
  /** Those that are alike don't show. */
  texts: readonly ComparedText[]
  isBusy?: boolean
  onChoose(keepsMine: boolean): void
}
