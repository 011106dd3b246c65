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
import type { Row } from '../../core/api/answers'
import { cellOf, type NamedColumn } from './columns'

Chart.register(BarController, BarElement, CategoryScale, LinearScale, Legend, Tooltip)

/** A column that is drawn as bars. */
export interface Series extends NamedColumn {
  color: string
  /** Whether the color is too light for a white label. */
  isLight?: boolean
  /** Series with the same stack share one bar. */
  stack?: string
}

/** One entry on the category axis. */
export interface Category {
  label: string
  row: Row
}

const textColor = '#111'
const gap = 4
const tenThousands = new Intl.NumberFormat('zh-CN', { notation: 'compact', maximumFractionDigits: 2 })

/** Wraps a long name onto two lines to leave room for the bars; the tooltip shows it in full. */
function wrapLabel(label: string): string[] {
  if (label.length <= 8) return [label]
  return [label.slice(0, 8), label.length > 14 ? `${label.slice(8, 13)}…` : label.slice(8)]
}

/** Highlights the active category. */
const shading: Plugin<'bar'> = {
  id: 'shading',
  beforeDraw(chart) {
    const { ctx, chartArea, width, data } = chart
    const [active] = chart.getActiveElements()
    if (!active) return
    const height = chartArea.height / (data.labels?.length ?? 1)
    ctx.save()
    ctx.fillStyle = '#0001'
    ctx.fillRect(0, chartArea.top + active.index * height, width, height)
    ctx.restore()
  },
}

/** Draws each value inside its bar, or after the stack (abbreviating millions) if the bar is too short. */
const labelling = (series: readonly Series[], categories: readonly Category[]): Plugin<'bar'> => ({
  id: 'labelling',
  afterDatasetsDraw(chart) {
    const { ctx } = chart
    const shown = [...series.entries()].filter(([at]) => chart.isDatasetVisible(at))
    ctx.save()
    ctx.font = `12px ${Chart.defaults.font.family}`
    ctx.textBaseline = 'middle'
    // A white outline keeps a label that had to move legible on any bar.
    Object.assign(ctx, { strokeStyle: '#fff', lineWidth: 3, lineJoin: 'round' })
    categories.forEach(({ row }, line) => {
      const bars = shown.map(([at, one]) => {
        const bar = chart.getDatasetMeta(at).data[line] as BarElement
        const { x, y, base } = bar.getProps(['x', 'y', 'base']) as Record<'x' | 'y' | 'base', number>
        return { one, y, right: Math.max(x, base), length: Math.abs(x - base) }
      })
      const labels = bars.map((bar) => {
        const { text: whole } = cellOf(bar.one, row)
        const value = Number(row[bar.one.name])
        const fits = ctx.measureText(whole).width + 2 * gap <= bar.length
        const text = !fits && Math.abs(value) >= 1e6 ? tenThousands.format(value) : whole
        const room = ctx.measureText(text).width + gap
        if (!fits)
          bar.right = gap + room + Math.max(...bars.filter(({ y }) => y === bar.y).map(({ right }) => right))
        return { text, room, y: bar.y, right: bar.right, isOnDark: fits && !bar.one.isLight }
      })
      // A label that would overflow moves left and pushes the preceding ones along.
      const limits = new Map<number, number>()
      for (const { text, room, y, right, isOnDark } of labels.sort((a, b) => b.right - a.right)) {
        const limit = limits.get(y) ?? chart.width
        const left = Math.min(right, limit) - room
        limits.set(y, left)
        const isMoved = right > limit
        if (isMoved) ctx.strokeText(text, left, y)
        ctx.fillStyle = isOnDark && !isMoved ? '#fff' : textColor
        ctx.fillText(text, left, y)
      }
    })
    ctx.restore()
  },
})

/** Draws a horizontal bar chart, the first category on top. */
export const renderBars = (
  canvas: HTMLCanvasElement,
  series: readonly [Series, ...Series[]],
  categories: readonly Category[],
  onSelect: (category: Category) => void,
) =>
  new Chart(canvas, {
    type: 'bar',
    data: {
      labels: categories.map(({ label }) => label),
      datasets: series.map(({ name, label, color, stack = name }) => ({
        label,
        stack,
        data: categories.map(({ row }) => Number(row[name]) || 0),
        backgroundColor: color,
        maxBarThickness: 28,
      })),
    },
    options: {
      indexAxis: 'y',
      animation: false,
      maintainAspectRatio: false,
      color: textColor,
      layout: { padding: { left: 8, right: series.length > 1 ? 56 : 12 } },
      interaction: { mode: 'index', axis: 'y', intersect: false },
      onClick: (_, [bar]) => bar && onSelect(categories[bar.index]!),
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
            color: textColor,
            font: { size: 13 },
            callback: (_, at) => wrapLabel(categories[at]!.label),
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
    plugins: [shading, labelling(series, categories)],
  })
