/*
 * Passes four update requests on to the service without arguments; a rejected download or install
 * reaches the caller as it is.
 */
import type { Handlers } from '../../handlers.ts'
import type { DesktopUpdateService } from './update-service.ts'

export const updateHandlers = (updates: DesktopUpdateService) =>
  ({
    'updates.snapshot': () => updates.snapshot(),
    'updates.check': () => updates.check(),
    'updates.download': () => updates.download(),
    'updates.install': () => updates.install(),
  }) satisfies Handlers
