import { outParameters } from '../../core/api/answers'
import { ignoreLost } from '../../core/api/networkErrors'
import { isEmptyOrZero } from '../../core/utils/values'
import { callProcedure } from '../../core/api/queries'
import { hidden, requestForm } from '../engine'
import { chainChecksOf, requireComplete, noRate } from './parts/checks'
import { signedChain, unitB } from './parts/fields'
import { contract } from './parts/record'
import { plan, recommendations } from './parts/rows'

/** 精品控销合作协议书: the contract with a key account of a county. */
export default requestForm({
  ...contract('区县大客户合作协议书', {
    ...signedChain,
    ...unitB({
      box: 'zdmcinput',
      allowTyping: ({ iszgflag }) => iszgflag === true,
      emptyValues: { client_id: 0 },
    }),
    iszgflag: hidden(false, { saved: false }),
  }),
  title: '精品控销合作协议书',
  checks: [
    ...chainChecksOf('client_qy_man', 'start_date', 'qy_rq', 'end_date', 'other_memo'),
    ['xs_zkl1', noRate, isEmptyOrZero],
  ],
  lists: { jhlist: plan(), tjlist: recommendations },
  before: { next: requireComplete },
  pages: {
    Apply: {
      lock: 'ended',
      // Some posts may sign with a unit that is not in the firm's list. Without an answer, one is picked as usual.
      async onLoad({ api, record }) {
        const outcome = await ignoreLost(() =>
          callProcedure(api, 'getiszgflag', [['in_dep_station_id', 'integer', record.employeeStationID]]),
        )
        record.iszgflag = outcome.is === 'accepted' && Number(outParameters(outcome.answer).out_is) === 1
      },
    },
    Examine: {
      lock: { record: ['ended', 'cameBack'], rows: 'ended' },
      buttons: ['next', 'over', 'back', 'Dis', 'term'],
    },
  },
})
