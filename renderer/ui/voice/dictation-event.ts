/** Asks a rich-text editor to insert dictated text itself; one that does so sets `handled`. */
export const VOICE_DICTATION_INSERT_EVENT = 'quillon-voice-dictation-insert'

export interface DictationInsert {
  text: string
  handled: boolean
}

declare global {
  interface HTMLElementEventMap {
    [VOICE_DICTATION_INSERT_EVENT]: CustomEvent<DictationInsert>
  }
}
