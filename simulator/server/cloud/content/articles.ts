/*
 * Builds the help articles once, while the module loads, as plain strings of HTML. The small
 * helpers wrap sentences in headings, paragraphs and lists, settingsPage and battery return SVG as
 * text, and an article joins its sections into one body. The array calls the helpers while it is
 * being built, and const arrow functions are not hoisted, so they have to stay above it. Whoever
 * imports the array shares the same objects, so a change made to an entry is seen by every other
 * user of it. The wording also matters elsewhere, because iphone-words.ts looks for exact phrases
 * from it.
 */
import { battery, settingsPage } from './drawings.ts'

/**
 * Apart from one flag, an entry holds only strings, so it passes through JSON unchanged. The
 * sections of a body have to be joined with an empty string: the type refuses an array, and a join
 * without an argument would put commas between them. A film comes on top of the body and does not
 * replace it, as battery-1 shows, which has both. Its address is a path from the root of the host,
 * whereas the page that connectivity-3 points to is given in full, with its scheme.
 */
export interface Article {
  /**
   * The id is the category, a hyphen and a number that starts at 1 within the category, so the
   * second article about batteries is battery-2. No two entries share one, and nothing here would
   * notice a duplicate, so take the next free number when adding an article: after connectivity-5
   * that is connectivity-6. The category is written a second time in its own field and not read
   * from the id, so an article that moves to another category needs both changed to keep the
   * pattern.
   */
  itemId: string
  /**
   * This is a plain string and not a union of known names, so the compiler accepts any spelling,
   * and a typing error would quietly make a category of its own with one article in it. Copy the
   * word from a neighbour. The articles of a category stand next to each other in the array, in
   * the order of their numbers. The groups differ in size: connectivity has five articles, while
   * display and touch have one each, so code that reads them can't count on a second one.
   */
  category: string
  /**
   * Titles hold no tags, unlike the body, where bold is common. The body does not repeat the
   * title: its sections start at the second heading level, which leaves the first for whoever
   * shows the title above them. Apostrophes are the curly kind, as in the title about blocking
   * calls, so they need no escape inside the single quotes of the source. Search for that
   * character when looking up a title, as a straight apostrophe finds nothing.
   */
  title: string
  /**
   * A sentence or phrase without tags that ends in a full stop. It is written by hand and not
   * taken from the body, so numbers in it have to be kept in step. The one for connectivity-4
   * promises Bluetooth in three steps, and its first section has exactly three. The one for
   * system-3 promises three signs, which are the three points of its first list. The four things
   * of connectivity-2 are its three steps and joining the network again. Whoever adds or removes a
   * step should read this line again.
   */
  shortDescription: string
  /** Text with markup, or the address of a page elsewhere. */
  body: string
  /**
   * This decides how the body is to be read. Left out, it is undefined and so counts as false, and
   * the body is markup. Set to true, the body is nothing but an address, with no heading or
   * paragraph around it. The type does not tie the two fields together: an address without the
   * flag compiles and would be taken for text, and markup with the flag would be taken for an
   * address. Change both at once. Only connectivity-3 sets it.
   */
  isLink?: boolean
  /** The address of a film about it. */
  film?: string
}

/**
 * The content has to be finished markup, usually from text, steps or list, with a drawing as one
 * more piece. The pieces are joined explicitly because an array put straight into a template
 * string would get commas between its items. No element surrounds the result, so a section ends
 * where the next heading starts. In the rows of a drawing, isOn: false is not the same as no isOn:
 * Shopping in apps-1 gets a grey switch, while a row without the field gets its value as text.
 * Three rows make a picture 74 + 3 × 46 = 212 units high.
 */
const section = (title: string, ...content: string[]) => `<h2>${title}</h2>${content.join('')}`
/**
 * Each argument becomes a paragraph of its own, so one call with two arguments gives the same
 * string as two calls in a row, and a call without arguments gives an empty one. Where a text is
 * split matters for iPhones. The phrase about clearing an app’s cache runs over two sentences in
 * apps-2, and it is found only while both are in the same argument, since a split would put
 * paragraph tags between them. Bold tags and curly apostrophes are part of such phrases, too, and
 * must stay as they are.
 */
const text = (...paragraphs: string[]) => paragraphs.map(paragraph => `<p>${paragraph}</p>`).join('')
/**
 * For things to do one after another. The browser numbers the items by their place, so the strings
 * carry no numbers, and moving an argument renumbers the rest. In touch-1 the restart comes last,
 * after wiping, taking off the protector and unplugging, so the quick attempts come first. That
 * restart step is also replaced as a whole for iPhones, up to its full stop. The step in
 * connectivity-4 about holding the power button of headphones reads differently and is left alone,
 * as it should be, for it is not about the phone.
 */
