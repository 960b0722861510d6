const SOURCE_TAGS = ['mail-attachment', 'source-file']

/** Says of a document what only the program needs to know. */
const isInternal = (tag: string) => tag === 'mail-attachment' || tag === 'email' || tag.startsWith('source-')

export const isVisibleTag = (tag: string) => typeof tag === 'string' && !isInternal(tag)

/** Whether a document stands for a stored file. */
export const isSourceDocument = (tags: readonly string[]) => SOURCE_TAGS.some((tag) => tags.includes(tag))
