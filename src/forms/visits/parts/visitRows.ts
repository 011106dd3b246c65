/*
 * Defines the row lists that the visit forms show below a visit. The rows of each list go to a
 * table of their own through one shared store, which ties them to the visit by its key. Three of
 * the lists pass that store through withPhotos, which wraps its listing and removal so that a
 * row's photos are loaded and dropped together with the row.
 */
import type { KeyedList } from '../../../rows/rowList'
import {
  textarea,
  isEmptyOrZero,
  lookup,
  product,
  products,
  recordRows,
  rowList,
  display,
  terminal,
  text,
} from '../../engine'
import { withPhotos } from './photoGroup'

/**
 * A function that is called with an owner and a list, so this one constant can serve all the lists
 * here.
 */
const store = recordRows({ parent: 'oa_client_visit_id', author: { NotSaveUserInfo: true } })

/** Several lists share one page, so each needs its own button ids. */
const controlsOf = (name: string): KeyedList['controls'] => [`add${name}`, `concel${name}`, `save${name}`]

/** 进销存: what a terminal has bought, sold and left of a product. */
export const stock = rowList({
  title: '产品进销存',
  table: 'oa_client_visit_dtl',
  fields: {
    ...product('产品规格', { cp_jc: 'cp_jc', cp_id: 'cp_id', cg_gg: 'cp_gg', cp_unit: 'bz_dw' }),
    cg_gg: display('规格'),
    cp_unit: display('单位'),
    xs_dj: text('零售单价', { keyboard: 'decimal' }),
    jh_dj: text('进货单价', { keyboard: 'decimal' }),
    pre_kc: text('上期库存', { keyboard: 'decimal' }),
    jh_num: text('进货数量', { keyboard: 'decimal' }),
    dx_num: text('动销量', { keyboard: 'decimal' }),
    kc_num: text('库存', { keyboard: 'decimal' }),
    cl_wz: lookup('陈列位置', 'GetWZList'),
    dtl_memo: text('备注'),
  },
  checks: [
    ['cp_id', '请选择产品规格！', isEmptyOrZero],
    ['xs_dj', '请选择零售单价不能为空！', isEmptyOrZero],
    ['dx_num', '请选择动销量不能为空！'],
    ['kc_num', '请选择库存不能为空！'],
    ['jh_num', '请选择进货数量不能为空！'],
    ['pre_kc', '请选择上期库存不能为空！'],
  ],
  controls: controlsOf('jxc'),
  store,
})

/**
 * Row 12 keeps its photos under the visit with the type "12khbf贡献". The suffix is part of what is
 * stored: if it changes, photos filed before no longer match their row. It must also differ from
 * the other lists' suffixes, because rows of two tables can have the same key.
 */
export const contributions = rowList({
  title: '客户贡献',
  table: 'oa_client_visit_gx',
  fields: { gx_memo: textarea('贡献说明') },
  controls: controlsOf('gx'),
  ...withPhotos(store, { suffix: 'khbf贡献' }),
})

/**
 * A row's photos take their gallery setting from here alone; the form's own photo options don't
 * reach them.
 */
export const displays = rowList({
  title: '终端广告',
  table: 'oa_client_visit_sdgg',
  fields: { zd_memo: textarea('广告说明') },
  controls: controlsOf('gg'),
  ...withPhotos(store, { suffix: 'khbf广告', gallery: false }),
})

/** `query` holds extra parameters for photo requests. */
export const newProducts = (query?: Record<string, string>) =>
  rowList({
    title: '新产品',
    table: 'oa_client_visit_xcp',
    fields: {
      ...products('产品', { cp_name: 'cp_jc' }, { control: 'cpsel' }),
      ...terminal('终端名称', { ls_name: 'unit_name' }, { opener: 'openmCtr048', control: 'lsmc' }),
    },
    // Both fields are fixed once chosen, so there is nothing to edit.
    actions: ['add', 'remove'],
    controls: controlsOf('xcp'),
    ...withPhotos(store, { suffix: 'khbf产品', query }),
  })

/** Who was met, and what is worth knowing about them. */
export const persons = rowList({
  title: '客户档案',
  table: 'oa_client_visit_clientfile',
  fields: {
    name: text('姓名', { required: '姓名不能为空！' }),
    job: text('职务'),
    sex: text('性别', { required: '性别不能为空！' }),
    age: text('年龄', { keyboard: 'numeric' }),
    school: text('毕业院校'),
    homeaddress: text('家庭住址'),
    birthday: text('生日'),
    phonenum: text('手机号码', { keyboard: 'tel', required: '手机号码不能为空！' }),
    wechatnum: text('微信号'),
    like: text('爱好'),
  },
  updateChecks: true,
  controls: controlsOf('kh'),
  store,
})
