/** The button that sends the form stands in the header of the view. */
export const PREPARATION_FORM = 'orchestration-preparation'
