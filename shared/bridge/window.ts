export interface WindowControlsBridge {
  minimize(): Promise<void>
  toggleMaximize(): Promise<boolean>
  close(): Promise<void>
  isMaximized(): Promise<boolean>
  /** The page records a meeting: whoever quits now is asked first. */
  holdRecording(isRecording: boolean): Promise<void>
}
