/*
 * Supplies the workflow side of a sheet: its step buttons, status, opinion, history notes and flow
 * chart. The returned functions close over the sheet's model and read it when called, so they
 * follow changes made to it in place. Deletion shows this: once the server has accepted it, the
 * new status is written to the model, and the next call for the steps yields none.
 */
import { FlowActions } from '../../core/async/flowActions'
import { useResource } from '../../core/async/resource'
import { answerTo } from '../../core/sheets/access'
import { OpenPage } from '../../core/sheets/sheetApi'
import { textOf } from '../../core/utils/values'
import type { Flow, Step, StepKind } from '../../forms/engine/adapter'
import { findPage, fire } from '../../pages/pages'
import { alert, confirm, toast } from '../../platform/dialogs'
import { applicantOf, deleted, type ButtonFlag } from '../../workflow/model'
import type { StepName } from '../../workflow/stepPages/sheetSteps'
import { post, type FlowForm } from '../../workflow/steps'
import { getflowbtns } from '../../workflow/wf'
import { YYYYMMDDHHMMSS } from './dates'

/** 补正 (request a correction) has no permission flag of its own; it uses that of 退回. */
const buttons: [kind: StepKind, id: string, label: StepName | '删除', allowed: ButtonFlag][] = [
  ['over', 'btnFlowOver', '结束', 'btn_showOver'],
  ['next', 'btnNext', '转下一步', 'btn_showNext'],
  ['this', 'btnFlowThis', '撤回', 'btn_showthis'],
  ['back', 'btnRollback', '退回', 'btn_showBack'],
  ['abort', 'btnAbort', '撤销', 'btn_showAbort'],
  ['term', 'btnTem', '强制结束', 'btn_showTem'],
  ['HqYes', 'btnHQYes', '会签同意', 'btn_showHqYes'],
  ['HqNo', 'btnHQNO', '会签不同意', 'btn_showHqNo'],
  ['Del', 'btnFlowDel', '删除', 'btn_showDel'],
  ['fix', 'btnShowFix', '补正', 'btn_showBack'],
]

/** Each workflow button but 删除 opens the step page, where the opinion is entered too. */
export function useSheetFlow(sheet: Omit<FlowForm, 'flowActions'>, header: Flow['header']): Flow {
  // The parts of the model are picked out once, here. They must be updated in place: assigning
  // another `wfmodel` to the model would leave the functions below working with the old one.
  const { api, page, model } = sheet
  const { dataModel: record, wfmodel } = model
  const { openfrom } = page.extras
  const flowActions = new FlowActions('正在删除中......')

  // The button's label travels as `ckn`, so rewording a label in the table above also changes what
  // the step page receives.
  const showStep = (ckn: StepName) =>
    OpenPage(page, '../jqworkflow/flowProcess', openfrom, {
      pi: record.buzPKID,
      ins: wfmodel.flow_instanceid,
      fvi: wfmodel.flow_versionid,
      bk: wfmodel.flow_bookmark,
      tid: wfmodel.flow_todolistid,
      fid: wfmodel.flow_id,
      openfrom,
      ckn,
    })

  async function FlowDel() {
    if (!(await confirm('您确定删除吗?', '是', '否', '提示'))) return
    const request = { instanceid: wfmodel.flow_instanceid }
    // `sheet` comes without `flowActions`, so the object made here is added for the request. The
    // callback holds everything that depends on a successful deletion.
    await post({ ...sheet, flowActions }, 'wf_flowdelete_url', request, async () => {
      toast('删除成功')
      wfmodel.flow_status_name = deleted
      fire(findPage('toberead'), 'freshlist')
      // A sheet opened without `openfrom` stays on screen, but without step buttons.
      if (openfrom) page.close()
    })
  }

  async function flowChart() {
    const { flow_versionid, flow_todolistid, flow_instanceid } = wfmodel
    if (!flow_versionid) return void (await alert('缺少流程图显示的必要参数'))
    // Just the version is mandatory. An empty to-do or instance id is passed as undefined, not as
    // an empty text.
    const answer = await answerTo('wf_flowchart_url', {
      flow_versionid,
      todolistid: flow_todolistid || undefined,
      instanceid: flow_instanceid || undefined,
    })
    return answer?.executedModel ? `data:image/png;base64,${textOf(answer.executedModel)}` : undefined
  }

  return {
    header,
    sendsHeader: () => !wfmodel.flow_instanceid,
    applicant: () => applicantOf(record),
    status: () => wfmodel.flow_status_name,
    opinion: wfmodel,
    // A button that is not allowed yields an empty array, which `flatMap` drops. The deleted
    // status overrides every flag.
    steps: () =>
      buttons.flatMap(([kind, id, label, allowed]): Step | [] =>
        model[allowed] && wfmodel.flow_status_name !== deleted
          ? { kind, id, label, run: () => (label === '删除' ? FlowDel() : showStep(label)) }
          : [],
      ),
    buttons: useResource(() => getflowbtns(api, model)),
    flowActions,
    isToDo: () => !!wfmodel.flow_todolistid,
    decides: () => model.btn_showBack || model.btn_showHqYes,
    ideas: () => model.wfdeallist,
    // The history shows a tag in place of the agreement on a returned step, so the note includes it.
    noteOn: ({ isprocesstxt, isrollback, isagreetxt, finishedtime }) =>
      `${textOf(isprocesstxt)} ${Number(isrollback) ? `退回 ${textOf(isagreetxt)}` : '转下一步'} ${YYYYMMDDHHMMSS(finishedtime)}`,
    chart: flowChart,
  }
}
