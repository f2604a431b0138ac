/*
 * Stands in for the page's camera and microphone with streams made from the phone's state. A
 * request first settles the permission for each kind, then takes tracks either from the computer's
 * own devices or from a drawn film and a synthesised voice. Film and voice listen to the state, so
 * that what they show or play changes while the app records. Each has a timer that notices when
 * its tracks have ended, and then stops listening.
 */
import { decide } from '../../phone/permissions.ts'
import type { PhoneState, SharedState } from '../../phone/phone-state.ts'
import { drawMirror } from '../camera/mirror.ts'
import { drawThing } from '../camera/things.ts'
import type { WebFeature } from '../web-feature.ts'

type Page = Parameters<WebFeature>[0]

/** What the phone asks for before it lets an app use them. */
const permissions = {
  video: { android: 'android.permission.CAMERA', ios: 'Camera', text: 'take pictures and record video' },
  audio: { android: 'android.permission.RECORD_AUDIO', ios: 'Microphone', text: 'record audio' },
}

const devices = [
  { kind: 'videoinput', deviceId: 'front', label: 'Front camera' },
  { kind: 'videoinput', deviceId: 'rear', label: 'Rear camera' },
  { kind: 'audioinput', deviceId: 'microphone', label: 'Microphone' },
] as const

/** The phone's cameras and microphone, for which the phone's controls say what there is to see and to hear. */
export const install: WebFeature = (page, surroundings) => {
  const { state } = surroundings
  const { mediaDevices } = page.navigator
  // Pages have none at unsafe addresses.
  if (!mediaDevices) return
  // Taken and bound before the function is replaced below. Looked up later, it would be the
  // replacement, which would call itself.
  const ofComputer = mediaDevices.getUserMedia.bind(mediaDevices)

  async function assertAllowed(kind: keyof typeof permissions): Promise<void> {
    // With the text split off, what is left maps each operating system to its name for the
    // permission.
    const { text, ...names } = permissions[kind]
    const name = names[state.current.operatingSystem]
    await decide(surroundings, [name], text)
    // The outcome is read from the state after the question is settled, and a refusal is thrown as
    // the error that browsers use for it.
    if (state.current.permissions[name] !== 'granted') {
      throw new page.DOMException('Permission denied', 'NotAllowedError')
    }
  }

  mediaDevices.getUserMedia = async ({ video, audio } = {}) => {
    // Picture and sound are asked for one after the other, so two permission questions never stand
    // at the same time for one request.
    const tracks: MediaStreamTrack[] = []
    if (video) {
      await assertAllowed('video')
      const isOwn = state.current.cameraView === 'computer'
      tracks.push(...(isOwn ? await ofComputer({ video }) : filmScene(page, state)).getVideoTracks())
    }
    if (audio) {
      await assertAllowed('audio')
      const isOwn = state.current.sound === 'computer'
      tracks.push(...(isOwn ? await ofComputer({ audio }) : recordSound(page, state)).getAudioTracks())
    }
    // Browsers reject a request for neither kind with a TypeError too.
    if (tracks.length === 0) throw new page.TypeError('At least one of audio and video must be requested')
    return new page.MediaStream(tracks)
  }
  mediaDevices.enumerateDevices = async () =>
    devices.map(device => ({ ...device, groupId: 'phone', toJSON: () => device }))
}

/** A film of what is in front of the camera, upright as the phone is held. */
function filmScene(page: Page, state: SharedState): MediaStream {
  const { current, listen } = state
  const canvas = Object.assign(page.document.createElement('canvas'), { width: 480, height: 640 })
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D
  // Made here, since the app's page may show only what its own rules allow.
  const picture = new Image()
  // Only a data address is loaded as a picture. The named views are drawn by code, so they need
  // none.
  const look = ({ cameraView } = current) => {
    picture.src = cameraView?.startsWith('data:') ? cameraView : ''
  }
  look()

  let view = current.cameraView
  const stopListening = listen(phone => {
    // The listener hears of each change to the phone; without this check the picture would be
    // loaded again for all of them.
    if (phone.cameraView === view) return
    view = phone.cameraView
    look(phone)
  })
  const film = canvas.captureStream()
  const draw = () => {
    pen.fillStyle = view === 'dark' ? '#000' : '#d8e4f2'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    // The order matters: a picture is used only once it has loaded and has a width. Until then,
    // and for any view without a drawing of its own, the table is shown, except in the dark.
    if (view === 'mirror') drawMirror(pen, page, state.current.brokenScreen ?? false)
    else if (view === 'things') drawThing(pen)
    else if (picture.naturalWidth > 0) drawWhole(pen, picture)
    else if (view !== 'dark') drawTable(pen)
  }
  draw()
  // About ten pictures a second. Once the app has stopped the film's tracks it is no longer
  // active, and the timer ends itself and the listening.
  const timer = page.setInterval(() => {
    if (film.active) return draw()
    page.clearInterval(timer)
    stopListening()
  }, 100)
  page.addEventListener('pagehide', stopListening)
  return film
}

