import { button, control, type Phone } from '../../../tests/harness'
import type { Extras } from '../../pages/pages'

/** Opens a step page over a form that keeps what it is handed, as the text that came. */
export function openStep({ open }: Phone, name: string, given: Extras, set = 'views') {
  const handed: [string, string][] = []
  const form = open(`${set}/somewhere/form`)
  for (const callback of [
    'nextStepCallBack',
    'backStepCallBack',
    'overStepCallBack',
    'freenextstepcallback',
    'freeoverStepCallBack',
  ]) {
    form.answers[callback] = (text) => handed.push([callback, text])
  }
  form.open(`../workflow/${name}`, given)
  return handed
}

/** Chooses a step; of several with one name, the one at this place. */
export async function takeStep(step: string, place = 0) {
  await control('bzpicker').click()
  await button(step).nth(place).click()
}
