import { pending } from './waiting'

/** Fake camera and geolocation. They replace browser APIs, so the app's own code runs. */

/** A small picture, as a camera would give it. */
export async function picture(name: string): Promise<File> {
  const canvas = new OffscreenCanvas(4, 4)
  canvas.getContext('2d')!.fillRect(0, 0, 4, 4)
  return new File([await canvas.convertToBlob()], name)
}

/** Where the phone is, and what the firm's servers call that place. */
export const here = { longitude: 120.15, latitude: 30.28, address: '浙江省杭州市滨江区江南大道430号' }

const defaults = {
  /** The photo that is taken or picked; undefined if the user cancels. */
  photo: (): Promise<File | undefined> => picture('proof.png'),
  /** One position fix; reject to simulate a failure. */
  position: async (): Promise<{ longitude: number; latitude: number }> => here,
}

/** A test may replace either; they are reset after it. */
export const sensors = { ...defaults }
export const resetSensors = () => Object.assign(sensors, defaults)

async function answerFileDialog(input: HTMLInputElement) {
  const photo = await pending(sensors.photo())
  const chosen = new DataTransfer()
  if (photo) chosen.items.add(photo)
  input.files = chosen.files
  input.dispatchEvent(new Event(photo ? 'change' : 'cancel'))
}

document.addEventListener('click', (click) => {
  if (!(click.target instanceof HTMLInputElement) || click.target.type !== 'file') return
  click.preventDefault()
  void answerFileDialog(click.target)
})

navigator.geolocation.getCurrentPosition = (found, failed) =>
  void sensors.position().then((coords) => found({ coords } as GeolocationPosition), failed)
navigator.permissions.query = async () => ({ state: 'granted' }) as PermissionStatus
