import { acceptedOrAlert } from '../../../core/api/apiClient'
import type { Outcome } from '../../../core/api/transport'
import { during, toast } from '../../../platform/dialogs'
import type { Form } from '../../engine'

/**
 * The button that submits a personal file. Changes are saved first, since the page closes afterwards. With `sendsRecord`,
 * the submission carries those of the file itself.
 */
export function submitButton(
  { page, runStep }: Pick<Form, 'page' | 'runStep'>,
  send: () => Promise<Outcome>,
  sendsRecord = false,
) {
  async function run() {
    if (!(await acceptedOrAlert(await during('提交中...', send), { prefer: 'errorMsgTxt' }))) return
    toast('提交成功')
    page.close()
  }
  return { id: 'subbtn', label: '提交', run: () => runStep({ kind: 'next', run, sendsRecord }) }
}
