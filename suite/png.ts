const crcTable = Uint32Array.from({ length: 256 }, (_, byte) => {
  let rest = byte
  for (let bit = 0; bit < 8; bit++) rest = rest & 1 ? (rest >>> 1) ^ 0xedb88320 : rest >>> 1
  return rest
})

const checksum = (bytes: Uint8Array) =>
  ~bytes.reduce((sum, byte) => crcTable[(sum ^ byte) & 255]! ^ (sum >>> 8), ~0)

function chunk(type: string, data: Uint8Array) {
  const bytes = new Uint8Array(data.length + 12)
  bytes.set(new TextEncoder().encode(type), 4)
  bytes.set(data, 8)
  const view = new DataView(bytes.buffer)
  view.setUint32(0, data.length)
  view.setInt32(data.length + 8, checksum(bytes.subarray(4, -4)))
  return bytes
}

/** A PNG of a few colours, such as "dfe8ec"; `pick` says which of them a point has. */
export async function png(
  width: number,
  height: number,
  colours: string[],
  pick: (x: number, y: number) => number,
) {
  const header = new Uint8Array(13)
  new DataView(header.buffer).setUint32(0, width)
  new DataView(header.buffer).setUint32(4, height)
  // Eight bits a point, which name a colour of the palette.
  header.set([8, 3], 8)
  const palette = colours.flatMap(colour =>
    [0, 2, 4].map(at => Number.parseInt(colour.slice(at, at + 2), 16)),
  )
  // Each line begins with its filter: none.
  const points = new Uint8Array((width + 1) * height).map((_, index) => {
    const [x, y] = [(index % (width + 1)) - 1, Math.floor(index / (width + 1))]
    return x < 0 ? 0 : pick(x, y)
  })
  const packed = new Blob([points]).stream().pipeThrough(new CompressionStream('deflate'))
  return new Blob(
    [
      Uint8Array.of(0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a),
      chunk('IHDR', header),
      chunk('PLTE', Uint8Array.from(palette)),
      chunk('IDAT', new Uint8Array(await new Response(packed).arrayBuffer())),
      chunk('IEND', new Uint8Array()),
    ],
    { type: 'image/png' },
  )
}

/** The picture of a person without a face, in the colours of the wall, the head and the shoulders. */
export const portrait = (...colours: [string, string, string]) =>
  png(120, 120, colours, (x, y) => {
    if (Math.hypot(x - 60, y - 48) < 24) return 1
    return Math.hypot(x - 60, y - 124) < 46 ? 2 : 0
  })
