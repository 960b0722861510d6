/*
 * Gives typed access to the tables of the assistant; each configuration row carries an id, and
 * checkPellConfig reads the model in use from the first row.
 */
import type { PellAction, PellAssistantConfig, PellConversation, PellKnowledge } from '../../renderer/api/admin-pell.ts'
import type { Cloud } from '../server/cloud.ts'

export const pellConfig = (cloud: Cloud) => cloud.table<PellAssistantConfig & { id: string }>('pellConfig')
export const pellKnowledge = (cloud: Cloud) => cloud.table<PellKnowledge>('pellKnowledge')
export const pellActions = (cloud: Cloud) => cloud.table<PellAction>('pellActions')
export const pellConversations = (cloud: Cloud) => cloud.table<PellConversation>('pellConversations')
