const texts = {
  'api.memory.confirmFailed': 'The memory could not be confirmed.',
  'api.memory.consolidateFailed': 'The memory could not be tidied up.',
  'api.memory.deprecateFailed': 'The memory could not be set aside.',
  'api.memory.fetchDetailFailed': 'This memory could not be loaded.',
  'api.memory.fetchFailed': 'The memories could not be loaded.',
  'api.memory.pinFailed': 'The memory could not be pinned.',
  'api.memory.resolveConflictFailed': 'The contradiction could not be settled.',
  'api.memory.updateFailed': 'The memory could not be changed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
