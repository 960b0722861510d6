/** What the views of the assistant share: one action at a time, and how it ended stands above them. */
export interface PellFrame {
  isBusy: boolean
  /** `done` follows a success and may say so. A failure says why. */
  /** What was said above the views holds until somebody changes something. */
  forget(): void
  run<Made>(work: () => Promise<Made>, done?: (made: Made) => string | undefined): void
}
