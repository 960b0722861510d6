/*
 * Gives the tables for labels, custom fields and automations, whose rows each name the project
 * they belong to.
 */
import type { CustomField, ProjectAutomation, ProjectLabel } from '../../renderer/api/project-settings.ts'
import type { Cloud } from '../server/cloud.ts'

type OfProject<Row> = Row & { projectId: string }

export const labels = (cloud: Cloud) => cloud.table<OfProject<ProjectLabel>>('labels')
export const customFields = (cloud: Cloud) => cloud.table<OfProject<CustomField>>('customFields')
export const automations = (cloud: Cloud) => cloud.table<OfProject<ProjectAutomation>>('automations')
