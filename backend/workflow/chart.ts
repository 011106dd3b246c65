/*
 * Draws a flow as a PNG, one row of boxes per stage with the applicant on top. Everything is
 * painted into a single array of palette indices, so later fills cover earlier ones: connecting
 * lines first, then boxes, then the digits in the paper colour.
 */
import { progress, type Instance } from './instance'
import { encodePng, type Palette } from './png'
import type { FlowVersion } from './versions'

const palette: Palette = [
  [255, 255, 255],
  [201, 205, 212],
  [0, 168, 112],
  [25, 118, 255],
]
const paper = 0
const colours = { ahead: 1, done: 2, now: 3 }

const width = 360
const box = { width: 104, height: 44 }
const rowHeight = 84

/** The digits as three columns of five rows. */
const digits = [
  '111101101101111',
  '010110010010111',
  '111001111100111',
  '111001111001111',
  '101101111001001',
  '111100111001111',
  '111100111101111',
  '111001001001001',
  '111101111101111',
  '111101111001111',
]

/** The steps from top to bottom, numbered by stage; the colour tells where the request stands. */
export function drawChart(version: FlowVersion, instance?: Instance): Promise<string> {
  const stages = [[version.applicantStep], ...version.stages]
  const pixels = new Uint8Array(width * rowHeight * stages.length).fill(paper)
  const fill = (left: number, top: number, wide: number, high: number, colour: number) => {
    for (let y = top; y < top + high; y++) pixels.fill(colour, y * width + left, y * width + left + wide)
  }
  stages.forEach((steps, stage) => {
    const top = stage * rowHeight + (rowHeight - box.height) / 2
    // Runs from the bottom of the row above, 40 pixels over this top, to the middle of this row's
    // boxes.
    if (stage) fill(width / 2 - 1, top - rowHeight + box.height, 2, rowHeight - box.height / 2, colours.ahead)
    const column = width / steps.length
    // Joins the centres of the outer boxes: two steps give 90 to 270, a single step a width of 0.
    fill(column / 2, top + box.height / 2 - 1, width - column, 2, colours.ahead)
    steps.forEach((step, at) => {
      const left = Math.round(column * (at + 0.5) - box.width / 2)
      const colour = colours[instance ? progress(instance, step) : 'ahead']
      fill(left, top, box.width, box.height, colour)
      // The applicant's row is 1; from the tenth row on there is no digit and the boxes stay
      // blank.
      const dots = [...(digits[stage + 1] ?? '')]
      dots.forEach((dot, at) => {
        const [x, y] = [left + 45 + (at % 3) * 5, top + 10 + Math.floor(at / 3) * 5]
        if (dot === '1') fill(x, y, 5, 5, paper)
      })
    })
  })
  return encodePng(width, pixels, palette)
}
