/*
 * Seeds small reference tables and answers lookups in them for newer and older callers. masterData
 * turns the constant lists into rows of pub_class, oa_arch, pub_query and hr_up_class, and the
 * functions and legacy services read rows back from the tables, not from the constants. All class
 * lists share pub_class and are told apart by flag; both class lookups go through classesOf, so
 * they answer and refuse alike. The table xs_cp is read here but not filled here.
 */
import { serverFunction } from '../server/functions/function'
import { tableRows } from '../server/functions/tables'
import type { LegacyCall } from '../server/legacy/call'
import { refuse } from '../server/responses'
import { object, text } from '../server/schema'
import { service } from '../server/service'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'

/**
 * An empty result is refused instead of returned, so a misspelt flag shows up as an error and not
 * as a form with nothing to choose.
 */
export function classesOf(tables: Tables, flag: string): Row[] {
  const classes = tables.rows('pub_class').filter((entry) => entry.flag === flag)
  return classes.length ? classes : refuse(`没有分类“${flag}”`)
}

/** The entries of each class list, by the flag under which forms ask for it. */
const classes: Record<string, string[]> = {
  'OA|RESTLX': ['年假', '无薪事假', '病假', '婚假', '产假', '流产假', '产检假', '丧假', '陪产假'],
  'XS|CLWZ': ['陈列架', '宣传单页', '海报', '礼品', '样品'],
  'XS|KHLX': ['连锁', '单店', '一级医院', '二级医院', '三级医院', '社区医院', '经销商', '分销商'],
  'XS|YWLX': ['自营', '代理', '直供'],
  'XS|HKFS': ['30天', '60天', '90天', '现款'],
  'CLIENT|BFJG': ['已达成', '部分达成', '未达成', '客户不在'],
  'CK|JS': ['银行转账', '承兑汇票', '现金'],
  'OA|FXHD': ['买赠', '满减', '陈列奖励'],
  'FEE|FT': ['差旅费', '招待费', '会议费', '办公费'],
  'UNIT|LX': ['商业公司', '连锁药店', '单体药店', '医院'],
  'STATION|FL': [
    '销售代表',
    '大区经理',
    '省区经理',
    '主管',
    '人事专员',
    '行政专员',
    '会计',
    '产品经理',
    '市场专员',
    '商务代表',
  ],
}

/**
 * The keys become the class codes of the flag DEP|LX, where the other lists get numbers.
 */
const departmentTypes = { XS: '销售部门', ZN: '职能部门' }

const archiveRooms = ['公司档案室', '浙江档案室', '江苏档案室', '人事档案室']

function addClasses(tables: Tables): void {
  const add = (flag: string, class_name: string, class_code: string) =>
    tables.insert('pub_class', 'class_id', { flag, class_name, class_code })
  for (const [flag, names] of Object.entries(classes)) {
    // The code is the position counted from 1, padded to two digits: 年假 gets 01 and 商务代表, the
    // tenth of its list, gets 10. Inserting or reordering names therefore shifts the codes of
    // those that follow.
    names.forEach((name, at) => add(flag, name, String(at + 1).padStart(2, '0')))
  }
  for (const [code, name] of Object.entries(departmentTypes)) add('DEP|LX', name, code)
}

/** Short lists that forms choose from. */
export default {
  functions: {
    getarchinfo: tableRows('oa_arch', {}),
    getclassinfo: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
      classesOf(tables, in_flag),
    ),
    getcpinfo1: tableRows('xs_cp', {}),
    getqueryinfo2022: tableRows('pub_query', {}),
    gethrupclasscurinfo: tableRows('hr_up_class', {}),
  },
  legacyServices: {
    'Common/GetArchInfo': service(object({}), (_, { tables }: LegacyCall) => tables.rows('oa_arch')),
    'SendGoods/GetClassInfo': service(object({ in_flag: text }), ({ in_flag }, { tables }: LegacyCall) =>
      classesOf(tables, in_flag),
    ),
  },
  masterData: ({ tables }) => {
    addClasses(tables)
    // Codes run from DA01 to DA04 in the order of the list; the zero is fixed, so two-digit codes
    // last for nine rooms.
    archiveRooms.forEach((arch_name, at) => {
      tables.insert('oa_arch', 'arch_id', { arch_code: `DA0${at + 1}`, arch_name })
    })
    for (const query_name of ['全部产品', '重点产品', '新品']) {
      tables.insert('pub_query', 'query_id', { query_name })
    }
    for (const hr_up_class_name of ['劳动合同', '学历证明', '体检报告']) {
      tables.insert('hr_up_class', 'hr_up_class_id', { hr_up_class_name })
    }
  },
} satisfies Subject
