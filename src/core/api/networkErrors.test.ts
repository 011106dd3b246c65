import { expect, test } from 'vitest'
import { deferErrors, errorReporter, ignoreLost, unlessLost } from './networkErrors'

const lose = async () => void errorReporter()(() => {})

test.each([
  ['that the user was told of', lose, undefined],
  ['of a silent request', () => ignoreLost(lose), false],
  ['of a write that was found on the server', () => deferErrors(async () => lose().then(() => true)), false],
  ['of a write that was not found', () => deferErrors(lose), undefined],
])('a loss %s makes a failure %s', async (_, request, expected) => {
  expect(await unlessLost(() => request().then(() => false))).toBe(expected)
})
