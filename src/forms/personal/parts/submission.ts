import { accepted } from '../../../core/office'
import type { Outcome } from '../../../core/transport'
import { during, toast } from '../../../platform/dialogs'
import type { Form } from '../../engine'

/** The button that hands in a personal file. What was typed is saved first, since the page closes afterwards. */
export function submitButton({ page, take }: Pick<Form, 'page' | 'take'>, send: () => Promise<Outcome>) {
  async function run() {
    if (!(await accepted(await during('提交中...', send), { first: 'errorMsgTxt' }))) return
    toast('提交成功')
    page.close()
  }
  return { id: 'subbtn', label: '提交', run: () => take({ way: 'next', run }) }
}
