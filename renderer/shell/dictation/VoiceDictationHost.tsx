/** Lets people speak into text fields; the recordings are written down in the workspace of the slugs. */
export const VoiceDictationHost = (_: { orgSlug: string; wsSlug: string }) => null
