/*
 * Opens dialogs, links and notifications by running small desktop programs and translating their
 * exit codes and output into Electron's results. They all go through `run`, which resolves with
 * whatever code the program ended with and rejects when it cannot be started. What a code means is
 * left to the caller, and so is a rejection: the error box swallows it, the notification turns it
 * into `failed`, the others pass it on.
 */
import type * as Electron from 'electron'
import { spawn } from 'node:child_process'
import { EventEmitter } from 'node:events'

/** Runs one of the desktop's own small programs; a test puts its own on PATH. */
const run = (command: string, args: string[]) =>
  new Promise<{ code: number | null; output: string }>((done, fail) => {
    const child = spawn(command, args, { stdio: ['ignore', 'pipe', 'ignore'] })
    let output = ''
    child.stdout.setEncoding('utf8').on('data', (text: string) => (output += text))
    child.on('error', () => fail(new Error(`This computer has no "${command}" program.`)))
    // `close` comes after the output has been read to its end, which `exit` does not promise. The
    // code is null when a signal ended the program.
    child.on('close', (code) => done({ code, output }))
  })

type OpenOptions = Electron.OpenDialogOptions

async function showOpenDialog(first: unknown, second?: OpenOptions): Promise<Electron.OpenDialogReturnValue> {
  // Electron allows a window as the first argument; it is dropped here.
  const options = second ?? (first as OpenOptions)
  const args = ['--file-selection', `--title=${options.title ?? ''}`]
  if (options.properties?.includes('openDirectory')) args.push('--directory')
  if (options.defaultPath) args.push(`--filename=${options.defaultPath}`)
  const { code, output } = await run('zenity', args)
  const chosen = output.replace(/\n$/, '')
  return code === 0 && chosen ? { canceled: false, filePaths: [chosen] } : { canceled: true, filePaths: [] }
}

/** A question with two answers. */
async function showMessageBox(options: Electron.MessageBoxOptions): Promise<Electron.MessageBoxReturnValue> {
  const { message, detail = '', buttons = [], cancelId = 0 } = options
  // Holds for two buttons only, with `cancelId` 0 or 1. With `['Delete', 'Keep']` and `cancelId`
  // 1, `other` is 0: accepting exits with code 0 and answers 0, while any other ending answers 1.
  const other = 1 - cancelId
  const { code } = await run('zenity', [
    '--question',
    '--default-cancel',
    '--no-markup',
    '--title=Quillon',
    `--text=${message}\n\n${detail}`,
    `--cancel-label=${buttons[cancelId]}`,
    `--ok-label=${buttons[other]}`,
  ])
  return { response: code === 0 ? other : cancelId, checkboxChecked: false }
}

function showErrorBox(title: string, content: string) {
  console.error(`[runtime] ${title}: ${content}`)
  run('zenity', ['--error', `--title=${title}`, '--no-markup', `--text=${content}`]).catch(() => {})
}

export const dialog = { showErrorBox, showMessageBox, showOpenDialog } as Pick<
  Electron.Dialog,
  'showErrorBox' | 'showMessageBox' | 'showOpenDialog'
>

export const shell: Pick<Electron.Shell, 'openExternal'> = {
  async openExternal(url) {
    await run('xdg-open', [url])
  },
}

/** A desktop notification whose click comes back as an event. */
export class Notification extends EventEmitter {
  static isSupported() {
    return true
  }
  private readonly options: Electron.NotificationConstructorOptions
  constructor(options: Electron.NotificationConstructorOptions = {}) {
    super()
    this.options = options
  }
  show() {
    const { title = '', body = '' } = this.options
    // With `--wait` the program lives as long as the notification and prints the name of a chosen
    // action, here `default`. The `--` keeps a title that starts with a dash from being read as an
    // option.
    run('notify-send', ['--app-name=Quillon', '--action=default=Open', '--wait', '--', title, body]).then(
      ({ output }) => this.emit(output.trim() === 'default' ? 'click' : 'close'),
      () => this.emit('failed', {}, 'no notification program'),
    )
    this.emit('show')
  }
  close() {}
}
