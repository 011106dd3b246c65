import { button, control, type Phone } from '../../../tests/harness'
import type { Extras } from '../../pages/pages'

/** Opens a step page over a stub form; returns the callbacks that the form receives, with their raw text. */
export function openStep({ open }: Phone, name: string, extras: Extras, set = 'views') {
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
  form.open(`../workflow/${name}`, extras)
  return handed
}

/** Chooses a step; `index` picks among several with the same name. */
export async function takeStep(step: string, index = 0) {
  await control('bzpicker').click()
  await button(step).nth(index).click()
}
