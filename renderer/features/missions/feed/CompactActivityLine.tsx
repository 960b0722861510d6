/*
 * One line of activity that can be opened when there is more to read than the line itself shows.
 */
import type { ComponentProps } from 'react'
import { OpeningLine } from '../failure/OpeningLine.tsx'

/**
 * Counted in characters after trimming, not measured on screen.
 */
const LINE_LENGTH = 72

interface Props extends Omit<ComponentProps<typeof OpeningLine>, 'children'> {
  /** More than the preview says. */
  extra?: string
}

export function CompactActivityLine({ preview = '', extra = '', ...line }: Props) {
  const [short, long] = [preview.trim(), extra.trim()]
  const full = long || short
  // Extra text equal to the preview adds nothing, so "Done" with extra "Done" stays closed; a lone
  // preview of 73 characters can be opened.
  const canOpen = (long !== '' && long !== short) || full.length > LINE_LENGTH
  return (
    <OpeningLine {...line} preview={short}>
      {canOpen && <p className="whitespace-pre-wrap wrap-anywhere">{full}</p>}
    </OpeningLine>
  )
}
