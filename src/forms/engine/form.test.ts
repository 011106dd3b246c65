import { expect, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { answer, button, control, phone, type Phone } from '../../../tests/harness'

const out = { out_area: '杭州"第一\\医院\'<b>', out_date: '2026-12-30', out_memo: '拜访\n客户' }
const record = { ...out, back_date: '', back_gps_address: '', back_gps_jd: '', back_gps_wd: '' }

async function fill() {
  for (const [name, value] of Object.entries(out)) await control(name).fill(value)
}

/** Saves a going-out request and leaves its page open. */
async function savedRequest(it: Phone) {
  it.open('views/qelwcsq/Apply', { flow_versionid: 101, flow_attach_savetype: 1 })
  await fill()
  await control('saveinfobtn').click()
  await answer('保存数据成功')
}

/** Opens the saved request again, as the to-do list does. */
function reopen(it: Phone) {
  const { buzpkid: buzPKID, instanceid: flow_instanceid } = it.backend.flows.views.all()[0]!
  return it.open('views/qelwcsq/Examine', { buzPKID, flow_instanceid, flow_versionid: 101 })
}

test('a request is started by its first save and updated by the next', async () => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await control('saveinfobtn').click()
  await answer('请填写外出地点！')
  expect(it.bodies('flow/start')).toEqual([])

  await fill()
  await control('saveinfobtn').click()
  await answer('保存数据成功')
  const [started] = it.bodies('flow/start') as Record<string, unknown>[]
  expect(Object.keys(started!)).toEqual([
    'flow_versionid',
    'flow_title',
    'flow_fileno',
    'flow_archno',
    'flow_archname',
    'flow_spman',
    'UseOAuthAsUserInfo',
    'buzjsonstring',
    'BuzTableDMLData',
  ])
  expect(JSON.parse(String(started!.buzjsonstring))).toEqual(record)

  await control('out_area').fill('宁波')
  await control('saveinfobtn').click()
  await expect.element(screen.getByRole('status').getByText('保存成功')).toBeVisible()
  expect(it.bodies('flow/start')).toHaveLength(1)
  expect(it.bodies('record/update')).toEqual([
    {
      TableName: 'oa_hr_out',
      PKFieldName: 'oa_hr_out_id',
      BuzPKID: it.backend.flows.views.all()[0]!.buzpkid,
      BuzJSON: JSON.stringify({
        out_area: '宁波',
        out_date: '2026-12-30',
        back_date: '',
        out_memo: '拜访\n客户',
        back_gps_address: '',
        back_gps_jd: '',
        back_gps_wd: '',
      }),
    },
  ])
})
