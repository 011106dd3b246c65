/*
 * Builds the contract form on the shared contract, which supplies the table, procedure and rate
 * handling, and adds chain checks, rate checks and three row lists.
 */
import { requestForm } from '../engine'
import { chainChecksOf, requireComplete, rateChecks } from './parts/checks'
import { signedChain } from './parts/fields'
import { contract } from './parts/record'
import { plan, prices, recommendations } from './parts/rows'

/**
 * Leaves update as the only action on price rows. Apply spreads this list again to require zk_j on
 * updates.
 */
const jglist = { ...prices, actions: ['update'] } as const

/** 直供连锁合作协议书: the contract with a chain that the firm supplies itself. */
export default requestForm({
  ...contract('直供连锁合作协议书', signedChain),
  checks: [...chainChecksOf('client_qy_man', 'qy_rq', 'start_date', 'end_date', 'other_memo'), ...rateChecks],
  lists: { jhlist: plan(), tjlist: recommendations, jglist },
  before: { next: requireComplete },
  pages: {
    Apply: { lists: { jglist: { ...jglist, updateChecks: [['zk_j', '折扣价不能为空，请录入!']] } } },
    Examine: { lock: ['ended', 'cameBack'], buttons: ['next', 'over', 'back', 'Dis', 'term'] },
  },
})
