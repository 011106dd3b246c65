/*
 * Checks, through getPosition, how nativeAddress joins the geocoder's parts and what replaces them
 * when it fails. The platform counts as native only during that one call, because nativeAddress
 * returns undefined at once in a browser.
 */
import { Capacitor } from '@capacitor/core'
import { expect, test, vi } from 'vitest'
import { phone } from '../../tests/harness'
import { here } from '../../tests/sensors'
import { getPosition } from '../core/position'

/**
 * Vitest moves vi.mock above the imports, so the function its factory uses must be hoisted too.
 */
const reverseGeocode = vi.hoisted(() => vi.fn())
vi.mock('@capgo/nativegeocoder', () => ({ NativeGeocoder: { reverseGeocode } }))

async function addressInShell() {
  await phone()
  const native = vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  return (await getPosition().finally(() => native.mockRestore()))?.addresses
}

// In the second row 上海市 and 200号 each occur twice but are written once; without a street, the
// third row ends in the area of interest.
test.each([
  ['浙江省', '杭州市', '西湖区', '文三路', '90号', '浙江省杭州市西湖区文三路90号'],
  ['上海市', '上海市', '黄浦区', '人民大道200号', '200号', '上海市黄浦区人民大道200号'],
  ['浙江省', '杭州市', '', '', '', '浙江省杭州市西溪湿地'],
])(
  'the native geocoder provides the address: %s %s %s %s',
  async (administrativeArea, locality, subLocality, thoroughfare, subThoroughfare, address) => {
    const place = { administrativeArea, locality, subLocality, thoroughfare, subThoroughfare }
    reverseGeocode.mockResolvedValue({ addresses: [{ ...place, areasOfInterest: ['西溪湿地'] }] })
    expect(await addressInShell()).toBe(address)
  },
)

test('a phone without a geocoder falls back to the lookup service', async () => {
  reverseGeocode.mockRejectedValue(new Error('Geocoder is not present on this device/emulator.'))
  expect(await addressInShell()).toBe(here.address)
})
