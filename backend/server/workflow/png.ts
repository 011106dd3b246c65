/** Shades of an image by their place in its palette, as red, green and blue. */
export type Palette = [number, number, number][]

/**
 * Remainders of PNG's CRC-32 for each byte value, so that checksum can work by bytes rather than
 * bits. The typed array turns the signed results of ^ into unsigned ones.
 */
const table = Uint32Array.from({ length: 256 }, (_, byte) => {
  let remainder = byte
  for (let bit = 0; bit < 8; bit++)
    remainder = remainder & 1 ? (remainder >>> 1) ^ 0xedb88320 : remainder >>> 1
  return remainder
})

function checksum(bytes: Uint8Array): number {
  let remainder = 0xffffffff
  for (const byte of bytes) remainder = (table[(remainder ^ byte) & 255] ?? 0) ^ (remainder >>> 8)
  // The >>> 0 makes the complement unsigned: ~0 is -1 and becomes 4294967295.
  return ~remainder >>> 0
}

/**
 * Four bytes, highest first: 258 gives 0, 0, 1, 2.
 */
const number = (value: number) => [value >>> 24, (value >>> 16) & 255, (value >>> 8) & 255, value & 255]

function chunk(name: string, data: Iterable<number>): number[] {
  // The checksum covers name and data, but the length counts data alone, hence the 4 taken off for
  // the name.
  const content = Uint8Array.from([...new TextEncoder().encode(name), ...data])
  return [...number(content.length - 4), ...content, ...number(checksum(content))]
}

async function deflate(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  const packed = new Blob([bytes]).stream().pipeThrough(new CompressionStream('deflate'))
  return new Uint8Array(await new Response(packed).arrayBuffer())
}

const signature = [137, 80, 78, 71, 13, 10, 26, 10]

/** A picture of palette colours as Base64 text of a PNG file. */
export async function encodePng(width: number, pixels: Uint8Array, palette: Palette): Promise<string> {
  const height = pixels.length / width
  const lines = new Uint8Array((width + 1) * height)
  // Each line starts with a filter byte, left at 0 for no filter. With width 3, the second line's
  // pixels start at index 5.
  for (let y = 0; y < height; y++) lines.set(pixels.subarray(y * width, (y + 1) * width), y * (width + 1) + 1)
  const file = [
    ...signature,
    ...chunk('IHDR', [...number(width), ...number(height), 8, 3, 0, 0, 0]),
    ...chunk('PLTE', palette.flat()),
    ...chunk('IDAT', await deflate(lines)),
    ...chunk('IEND', []),
  ]
  return btoa(String.fromCharCode(...file))
}
