import { expect, it } from 'vitest'
import { createGate } from './gate.ts'

it('lets so much work in at once, in order, and goes on after a failure', async () => {
  const gate = createGate(6)
  const begun: string[] = []
  const ends = new Map<string, (isFine: boolean) => void>()
  const enter = (name: string, size?: number) =>
    gate(() => {
      begun.push(name)
      return new Promise<string>((done, fail) =>
        ends.set(name, (isFine) => (isFine ? done(name) : fail(new Error(name)))),
      )
    }, size)
  const settle = () => new Promise((done) => setTimeout(done))

  const works = [enter('a'), enter('b'), enter('c'), enter('long', 4), enter('d')]
  await settle()
  // What is long is not passed over for ever by what is short.
  expect(begun).toEqual(['a', 'b', 'c'])
  ends.get('a')!(false)
  await expect(works[0]).rejects.toThrow('a')
  await settle()
  expect(begun).toEqual(['a', 'b', 'c', 'long'])
  ends.get('b')!(true)
  await expect(works[1]).resolves.toBe('b')
  await settle()
  expect(begun).toEqual(['a', 'b', 'c', 'long', 'd'])
})
