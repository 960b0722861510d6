import { rmSync } from 'node:fs'
import { setTimeout as pause } from 'node:timers/promises'

/** A browser that was just ended may still write into its profile: then the folder is emptied again. */
export async function removeFolder(folder: string) {
  for (let attempt = 0; ; attempt++) {
    try {
      return rmSync(folder, { recursive: true, force: true })
    } catch (error) {
      if (attempt === 50) throw error
      await pause(200)
    }
  }
}
