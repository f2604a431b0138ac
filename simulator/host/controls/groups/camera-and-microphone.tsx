/*
 * Chooses what the simulated camera sees and the microphone hears. A view is either one of the
 * named ones or a picture from a file, which is scaled down, turned into a data address and stored
 * in the same field of the state.
 */
import type { PhoneState } from '../../../phone/phone-state.ts'
import { Choice } from '../choice.tsx'
import type { ControlGroup, ControlProps } from '../control-group.ts'
import { Switches } from '../switches.tsx'

export const group: ControlGroup = {
  name: 'Camera and microphone',
  place: 70,
  isRare: true,
  Content: CameraAndMicrophone,
}

const sounds = { '': 'A voice', silence: 'Nothing', computer: 'This room' }
const views = {
  '': 'A cup on a table',
  mirror: 'This phone in a mirror',
  things: 'One thing after another',
  dark: 'Nothing',
  computer: 'This room',
}
const largestSide = 800

function CameraAndMicrophone({ phone, state }: ControlProps) {
  const { change } = state
  // A field that isn't set in the state shows as the first entry of its list.
  const { cameraView = '', sound = '' } = phone
  // A person's picture is itself the value of `cameraView`. It gets an entry of its own in the
  // list, as otherwise no option would match the value.
  const isPicture = cameraView.startsWith('data:')
  // Without a file nothing changes. With one, the former view stays until the picture has been
  // read and scaled.
  const show = async (file: File | undefined) => file && change({ cameraView: await readPicture(file) })
  return (
    <>
      <Choice
        label="The camera sees"
        texts={{ ...views, ...(isPicture && { [cameraView]: 'Your picture' }) }}
        value={cameraView}
        choose={view => change({ cameraView: view || undefined })}
      />
      <label className="link">
        Show it a picture
        <input type="file" accept="image/*" className="unseen" onChange={({ target }) => show(target.files?.[0])} />
      </label>
      <Switches labels={{ brokenScreen: 'Broken screen' }} phone={phone} state={state} />
      <Choice
        label="The microphone hears"
        texts={sounds}
        value={sound}
        choose={choice => change({ sound: (choice || undefined) as PhoneState['sound'] })}
      />
    </>
  )
}

/** As a data address, no larger than the phone's state can keep. */
async function readPicture(file: File): Promise<string> {
  const picture = await createImageBitmap(file)
  // The 1 keeps small pictures from growing. One of 4000 by 3000 gets 800 / 4000 = 0.2 and becomes
  // 800 by 600.
  const scale = Math.min(largestSide / Math.max(picture.width, picture.height), 1)
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: picture.width * scale, height: picture.height * scale })
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  // JPEG knows no transparency, so clear parts of a picture turn black.
  return canvas.toDataURL('image/jpeg', 0.9)
}
