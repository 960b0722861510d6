import { chmodSync, mkdtempSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { removeFolder } from './remove-folder.ts'

/** Each run has a temporary folder of its own, and whatever its tests leave there goes with it. */
export default function setup() {
  const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-tests-'))
  // Run as root, some tests act as another user.
  chmodSync(folder, 0o711)
  process.env['TMPDIR'] = folder
  return () => removeFolder(folder)
}
