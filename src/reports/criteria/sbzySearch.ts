/*
 * Offers three text filters and hands them to the report's callback under their own names. None is
 * marked as required.
 */
import { text } from '../../fields'
import { criteria } from '../engine/criteria'
import { resultOf } from '../parts/criteria'

const hint = '不填则查询全部'

/** The specialists for social insurance (社保专员). */
export default criteria({
  qelselect: {
    fields: {
      fws: text('服务商', { placeholder: hint }),
      jnd: text('缴纳地', { placeholder: hint }),
      xm: text('姓名', { placeholder: hint }),
    },
    callback: 'mSearchsbzyCallBack',
    toResult: resultOf(['fws', 'jnd', 'xm']),
  },
})
