/*
 * Answers the short choice lists of forms, either as whole tables or as the rows whose class or
 * flag equals the given text.
 */
import { refuse } from '../answer'
import type { Row, Tables } from '../tables'
import { serverFunction, type ServerFunction } from './function'
import { tableRows } from './tables'

/**
 * Also used by postsBy to translate the name of a department type into its code.
 */
export function classesOf(tables: Tables, flag: string): Row[] {
  const classes = tables.rows('pub_class').filter((entry) => entry.flag === flag)
  // A flag without classes ends in a refusal, not in an empty list, so callers can count on at
  // least one row.
  return classes.length ? classes : refuse(`没有分类“${flag}”`)
}

/** Short lists that forms choose from. */
export const lookups: Record<string, ServerFunction> = {
  getarchinfo: tableRows('oa_arch', {}),
  getclassinfo: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
    classesOf(tables, in_flag),
  ),
  getcpinfo1: tableRows('xs_cp', {}),
  getqueryinfo2022: tableRows('pub_query', {}),
  GetCurPeriodInfoByClass: serverFunction({ in_flag: 'varchar' }, ({ in_flag }, { tables }) =>
    tables.rows('pub_period').filter(({ period_class }) => period_class === in_flag),
  ),
  gethrupclasscurinfo: tableRows('hr_up_class', {}),
  gethyjvperiodinfo: serverFunction({}, (_, { tables }) =>
    tables.rows('pub_period').filter(({ period_class }) => period_class === '月'),
  ),
}
