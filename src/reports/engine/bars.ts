import {
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  Legend,
  LinearScale,
  Tooltip,
  type Plugin,
} from 'chart.js'
import type { Row } from '../../core/answers'
import { cellOf, type NamedColumn } from './columns'

Chart.register(BarController, BarElement, CategoryScale, LinearScale, Legend, Tooltip)

/** A column that is drawn as bars. */
export interface Series extends NamedColumn {
  colour: string
  /** Whether the colour is too pale for a white label. */
  isPale?: boolean
  /** Series of one stack make one bar. */
  stack?: string
}

/** One line of a chart. */
export interface Category {
  label: string
  row: Row
  isOwn?: boolean
}

const ink = '#111'
const gap = 4
const tenThousands = new Intl.NumberFormat('zh-CN', { notation: 'compact', maximumFractionDigits: 2 })

/** A long name takes two short lines, so that it leaves the bars their room; the tooltip tells it whole. */
function inLines(label: string): string[] {
  if (label.length <= 8) return [label]
  return [label.slice(0, 8), label.length > 14 ? `${label.slice(8, 13)}…` : label.slice(8)]
}

/** Shades the user's own line and the one that is pointed at. */
const shading = (categories: readonly Category[]): Plugin<'bar'> => ({
  id: 'shading',
  beforeDraw(chart) {
    const { ctx, chartArea, width, canvas } = chart
    const height = chartArea.height / categories.length
    const pointed = chart.getActiveElements()[0]?.index
    ctx.save()
    categories.forEach(({ isOwn }, at) => {
      ctx.fillStyle = isOwn ? getComputedStyle(canvas).getPropertyValue('--own-row') : '#0001'
      if (isOwn || at === pointed) ctx.fillRect(0, chartArea.top + at * height, width, height)
    })
    ctx.restore()
  },
})

/** Writes each value inside the right end of its bar, or behind the stack where the bar is too short. Millions are rounded there. */
const labelling = (series: readonly Series[], categories: readonly Category[]): Plugin<'bar'> => ({
  id: 'labelling',
  afterDatasetsDraw(chart) {
    const { ctx } = chart
    const shown = [...series.entries()].filter(([at]) => chart.isDatasetVisible(at))
    ctx.save()
    ctx.font = `12px ${Chart.defaults.font.family}`
    ctx.textBaseline = 'middle'
    categories.forEach(({ row }, line) => {
      const bars = shown.map(([at, one]) => {
        const bar = chart.getDatasetMeta(at).data[line] as BarElement
        const { x, y, base } = bar.getProps(['x', 'y', 'base']) as Record<'x' | 'y' | 'base', number>
        return { one, y, right: Math.max(x, base), length: Math.abs(x - base) }
      })
      for (const bar of bars) {
        const { text: whole } = cellOf(bar.one, row)
        const value = Number(row[bar.one.name])
        const fits = ctx.measureText(whole).width + 2 * gap <= bar.length
        const text = !fits && Math.abs(value) >= 1e6 ? tenThousands.format(value) : whole
        const room = ctx.measureText(text).width + gap
        if (!fits)
          bar.right = room + Math.max(...bars.filter(({ y }) => y === bar.y).map(({ right }) => right))
        // A figure that the edge cuts off would read as another one.
        if (bar.right > chart.width) continue
        ctx.fillStyle = fits && !bar.one.isPale ? '#fff' : ink
        ctx.fillText(text, bar.right - room + (fits ? 0 : gap), bar.y)
      }
    })
    ctx.restore()
  },
})

/** Draws bars from left to right, the first category on top. */
export const drawBars = (
  canvas: HTMLCanvasElement,
  series: readonly [Series, ...Series[]],
  categories: readonly Category[],
  tapped: (category: Category) => void,
) =>
  new Chart(canvas, {
    type: 'bar',
    data: {
      labels: categories.map(({ label }) => label),
      datasets: series.map(({ name, label, colour, stack = name }) => ({
        label,
        stack,
        data: categories.map(({ row }) => Number(row[name]) || 0),
        backgroundColor: colour,
        maxBarThickness: 28,
      })),
    },
    options: {
      indexAxis: 'y',
      animation: false,
      maintainAspectRatio: false,
      color: ink,
      layout: { padding: { left: 8, right: series.length > 1 ? 56 : 12 } },
      interaction: { mode: 'index', axis: 'y', intersect: false },
      onClick: (_, [bar]) => bar && tapped(categories[bar.index]!),
      scales: {
        x: {
          stacked: true,
          ticks: {
            maxTicksLimit: 5,
            maxRotation: 0,
            callback: (value) =>
              Math.abs(Number(value)) < 10_000
                ? cellOf(series[0], { [series[0].name]: value }).text
                : tenThousands.format(Number(value)),
          },
        },
        y: {
          stacked: true,
          grid: { display: false },
          ticks: {
            autoSkip: false,
            color: ink,
            font: { size: 13 },
            callback: (_, at) => inLines(categories[at]!.label),
          },
        },
      },
      plugins: {
        legend: { labels: { boxWidth: 12 } },
        tooltip: {
          callbacks: {
            label: ({ dataset, datasetIndex, dataIndex }) =>
              `${dataset.label} ${cellOf(series[datasetIndex]!, categories[dataIndex]!.row).text}`,
          },
        },
      },
    },
    plugins: [shading(categories), labelling(series, categories)],
  })
