/** The button that tells of running AI work, and the panel that it opens. */
export const AiTasksPanel = () => null
