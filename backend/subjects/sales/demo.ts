/*
 * Fills the tables with products and with the units that buy them. The constants hold the data in
 * short tuples, and addSales spreads them into rows, adding keys, codes, a second price and stock.
 * Units are grouped by the name of their representative, which is looked up among the people to
 * give them a post and a department. Rows are appended without a check for earlier ones, so a
 * second call would add the products again.
 */
import type { Person } from '../../server/people'
import type { Tables } from '../../server/tables'

/** Short name, pack, unit, mnemonic, price in yuan and packs in a case of each product. */
const products: [string, string, string, string, number, number][] = [
  ['感冒灵颗粒', '10g*9袋', '盒', 'GMLKL', 12.8, 200],
  ['板蓝根颗粒', '10g*20袋', '包', 'BLGKL', 9.6, 100],
  ['复方丹参片', '0.32g*60片', '瓶', 'FFDSP', 15.2, 120],
  ['六味地黄丸', '200丸', '瓶', 'LWDHW', 18.5, 160],
  ['藿香正气口服液', '10ml*10支', '盒', 'HXZQKFY', 16.8, 60],
  ['银黄颗粒', '4g*12袋', '盒', 'YHKL', 13.5, 120],
  ['蒲地蓝消炎片', '0.3g*48片', '盒', 'PDLXYP', 14.9, 200],
  ['小儿氨酚黄那敏颗粒', '6g*12袋', '盒', 'XEAFHNMKL', 8.8, 200],
  ['阿莫西林胶囊', '0.25g*24粒', '盒', 'AMXLJN', 7.5, 400],
  ['布洛芬缓释胶囊', '0.3g*20粒', '盒', 'BLFHSJN', 11.9, 300],
  ['维生素C泡腾片', '1g*10片', '支', 'WSSCPTP', 19.8, 100],
]

/** The awards for stores know some products by their keys: two are capped, one has more benchmark stores. */
const knownKeys: Record<string, number> = { 阿莫西林胶囊: 330, 维生素C泡腾片: 11, 布洛芬缓释胶囊: 10385 }

/** The units that each representative serves: name, mnemonic and type. Trade companies belong to no post. */
const units: Record<string, [string, string, string][]> = {
  陈晓雯: [
    ['杭州市第一人民医院', 'HZSDYRMYY', '三级医院'],
    ['滨江区人民医院', 'BJQRMYY', '二级医院'],
    ['文新街道社区卫生服务中心', 'WXJDSQWSFWZX', '社区医院'],
    ['百姓缘大药房文三路店', 'BXYDYFWSLD', '连锁'],
    ['百姓缘大药房武林店', 'BXYDYFWLD', '连锁'],
    ['康寿堂大药房江南大道店', 'KSTDYFJNDDD', '连锁'],
    ['康寿堂大药房城西店', 'KSTDYFCXD', '连锁'],
    ['仁和药店', 'RHYD', '单店'],
    ['同春药店', 'TCYD', '单店'],
  ],
  吴俊杰: [
    ['宁波市第二医院', 'NBSDEYY', '三级医院'],
    ['鼓楼街道社区卫生服务中心', 'GLJDSQWSFWZX', '社区医院'],
    ['四明大药房天一店', 'SMDYFTYD', '连锁'],
    ['四明大药房江北店', 'SMDYFJBD', '连锁'],
    ['甬江药店', 'YJYD', '单店'],
  ],
  郑雅琴: [
    ['温州市中心医院', 'WZSZXYY', '三级医院'],
    ['瓯江大药房五马街店', 'OJDYFWMJD', '连锁'],
    ['鹿城药店', 'LCYD', '单店'],
  ],
  冯雪梅: [
    ['鼓楼区中医院', 'GLQZYY', '二级医院'],
    ['金陵大药房新街口店', 'JLDYFXJKD', '连锁'],
    ['金陵大药房河西店', 'JLDYFHXD', '连锁'],
    ['秦淮药店', 'QHYD', '单店'],
  ],
  蒋志强: [
    ['苏州市中医医院', 'SZSZYYY', '三级医院'],
    ['姑苏大药房观前店', 'GSDYFGQD', '连锁'],
    ['平江药店', 'PJYD', '单店'],
  ],
  沈佳怡: [
    ['无锡市人民医院', 'WXSRMYY', '三级医院'],
    ['太湖大药房中山路店', 'THDYFZSLD', '连锁'],
    ['惠山药店', 'HSYD', '单店'],
  ],
  '': [
    ['浙江华康医药有限公司', 'ZJHKYYYXGS', '经销商'],
    ['杭州众信医药有限公司', 'HZZXYYYXGS', '经销商'],
    ['宁波海港医药有限公司', 'NBHGYYYXGS', '经销商'],
    ['江苏润泽医药有限公司', 'JSRZYYYXGS', '经销商'],
    ['南京广济医药有限公司', 'NJGJYYYXGS', '分销商'],
  ],
  陆佳明: [['越州大药房解放路店', 'YZDYFJFLD', '连锁']],
}

/** Writes the products and the buying units. */
export function addSales(tables: Tables, people: Person[]): void {
  // The position drives the derived values: the first product becomes CP0001 and gets a stock of
  // two cases, 200 * 2 = 400 packs, the next one three cases. The second price is 95% of the
  // first, rounded to the cent: 13.5 * 95 = 1282.5 becomes 1283, thus 12.83. A new key is drawn
  // just for products without a known one.
  products.forEach(([cp_jc, cp_gg, bz_dw, cp_zj, t_pfj, bz_size], at) => {
    tables.rows('xs_cp').push({
      cp_id: knownKeys[cp_jc] ?? tables.nextKey('cp_id'),
      cp_jc,
      cp_mc: cp_jc,
      cp_gg,
      bz_dw,
      cp_zj,
      bz_size,
      t_pfj,
      zkh_dj: Math.round(t_pfj * 95) / 100,
      main_code: `CP${String(at + 1).padStart(4, '0')}`,
      sum_sl: bz_size * (at + 2),
    })
  })
  for (const [name, served] of Object.entries(units)) {
    // People are matched by their exact name. A name that nobody bears is no error: its units get
    // the post 0 and the department 0, under which trade companies are requested.
    const representative = people.find(({ employee_name }) => employee_name === name)
    for (const [unit_name, unit_py, cur_level] of served) {
      // The mnemonics must stay in capitals, because the search for units puts what it looks for
      // into capitals but not the stored texts. The type in cur_level later serves the grid sheets
      // as unit_class, where chains are picked out by it.
      tables.insert('xs_unit', 'unit_id', {
        unit_name,
        unit_py,
        cur_level,
        station_id: representative?.station_id ?? 0,
        dep_id: representative?.dep_id ?? 0,
      })
    }
  }
}
