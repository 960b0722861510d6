/** The canvas calls all that stands on it "node" or "edge", in English. Its own name says what it is. */
export const UNNAMED_KIND = { 'aria-roledescription': undefined }