const steps = (...each: string[]) => `<ol>${each.map(step => `<li>${step}</li>`).join('')}</ol>`
/**
 * For points without an order, such as signs, checks or things to save; use steps when the
 * sequence matters. Both build their items alike, so turning one into the other only takes a
 * change of the function's name. The strings go in as they stand, which is what lets a point hold
 * bold text, such as Mute in sound-3. For the same reason a literal ampersand or angle bracket has
 * to be written as an entity. Points may be whole sentences or mere phrases, as in storage-3,
 * since nothing is added to them.
 */
const list = (...each: string[]) => `<ul>${each.map(point => `<li>${point}</li>`).join('')}</ul>`
/** A picture that the reader can hide. */
const hideable = (picture: string) => `<button class="qorImageToggler">Hide pictures</button>${picture}`

/** Help for any phone, by the part of it that the help is about. */
export const articles: Article[] = [
  {
    itemId: 'start-1',
    category: 'start',
    title: 'Move in from your old phone',
    shortDescription: 'Bring photos, contacts and apps along in one go.',
    body: [
      section(
        'Before you start',
        text('Charge both phones to at least half, put them side by side and connect them to the same Wi-Fi.'),
        list('Install updates on both phones.', 'Have the passwords of your accounts at hand.'),
      ),
      section(
        'Copy everything',
        steps(
          'Turn on the new phone and choose your language.',
          'When it offers to copy from another phone, accept.',
          'Follow the steps on both screens, and leave the phones alone until they are done.',
        ),
      ),
      section(
        'Check before you let go',
        text(
          'Open your photos, contacts and messages on the new phone. Keep the old one for a week or two before you erase it.',
          'Apps for banking and chats often ask you to sign in once more. Some need the old phone for that.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'start-2',
    category: 'start',
    title: 'Find any setting in seconds',
    shortDescription: 'Two ways that are faster than looking through menus.',
    body: [
      section(
        'Swipe down',
        text('Swipe down from the top of the screen. Wi-Fi, sound, torch and brightness are right there.'),
        text('Press a button a little longer to open its settings.'),
      ),
      section(
        'Or search',
        text('Open <b>Settings</b> and use the search at the top. One word, such as "font", is enough.'),
        settingsPage('Settings', [
          { label: 'Search settings', isMeant: true },
          { label: 'Connections' },
          { label: 'Display' },
        ]),
      ),
    ].join(''),
  },
  {
    itemId: 'battery-1',
    category: 'battery',
    title: 'Make your battery last longer',
    shortDescription: 'Small changes that add hours to your day.',
    film: '/cloud/films/save-power.webm',
    body: [
      section(
        'Turn on power saving',
        text('It slows down what you will hardly miss, and can start by itself when the battery gets low.'),
        hideable(
          settingsPage('Battery', [
            { label: 'Power saving', isOn: true, isMeant: true },
            { label: 'Battery usage' },
            { label: 'Battery percentage', isOn: true },
          ]),
        ),
      ),
      section(
        'Dim the screen',
        text(
          'The screen needs more power than anything else. Let the phone adapt the brightness to the light around you.',
        ),
        settingsPage('Display', [
          { label: 'Adaptive brightness', isOn: true, isMeant: true },
          { label: 'Screen timeout', value: '30 seconds', isMeant: true },
          { label: 'Dark theme', isOn: true },
        ]),
      ),
      section(
        'Mind the signal',
        text(
          'Far from a mast, your phone works harder to stay connected. On a train or in a cellar, airplane mode spares it that.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'battery-2',
    category: 'battery',
    title: 'Charge your phone with care',
    shortDescription: 'What keeps a battery healthy over the years.',
    body: [
      section(
        'Stay in the middle',
        text('Batteries age most when they are full or empty for long. Between 20% and 80% they feel best.'),
        battery(20, 80),
      ),
      section(
        'Keep it cool',
        list(
          'Take the phone out of a thick case while it charges.',
          'Never charge it under a pillow or in the sun.',
          'If it gets too hot to hold, unplug it and let it rest.',
        ),
      ),
      section('Use a good cable', text('Bent or frayed cables charge slowly and can damage the port. Replace them.')),
    ].join(''),
  },
  {
    itemId: 'battery-3',
    category: 'battery',
    title: 'Find out what drains your battery',
    shortDescription: 'See which apps use the most, and rein them in.',
    body: [
      section(
        'Look at the list',
        text(
          'Open <b>Settings</b>, then <b>Battery</b>. The apps that used most since the last charge are at the top.',
        ),
        settingsPage('Battery usage', [
          { label: 'Maps', value: '31%', isMeant: true },
          { label: 'Screen', value: '24%' },
          { label: 'Messages', value: '6%' },
        ]),
      ),
      section(
        'Decide what may go on',
        text('An app that you rarely open should not work in the background. Tap it and restrict that.'),
        text('Maps and video calls use a lot while you use them. That is normal.'),
      ),
    ].join(''),
  },
  {
    itemId: 'connectivity-1',
    category: 'connectivity',
    title: 'Share your connection',
    shortDescription: 'Turn your phone into a Wi-Fi hotspot.',
    body: [
      section(
        'Turn on the hotspot',
        text('Open <b>Settings</b> and look for <b>Hotspot</b>. Choose a password of at least eight characters.'),
        settingsPage('Hotspot', [
          { label: 'Wi-Fi hotspot', isOn: true, isMeant: true },
          { label: 'Name', value: 'My phone' },
          { label: 'Password', value: '••••••••' },
        ]),
      ),
      section(
        'Keep an eye on your data',
        text(
          'Laptops download updates without asking. Turn the hotspot off when you are done; it also drains the battery.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'connectivity-2',
    category: 'connectivity',
    title: 'When Wi-Fi keeps dropping',
    shortDescription: 'Four things to try before you call anyone.',
    body: [
      section(
        'Start simple',
        steps(
          'Move closer to your router.',
          'Turn Wi-Fi off and on again.',
          'Restart the router and wait two minutes.',
        ),
      ),
      section(
        'Join the network again',
        text('Have your phone forget the network, then choose it again and type the password.'),
        settingsPage('Home Wi-Fi', [
          { label: 'Signal', value: 'Good' },
          { label: 'Connect by itself', isOn: true },
          { label: 'Forget', isMeant: true },
        ]),
      ),
      section(
        'Still dropping?',
        text(
          'If other devices lose the connection, too, the router is the likely cause. If not, run a quick check in this app.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'connectivity-3',
    category: 'connectivity',
    title: 'See how our network is doing',
    shortDescription: 'A map of masts that are being worked on.',
    body: 'https://kintavo.example/coverage',
    isLink: true,
  },
  {
    itemId: 'connectivity-4',
    category: 'connectivity',
    title: 'Connect headphones or your car',
    shortDescription: 'Bluetooth in three steps, and what to do when it refuses.',
    body: [
      section(
        'Pair them once',
        steps(
          'Switch the headphones to pairing. On most, hold the power button until a light blinks.',
          'On your phone, open <b>Bluetooth</b> and wait until they appear.',
          'Tap their name. From now on they connect by themselves.',
        ),
      ),
      section(
        'They don’t appear?',
        list(
          'They may still be connected to another phone. Turn Bluetooth off there.',
          'Charge them, and bring them within a metre.',
          'Remove them from the list of known devices and pair them again.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'connectivity-5',
    category: 'connectivity',
    title: 'Use less mobile data',
    shortDescription: 'Make your plan last until the end of the month.',
    body: [
      section(
        'Turn on data saver',
        text('Apps in the background then wait for Wi-Fi.'),
        settingsPage('Data usage', [
          { label: 'Data saver', isOn: true, isMeant: true },
          { label: 'This month', value: '4.2 GB' },
          { label: 'Data warning', value: '8 GB' },
        ]),
      ),
      section(
        'Tame videos',
        text(
          'An hour of video in high quality takes about 3 GB. Choose a lower quality on the road, or download at home.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'calls-1',
    category: 'calls',
    title: 'Make calls over Wi-Fi',
    shortDescription: 'Clear calls where the mobile signal is weak.',
    body: [
      section(
        'Turn it on',
        text('Search your settings for <b>Wi-Fi calling</b>. Your number and your contacts stay the same.'),
        settingsPage('Calls', [
          { label: 'Wi-Fi calling', isOn: true, isMeant: true },
          { label: 'Call forwarding' },
          { label: 'Voicemail' },
        ]),
      ),
      section(
        'Good to know',
        text('Emergency services may not see where you are on such a call. Tell them your address.'),
      ),
    ].join(''),
  },
  {
    itemId: 'calls-2',
    category: 'calls',
    title: 'Block calls you don’t want',
    shortDescription: 'Silence strangers without missing your friends.',
    body: [
      section(
        'Block one number',
        steps('Open the list of your calls.', 'Press the number for a moment.', 'Choose <b>Block</b>.'),
      ),
      section(
        'Never call back',
        text('A single ring from an unknown number abroad is often a trap: calling back can be expensive.'),
      ),
    ].join(''),
  },
  {
    itemId: 'sound-1',
    category: 'sound',
    title: 'When callers sound far away',
    shortDescription: 'Clean the earpiece and look for what covers it.',
    body: [
      section(
        'Clean the earpiece',
        text('A soft, dry toothbrush clears the grille above the screen. Never use a needle or compressed air.'),
      ),
      section(
        'Look for what is in the way',
        list(
          'Does the screen protector or the case cover the grille?',
          'Press the volume button during a call: its volume is separate from that of music.',
          'Is the sound going to headphones or a car nearby? Turn Bluetooth off for a try.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'sound-2',
    category: 'sound',
    title: 'Quiet when you need it',
    shortDescription: 'Sleep undisturbed, and still be there for your family.',
    body: [
      section(
        'Set your quiet hours',
        text('<b>Do not disturb</b> silences calls and messages at the times that you choose. Alarms still ring.'),
        settingsPage('Do not disturb', [
          { label: 'Every night', value: '22:00 – 7:00', isMeant: true },
          { label: 'Alarms', isOn: true },
          { label: 'Repeat callers', isOn: true },
        ]),
      ),
      section(
        'Let some people through',
        text('Mark family and close friends as favourites, and allow calls from these.'),
      ),
    ].join(''),
  },
  {
    itemId: 'sound-3',
    category: 'sound',
    title: 'When callers can’t hear you',
    shortDescription: 'Free the microphone, and look at what else is listening.',
    body: [
      section(
        'Free the microphone',
        text(
          'It is the small hole at the lower edge. Keep your hand and the case off it, and brush it clean while dry.',
        ),
      ),
      section(
        'Look for another one',
        list(
          'A headset or a car nearby may take over the call. Turn Bluetooth off for a try.',
          'During a call, check that <b>Mute</b> is off.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'camera-1',
    category: 'camera',
    title: 'Sharper photos',
    shortDescription: 'A clean lens and a steady hand do most of it.',
    body: [
      section('Wipe the lens', text('Fingerprints make photos hazy. Use a soft, dry cloth, such as one for glasses.')),
      section(
        'Tap what matters',
        text(
          'Tap the face or thing that the photo is about before you take it. The camera focuses there and sets the light.',
        ),
      ),
      section(
        'Hold still',
        text('Press your elbows to your sides, or lean on a wall. The volume button releases the shutter, too.'),
      ),
    ].join(''),
  },
  {
    itemId: 'camera-2',
    category: 'camera',
    title: 'Good photos in the dark',
    shortDescription: 'Leave the flash off and let the camera take its time.',
    body: [
      section('Use night mode', text('The camera collects light for a few seconds. Hold still until it is done.')),
      section(
        'Find some light',
        text('Turn people towards a window or a lamp. The flash reaches only about two metres and makes faces flat.'),
      ),
    ].join(''),
  },
  {
    itemId: 'storage-1',
    category: 'storage',
    title: 'Make room on your phone',
    shortDescription: 'Where the space has gone, and how to win it back.',
    body: [
      section(
        'See what takes the most',
        text('Videos usually do. Save those you want to keep elsewhere, then delete them from your phone.'),
        settingsPage('Storage', [
          { label: 'Videos', value: '38 GB', isMeant: true },
          { label: 'Apps', value: '21 GB' },
          { label: 'Photos', value: '12 GB' },
        ]),
      ),
      section('Empty the bin', text('Deleted photos stay in the bin for about a month. Until then they take up room.')),
      section('Let apps go', text('Apps that you have not opened for months can come back whenever you need them.')),
    ].join(''),
  },
  {
    itemId: 'storage-2',
    category: 'storage',
    title: 'Never lose a photo',
    shortDescription: 'Have your pictures saved every night, by themselves.',
    body: [
      section(
        'Turn on the backup',
        text('In your photo app, open the settings and turn on the backup. Over Wi-Fi it costs no mobile data.'),
        settingsPage('Photos', [
          { label: 'Backup', isOn: true, isMeant: true },
          { label: 'Only over Wi-Fi', isOn: true },
          { label: 'Quality', value: 'Original' },
        ]),
      ),
      section(
        'Check that it works',
        text('Sign in to your photos on a computer. Is yesterday’s picture there? Then you can relax.'),
      ),
    ].join(''),
  },
  {
    itemId: 'storage-3',
    category: 'storage',
    title: 'Before you reset your phone',
    shortDescription: 'What to save first, so that nothing is gone for good.',
    body: [
      section(
        'Save what matters',
        list(
          'Photos and videos',
          'Contacts, and messages that you want to keep',
          'Chats: many apps have a backup of their own',
          'Codes of authenticator apps',
        ),
      ),
      section(
        'Know your passwords',
        text('After a reset, the phone asks for the account that was on it. Try it before you start.'),
      ),
    ].join(''),
  },
  {
    itemId: 'display-1',
    category: 'display',
    title: 'Easier on your eyes',
    shortDescription: 'Larger text, warmer colours and a dark look.',
    body: [
      section(
        'Make text larger',
        text('Open <b>Settings</b>, then <b>Display</b>. Move the slider until you can read without effort.'),
        settingsPage('Display', [
          { label: 'Text size', value: 'Large', isMeant: true },
          { label: 'Dark theme', isOn: true },
          { label: 'Night light', isOn: true },
        ]),
      ),
      section('Warmer in the evening', text('<b>Night light</b> takes the blue out of the screen after sunset.')),
    ].join(''),
  },
  {
    itemId: 'touch-1',
    category: 'touch',
    title: 'When the screen does not answer',
    shortDescription: 'What to check before a repair.',
    body: [
      section(
        'Try this first',
        steps(
          'Wipe the screen dry and clean.',
          'Take off the screen protector, if it is lifting or cracked.',
          'Unplug the charger. A poor one can confuse the screen.',
          'Hold the power button until the phone restarts.',
        ),
      ),
      section('Still no answer?', text('Test the screen in this app: choose "Fix an issue" on the first page.')),
    ].join(''),
  },
  {
    itemId: 'apps-1',
    category: 'apps',
    title: 'Fewer interruptions',
    shortDescription: 'Keep the messages that matter and silence the rest.',
    body: [
      section(
        'Silence an app on the spot',
        text('When a message annoys you, press it for a moment. You can turn off such messages right there.'),
      ),
      section(
        'Clean up once',
        text('Ask of each app: do I need to know at once? Shops and games rarely pass.'),
        settingsPage('Notifications', [
          { label: 'Messages', isOn: true },
          { label: 'Shopping', isOn: false, isMeant: true },
          { label: 'Games', isOn: false, isMeant: true },
        ]),
      ),
    ].join(''),
  },
  {
    itemId: 'apps-2',
    category: 'apps',
    title: 'When an app keeps closing',
    shortDescription: 'From the quick fix to the thorough one.',
    body: [
      section(
        'Quick',
        steps('Close the app and open it again.', 'Look for an update in the app store.', 'Restart your phone.'),
      ),
      section(
        'Thorough',
        text('Clear the app’s cache in its settings. If that does not help, remove the app and install it again.'),
        text('Removing an app can delete what you did in it. Check that you can sign in again first.'),
      ),
    ].join(''),
  },
  {
    itemId: 'system-1',
    category: 'system',
    title: 'Keep your phone safe',
    shortDescription: 'Updates, a screen lock and a copy of what matters.',
    body: [
      section(
        'Lock the screen',
        text('Use a PIN of six digits and your fingerprint or face. Birthdays are easy to guess.'),
        settingsPage('Security', [
          { label: 'Screen lock', value: 'PIN', isMeant: true },
          { label: 'Fingerprint', isOn: true },
          { label: 'Find my phone', isOn: true },
        ]),
      ),
      section(
        'Install updates',
        text('They close the doors that others have found open. At night, you won’t even notice.'),
      ),
    ].join(''),
  },
  {
    itemId: 'system-2',
    category: 'system',
    title: 'Find a lost phone',
    shortDescription: 'Ring it, lock it or erase it from anywhere.',
    body: [
      section(
        'Prepare today',
        text('Turn on <b>Find my phone</b> in your settings. It only helps if it is on before the phone is gone.'),
      ),
      section(
        'When it is gone',
        steps(
          'On another device, sign in to the account of your phone.',
          'Let it ring. It does so even when it is muted.',
          'Lock it, and show a number that the finder can call.',
          'Tell us, and we block your SIM card.',
        ),
      ),
    ].join(''),
  },
  {
    itemId: 'system-3',
    category: 'system',
    title: 'Spot a scam message',
    shortDescription: 'Three signs, and what to do if you tapped the link.',
    body: [
      section(
        'The signs',
        list(
          'It is urgent: a parcel, a fine, a locked account.',
          'It wants you to tap a link or to call back.',
          'It asks for a password, a PIN or a code. We never do.',
        ),
      ),
      section(
        'You tapped it?',
        text(
          'Close the page and type nothing. If you did type a password, change it at once, and call your bank if it was about money.',
        ),
      ),
    ].join(''),
  },
]
