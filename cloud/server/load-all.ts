import { readdirSync } from 'node:fs'
import path from 'node:path'
import { pathToFileURL } from 'node:url'

/** Every file of a folder is part of the cloud, under its name: adding one needs no list. */
export async function loadAll<Module>(folder: string): Promise<Map<string, Module>> {
  const files = readdirSync(path.join(import.meta.dirname, '..', folder), { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .toSorted()
  const load = async (file: string): Promise<[string, Module]> => {
    const module = await import(pathToFileURL(path.join(import.meta.dirname, '..', folder, file)).href)
    return [file.slice(0, -'.ts'.length), module as Module]
  }
  return new Map(await Promise.all(files.map(load)))
}
