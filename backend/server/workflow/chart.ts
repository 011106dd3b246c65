import { progress, type Instance } from './instance'
import letterLines from './letters.txt?raw'
import { encodePng, type Palette } from './png'
import type { FlowVersion } from './versions'

const palette: Palette = [
  [255, 255, 255],
  [104, 112, 125],
  [0, 128, 85],
  [21, 101, 216],
]
const paper = 0
const colours = { ahead: 1, done: 2, now: 3 }

const width = 720
const rowHeight = 168
const boxHeight = 80
const letterSize = 24

/**
 * The letters that step names are made of, since the server has no fonts. A line holds a letter and, in Base64,
 * its dots row by row; they are taken from Noto Sans CJK (SIL Open Font License). flows.test.ts draws new ones.
 */
export const letters = new Map(letterLines.split('\n').map((line) => [line[0], line.slice(1)]))

type Fill = (left: number, top: number, wide: number, high: number, colour: number) => void

/** A letter that isn't known shows as a dash. */
function write(letter: string, left: number, top: number, fill: Fill): void {
  const bytes = atob(letters.get(letter) ?? '')
  if (!bytes) fill(left + 4, top + letterSize / 2, letterSize - 8, 2, paper)
  for (let dot = 0; dot < bytes.length * 8; dot++) {
    const isSet = bytes.charCodeAt(dot >> 3) & (128 >> (dot & 7))
    if (isSet) fill(left + (dot % letterSize), top + Math.floor(dot / letterSize), 1, 1, paper)
  }
}

/** The steps from top to bottom with their names; the colour tells where the request stands. */
export function drawChart(version: FlowVersion, instance?: Instance): Promise<string> {
  const stages = [[version.applicantStep], ...version.stages]
  const pixels = new Uint8Array(width * rowHeight * stages.length).fill(paper)
  const fill: Fill = (left, top, wide, high, colour) => {
    for (let y = top; y < top + high; y++) pixels.fill(colour, y * width + left, y * width + left + wide)
  }
  const middleOf = (stage: number) => rowHeight * (stage + 0.5)
  fill(width / 2 - 2, middleOf(0), 4, rowHeight * (stages.length - 1), colours.ahead)
  stages.forEach((steps, stage) => {
    const y = middleOf(stage)
    const column = width / steps.length
    const boxWidth = Math.min(260, column - 24)
    fill(column / 2, y - 2, width - column, 4, colours.ahead)
    steps.forEach((step, at) => {
      const x = column * (at + 0.5)
      const colour = colours[instance ? progress(instance, step) : 'ahead']
      fill(x - boxWidth / 2, y - boxHeight / 2, boxWidth, boxHeight, colour)
      const name = step.actname.split('')
      name.forEach((letter, at) =>
        write(letter, x + (at - name.length / 2) * letterSize, y - letterSize / 2, fill),
      )
    })
  })
  return encodePng(width, pixels, palette)
}
