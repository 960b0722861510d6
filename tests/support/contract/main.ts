/**
 * A tiny program that tries what the product relies on of its desktop runtime, and prints what it saw. It runs the
 * same on Electron and on our own runtime.
 */
import { app, BrowserWindow, dialog, ipcMain, Notification, safeStorage, session, shell } from 'electron'
import { writeFileSync } from 'node:fs'
import path from 'node:path'

const seen: Record<string, unknown> = {}
const folder = import.meta.dirname
const pageFile = path.join(folder, 'page.html')

/**
 * Something that never happens is recorded as `never` after five seconds, so one missing event
 * doesn't keep the remaining checks from running.
 */
const withTimeout = (promise: Promise<unknown>) =>
  Promise.race([promise, new Promise((done) => setTimeout(() => done('never'), 5000))])

async function tryAll() {
  await app.whenReady()
  const asked: string[] = []
  session.defaultSession.setPermissionRequestHandler((_contents, permission, answer) => answer(permission === 'media'))
  session.defaultSession.setPermissionCheckHandler((_contents, permission, _origin, details) => {
    asked.push(String(details.requestingUrl).split('/').pop()!)
    return permission === 'media'
  })

  session.defaultSession.webRequest.onBeforeRequest({ urls: ['file://*'] }, ({ url }, answer) =>
    answer({ cancel: url.includes('secret') }),
  )

  const window = new BrowserWindow({
    width: 900,
    height: 500,
    show: false,
    webPreferences: { preload: path.join(folder, 'preload.cjs'), contextIsolation: true, sandbox: true },
  })
  ipcMain.handle('echo', (_event, value: unknown) => value)
  ipcMain.handle('refuse', () => {
    throw new TypeError('Not this one.')
  })
  ipcMain.handle('sender', (event) => event.senderFrame === event.sender.mainFrame)
  // The page reports its own findings through this channel. It is set up before the page loads,
  // since the page may call as soon as it runs.
  const results = new Promise((done) => ipcMain.handle('done', (_event, value) => done(value)))

  const opened: string[] = []
  window.webContents.setWindowOpenHandler(({ url }) => {
    opened.push(url)
    return { action: 'deny' }
  })
  const prevented: string[] = []
  window.webContents.on('will-navigate', (event) => {
    prevented.push(event.url)
    event.preventDefault()
  })
  // The listener stands before `loadFile`, because the event can come while the page is still
  // loading.
  const ready = new Promise((done) => window.once('ready-to-show', () => done('yes')))
  await window.loadFile(pageFile)
  seen['ready-to-show'] = await withTimeout(ready)
  // The byte 255 and the accented letter show whether binary data and text cross unchanged.
  window.webContents.send('push', new Uint8Array([1, 2, 255]), { text: 'é' })
  seen['page'] = await withTimeout(results)
  // A copy fixes what had been seen by now, whatever the handlers add later.
  seen['opened'] = [...opened]
  seen['prevented'] = [...prevented]
  seen['still on its page'] = window.webContents.getURL().endsWith('page.html')
  seen['permissions asked for'] = [...new Set(asked)]

  const reloaded = new Promise((done) => window.webContents.once('did-navigate', () => done('yes')))
  window.webContents.reload()
  seen['reload is a navigation'] = await withTimeout(reloaded)

  const secret = await safeStorage.encryptStringAsync('sésame')
  // Should be false: the part `same` is plain ASCII, so it would be found in the bytes if the text
  // were kept as it is.
  seen['secret is readable'] = secret.includes('same')
  seen['secret comes back'] = (await safeStorage.decryptStringAsync(secret)).result

  seen['folder'] = await dialog.showOpenDialog({ title: 'Choose', properties: ['openDirectory'] })
  const notification = new Notification({ title: 'New', body: 'Item' })
  const clicked = new Promise((done) => notification.once('click', () => done('clicked')))
  notification.show()
  seen['notification'] = await withTimeout(clicked)
  await shell.openExternal('https://quillon.example/')

  const gone = new Promise((done) => window.webContents.once('destroyed', () => done('yes')))
  const closed = new Promise((done) => window.once('closed', () => done('yes')))
  // With no listener for this event, Electron quits when the last window closes, which would start
  // the quit before its handler below is in place.
  app.once('window-all-closed', () => {})
  window.close()
  seen['closed'] = [await withTimeout(closed), await withTimeout(gone)]

  let quits = 0
  app.on('before-quit', (event) => {
    // The first quit is held back to write the results, and the timer asks again 20 ms later. By
    // then `quits` is 1, so the second one goes through.
    if (quits++ > 0) return
    event.preventDefault()
    seen['quit can wait'] = true
    writeFileSync(process.env['RESULT_FILE']!, JSON.stringify(seen))
    setTimeout(() => app.quit(), 20)
  })
  app.quit()
}

tryAll().catch((error: unknown) => {
  console.error(error)
  // `exit` skips `before-quit`, so a run that failed on the way writes no result file and ends
  // with code 1.
  app.exit(1)
})
