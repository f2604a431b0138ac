/** What iPhones call things, or have in their place, by the words of the articles. */
const words: [others: string, iphone: string][] = [
  ['Hold the power button until the phone restarts.', 'Press volume up, then volume down, then hold the side button.'],
  ['Open <b>Settings</b>, then <b>Display</b>.', 'Open <b>Settings</b>, then <b>Display &amp; Brightness</b>.'],
  ['look for <b>Hotspot</b>', 'tap <b>Personal Hotspot</b>'],
  ['Clear the app’s cache in its settings. If that does not help, remove', 'Remove'],
  ['since the last charge', 'in the last 24 hours'],
  ['Tap it and restrict that.', 'Turn that off in <b>Settings</b>, <b>General</b>, <b>Background App Refresh</b>.'],
  [
    'In your photo app, open the settings and turn on the backup. Over Wi-Fi it costs no mobile data.',
    'Open <b>Settings</b>, tap your name, then <b>iCloud</b> and <b>Photos</b>. Over Wi-Fi it costs no mobile data.',
  ],
  ['Backup', 'Sync this iPhone'],
  ['Only over Wi-Fi', 'Optimise Storage'],
  ['Quality', 'Shared Albums'],
  ['Original', 'On'],
  ['Adaptive brightness', 'Auto-Brightness'],
  ['Screen timeout', 'Auto-Lock'],
  ['Power saving', 'Low Power Mode'],
  ['power saving', 'Low Power Mode'],
  ['Data saver', 'Low Data Mode'],
  ['data saver', 'Low Data Mode'],
  ['Night light', 'Night Shift'],
]

/**
 * Goes through the table from top to bottom, and each replacement works on the result of those
 * before it, so a new pair must not match what an earlier one has put in. Matching is exact and
 * minds capitals, which is why power saving is listed twice. The row Quality with the value
 * Original ends up as Shared Albums with the value On. A text without any of the phrases comes
 * back unchanged.
 */
export const inIphoneWords = (text: string) =>
  words.reduce((changed, [others, iphone]) => changed.replaceAll(others, iphone), text)
