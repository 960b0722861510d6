/** What the views of the assistant share: one action at a time, and how it ended stands above them. */
export interface PellFrame {
  isBusy: boolean
  /** `done` follows a success and may say so. A failure says why. */
  run<Made>(work: () => Promise<Made>, done?: (made: Made) => string | undefined): void
}
