const NONE: ReadonlySet<string> = new Set()

/** The projects on which an agent works right now. */
export const useGeneratingProjects = (): ReadonlySet<string> => NONE
