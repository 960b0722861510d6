interface Props {
  open: boolean
  onOpen(): void
  onClose(): void
  /** Where the links of the current workspace start; empty when there is none. */
  wsBase: string
}

/** The bell with the number of unread notices, and the panel that it opens. */
export const NotificationCenter = (_: Props) => null
