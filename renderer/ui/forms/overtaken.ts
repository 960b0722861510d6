import { UserFacingError } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'

/**
 * What a save ends with when somebody else has changed the same meanwhile: nothing was sent. Tried once more, it stores
 * over their words.
 */
export class OvertakenError extends UserFacingError {
  constructor() {
    super(text('forms.changedElsewhere'))
  }
}
