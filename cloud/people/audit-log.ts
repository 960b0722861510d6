/*
 * Records what administrators did, with the name copied into the entry, so a later renaming leaves
 * old entries as they were. Empty details are stored as null.
 */
import type { AuditLogEntry } from '../../renderer/api/admin-records.ts'
import type { Account } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'

export const auditLog = (cloud: Cloud) => cloud.table<AuditLogEntry>('auditLog')

/** What an administrator of the platform did stays on record. */
export const audit = (cloud: Cloud, { name }: Account, action: string, target: [type: string, id: string], meta = {}) =>
  auditLog(cloud).add({
    action,
    createdAt: now(),
    adminName: name,
    targetType: target[0],
    targetId: target[1],
    meta: Object.keys(meta).length ? meta : null,
  })
