import { expect, it } from 'vitest'
import { parseSseResponse } from './event-streams.ts'

async function read(stream: string, pieceBytes: number) {
  const bytes = new TextEncoder().encode(stream)
  const body = new ReadableStream({
    start(controller) {
      for (let at = 0; at < bytes.length; at += pieceBytes) controller.enqueue(bytes.slice(at, at + pieceBytes))
      controller.close()
    },
  })
  const events = []
  for await (const { event, data } of parseSseResponse(new Response(body))) events.push([event, data])
  return events
}

it.each([
  ['an event', 'event: complete\ndata: {"name":"Étude €"}\n\n', [['complete', { name: 'Étude €' }]]],
  ['an unfinished last line', 'event: a\ndata: 1\nevent: b\r\ndata: 2', [['a', 1], ['b', 2]]], // prettier-ignore
  ['a broken line, which takes its name along', 'event: error\ndata: {\ndata: {}\n', []],
  ['data over two lines', 'event: a\ndata: 1\ndata: 2\n', [['a', 1]]],
  ['lines of other kinds', ': ping\nid: 4\nevent:a\ndata: 1\n\nevent: b\n\nretry: 3\ndata: null\n', [['b', null]]],
])('reads %s', async (_, stream, events) => {
  for (const pieceBytes of [1, 7, 1000]) expect(await read(stream, pieceBytes)).toEqual(events)
})
