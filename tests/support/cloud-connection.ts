/*
 * Wires the main process's own cloud services to a fresh temporary folder, so that a test can sign
 * in and call a cloud as the program does. Every call makes its own stores, client and connection,
 * so two connections share no files. The settings get the cloud's address, and `signIn` goes
 * through the connection service.
 */
import { mkdtempSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { BrowserLoginService } from '../../main/services/cloud/browser-login.ts'
import { CloudConnectionService } from '../../main/services/cloud/connection-service.ts'
import { CloudHttpClient } from '../../main/services/cloud/http-client.ts'
import type { StoredCloudSession } from '../../main/services/cloud/records.ts'
import { DesktopSettingsStore } from '../../main/services/settings/settings-store.ts'
import { EncryptedJsonStore } from '../../main/services/stores/encrypted-json-store.ts'

/**
 * XOR with the same byte undoes itself, so one function serves both ways: `a` is 0x61, is kept as
 * 0x34, and 0x34 ^ 0x55 is 0x61 again.
 */
const turn = (bytes: Buffer) => Buffer.from(bytes.map((byte) => byte ^ 0x55))
const secrets = {
  canEncrypt: async () => true,
  encrypt: async (text: string) => turn(Buffer.from(text)),
  decrypt: async (bytes: Buffer) => turn(bytes).toString(),
}

/** The main process's session with a cloud, on a data folder of its own. */
export function connectTo(apiUrl: string, openBrowser: (url: string) => Promise<void> = async () => {}) {
  const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-connection-'))
  const client = new CloudHttpClient()
  const sessions = new EncryptedJsonStore<StoredCloudSession>(path.join(folder, 'cloud-session.v1.json'), secrets)
  const settings = new DesktopSettingsStore(path.join(folder, 'settings.json'), apiUrl)
  const browserLogin = new BrowserLoginService(openBrowser)
  const cloud = new CloudConnectionService(sessions, settings, client, browserLogin, 'en-GB')
  const signIn = (name = 'ada') => cloud.login({ email: `${name}@acme.test`, password: SEED_PASSWORD })
  return { folder, client, sessions, settings, cloud, signIn }
}
