import { existsSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'

/** Scripts in place of the desktop's own small programs: what they are called with is kept, and they answer as told. */
export class DesktopTools {
  readonly folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-desktop-tools-'))

  /** For the program's environment. */
  get env() {
    return { PATH: `${this.folder}${path.delimiter}${process.env['PATH'] ?? ''}` }
  }

  script(name: 'notify-send' | 'xdg-open' | 'zenity', answer: string) {
    const text = `#!/bin/sh\necho "$*" >> "${this.folder}/${name}.calls"\n${answer}\n`
    writeFileSync(path.join(this.folder, name), text, { mode: 0o755 })
  }

  calls(name: string): string[] {
    const file = path.join(this.folder, `${name}.calls`)
    return existsSync(file) ? readFileSync(file, 'utf8').split('\n').filter(Boolean) : []
  }
}
