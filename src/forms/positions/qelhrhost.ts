/*
 * Defines the handover request on top of the shared `hosting` parts. Its start and end date are
 * left out by default, and only the `views_wf2` set includes and saves them.
 */
import { date, group, requestForm } from '../engine'
import { hosting, hostingColumns, parties, terms } from './parts/hosting'

/** 托管申请: one employee's duties are handed to another for a time. */
export default requestForm({
  ...hosting,
  title: '托管申请',
  fields: {
    ...parties,
    ...group('托管事项', {
      start_date: date('开始日期', { control: 'startdatepicker' }),
      end_date: date('结束日期', { control: 'enddateqpicker' }),
    }),
    ...terms,
  },
  extraColumns: () => ({ tgbz: 1 }),
  omit: ['start_date', 'end_date'],
  views_wf2: { omit: [], columns: hostingColumns('start_date', 'end_date') },
})
