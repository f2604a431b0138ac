import home from '../configuration/applications_user_mobile_dockyra.json'
import cards from '../configuration/flows/shared/redirect.json'

// Configuration for other apps than the packaged one, to lay over a phone's own. A caption that is no key is a text.
//
//     await openPhone({ documents: { ...straightHome({ showFooter: true }), ...withCards([offer]) } })

/** A home screen with these members in place of its own, which opens without slides and permissions before it. */
export function straightHome(members: object = {}) {
  const { onBoardingDetails: _slides, requestPermissionsOnLaunch: _permissions, ...document } = home
  return { applications_user_mobile_dockyra: { ...document, ...members } }
}

/** These cards for screens and pop-ups, besides the packaged ones. */
export function withCards(tiles: object[]) {
  return { 'flows/shared/redirect': { ...cards, tiles: [...cards.tiles, ...tiles] } }
}
