/*
 * Draws a flow version as rows of boxes, the applicant's step first and then one row per stage.
 * Lines and boxes are collected apart, so that the boxes are painted over the ends of the lines.
 */
import { progress, type Instance } from '../workflow/instance'
import type { FlowVersion } from '../workflow/versions'

const width = 360
const rowHeight = 84
const box = { width: 128, height: 40 }
const colours = { ahead: '#c9cdd4', done: '#00a870', now: '#1976ff' }

/** The steps from top to bottom as SVG; the colour tells where the request stands. */
export function chartMarkup(version: FlowVersion, instance?: Instance): string {
  const stages = [[version.applicantStep], ...version.stages]
  const lines: string[] = []
  const boxes = stages.flatMap((steps, stage) =>
    steps.map((step, at) => {
      // With two steps in the stage right below the applicant's, x is 90 and 270 and y is 126.
      const [x, y] = [(width / steps.length) * (at + 0.5), rowHeight * (stage + 0.5)]
      // For y 126 the line starts at 42, the centre of the row above, drops by 42, runs across to
      // x and ends at 126.
      if (stage) lines.push(`<path d="M${width / 2} ${y - rowHeight}v${rowHeight / 2}H${x}V${y}"/>`)
      const colour = colours[instance ? progress(instance, step) : 'ahead']
      const corner = `x="${x - box.width / 2}" y="${y - box.height / 2}"`
      return (
        `<rect ${corner} width="${box.width}" height="${box.height}" rx="6" fill="${colour}"/>` +
        `<text x="${x}" y="${y + 5}">${step.actname}</text>`
      )
    }),
  )
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${rowHeight * stages.length}">` +
    `<g fill="none" stroke="${colours.ahead}" stroke-width="2">${lines.join('')}</g>` +
    `<g fill="#fff" font-size="14" text-anchor="middle">${boxes.join('')}</g></svg>`
  )
}