function drawWhole(pen: CanvasRenderingContext2D, picture: HTMLImageElement): void {
  const { width, height } = pen.canvas
  // The smaller ratio lets the whole picture fit, and 0.9 leaves a margin. For 1920 by 1080 on 480
  // by 640 that is 0.25 times 0.9, or 0.225: it is drawn 432 by 243, with 24 pixels free at either
  // side.
  const scale = Math.min(width / picture.naturalWidth, height / picture.naturalHeight) * 0.9
  const [across, down] = [picture.naturalWidth * scale, picture.naturalHeight * scale]
  pen.drawImage(picture, (width - across) / 2, (height - down) / 2, across, down)
}

/** A cup on a table, and the hand of a clock that moves, so that no two pictures are alike. */
function drawTable(pen: CanvasRenderingContext2D): void {
  pen.fillStyle = '#a97c50'
  pen.fillRect(0, 420, 480, 220)
  pen.fillStyle = '#d3232f'
  pen.fillRect(170, 320, 140, 150)
  // One turn a minute, clockwise from the top. After 15 seconds the angle is a quarter turn, and
  // the hand's tip is at 310, 140.
  const angle = ((Date.now() % 60_000) / 60_000) * 2 * Math.PI
  pen.lineWidth = 8
  pen.beginPath()
  pen.arc(240, 140, 80, 0, 2 * Math.PI)
  // Without this move a line would run from the end of the circle to the tip of the hand.
  pen.moveTo(240, 140)
  pen.lineTo(240 + 70 * Math.sin(angle), 140 - 70 * Math.cos(angle))
  pen.stroke()
}

/** Of a voice, before it is heard. */
const quiet = 0.00001

/** What the microphone hears: somebody who speaks in a low voice, or nothing. */
function recordSound(page: Page, { current, listen }: SharedState): MediaStream {
  const context = new page.AudioContext()
  const target = context.createMediaStreamDestination()
  const voice = new page.OscillatorNode(context, { type: 'sawtooth', frequency: 180 })
  const syllables = new page.OscillatorNode(context, { frequency: 4 })
  const loudness = new page.GainNode(context, { gain: 0.3 })
  const isHeard = new page.GainNode(context, { gain: 0 })
  /** Nobody speaks up at once. */
  const speak = (sound: PhoneState['sound']) => {
    const now = context.currentTime
    // Drops a rise that is still under way, which would otherwise go on after the change to
    // silence.
    isHeard.gain.cancelScheduledValues(now)
    isHeard.gain.setValueAtTime(sound === 'silence' ? 0 : quiet, now)
    // An exponential ramp can't start from zero, hence the tiny value before it. It reaches full
    // loudness after three seconds.
    if (sound !== 'silence') isHeard.gain.exponentialRampToValueAtTime(1, now + 3)
  }
  speak(current.sound)
  // Added to the gain's own 0.3, this wave of 0.2 moves the loudness between 0.1 and 0.5, four
  // times a second, like syllables.
  syllables.connect(new page.GainNode(context, { gain: 0.2 })).connect(loudness.gain)
  voice.connect(loudness).connect(isHeard).connect(target)
  for (const source of [voice, syllables]) source.start()

  let last = current.sound
  const stopListening = listen(({ sound }) => {
    // Other changes to the phone must not make the voice start its slow rise again.
    if (sound !== last) speak(sound)
    last = sound
  })
  const [track] = target.stream.getAudioTracks()
  // Looks once a second whether the app has stopped the track, then frees the audio context, which
  // would otherwise go on running.
  const timer = page.setInterval(() => {
    if (track?.readyState === 'live') return
    page.clearInterval(timer)
    stopListening()
    void context.close()
  }, 1000)
  page.addEventListener('pagehide', stopListening)
  return target.stream
}
