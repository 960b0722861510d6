/*
 * Decides which modules a project shows: its own stored configuration if that is usable, otherwise
 * one of two built-in sets chosen by kindKey.
 */
import type { Project, ProjectExperienceConfig } from '../../../api/projects.ts'

const PROJECT_EXPERIENCE_CONFIG: ProjectExperienceConfig = {
  schemaVersion: 1,
  defaultModule: 'overview',
  modules: ['overview', 'tasks', 'documents', 'roadmap', 'activity', 'orchestration'],
}

export const CASE_EXPERIENCE_CONFIG: ProjectExperienceConfig = {
  schemaVersion: 1,
  defaultModule: 'messages',
  modules: ['overview', 'messages', 'documents', 'deadlines', 'tasks', 'activity', 'orchestration'],
}

/** Which modules a project has, in which order, and on which it opens. */
export function resolveProjectExperience(
  project: Pick<Project, 'kindKey' | 'experienceConfig'> | null | undefined,
): ProjectExperienceConfig {
  const config = project?.experienceConfig
  // A missing project also lands here, because its schemaVersion is undefined.
  if (config?.schemaVersion !== 1 || !Array.isArray(config.modules) || !config.modules.length)
    return project?.kindKey === 'case' ? CASE_EXPERIENCE_CONFIG : PROJECT_EXPERIENCE_CONFIG
  // The Set keeps the first occurrence, so orchestration stays where the configuration lists it
  // and is appended only when absent.
  const modules = [...new Set([...config.modules, 'orchestration'])]
  const { defaultModule } = config
  return { schemaVersion: 1, modules, defaultModule: modules.includes(defaultModule) ? defaultModule : modules[0]! }
}
