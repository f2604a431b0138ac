export interface Article {
  itemId: string
  category: string
  title: string
  shortDescription: string
  /** Text with markup, or the address of a page elsewhere. */
  body: string
  isLink?: boolean
}

/** Help for any phone, by the part of it that the help is about. */
export const articles: Article[] = [
  {
    itemId: 'battery-1',
    category: 'battery',
    title: 'Make your battery last longer',
    shortDescription: 'Small changes that add hours to your day.',
    body: '<p>Lower the brightness of your screen, and let apps that you rarely use sleep.</p><p>Far from a mast, your phone works harder to stay connected. Airplane mode spares it that where there is no signal anyway.</p>',
  },
  {
    itemId: 'battery-2',
    category: 'battery',
    title: 'Charge your phone with care',
    shortDescription: 'What keeps a battery healthy over the years.',
    body: '<p>Keep your phone between 20% and 80%, and away from heat while it charges.</p>',
  },
  {
    itemId: 'connectivity-1',
    category: 'connectivity',
    title: 'Share your connection',
    shortDescription: 'Turn your phone into a Wi-Fi hotspot.',
    body: '<p>Open <b>Settings</b>, choose <b>Hotspot</b> and turn it on.</p>',
  },
  {
    itemId: 'connectivity-2',
    category: 'connectivity',
    title: 'When Wi-Fi keeps dropping',
    shortDescription: 'Four things to try before you call anyone.',
    body: '<ol><li>Move closer to your router.</li><li>Turn Wi-Fi off and on again.</li><li>Restart the router.</li><li>Have your phone forget the network, and join it anew.</li></ol>',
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
    itemId: 'storage-1',
    category: 'storage',
    title: 'Make room on your phone',
    shortDescription: 'Where the space has gone, and how to win it back.',
    body: '<p>Videos take the most. Move those you want to keep to the cloud, then delete them from your phone.</p><p>Apps that you have not opened for months can come back whenever you need them.</p>',
  },
  {
    itemId: 'display-1',
    category: 'display',
    title: 'Easier on your eyes',
    shortDescription: 'Larger text, warmer colours and a dark look.',
    body: '<p>Open <b>Settings</b>, then <b>Display</b>. The size of the text and the dark theme are at the top.</p>',
  },
  {
    itemId: 'sound-1',
    category: 'sound',
    title: 'When callers sound far away',
    shortDescription: 'Clean the earpiece and look for what covers it.',
    body: '<p>A soft, dry toothbrush clears the grille above the screen. Make sure that no screen protector covers it.</p>',
  },
  {
    itemId: 'touch-1',
    category: 'touch',
    title: 'When the screen does not answer',
    shortDescription: 'What to check before a repair.',
    body: '<p>Take off the screen protector, wipe the screen dry and restart your phone.</p>',
  },
  {
    itemId: 'camera-1',
    category: 'camera',
    title: 'Sharper photos',
    shortDescription: 'A clean lens and a steady hand do most of it.',
    body: '<p>Wipe the lens with a soft cloth. Tap what the photo is about before you take it.</p>',
  },
  {
    itemId: 'system-1',
    category: 'system',
    title: 'Keep your phone safe',
    shortDescription: 'Updates, a screen lock and a copy of what matters.',
    body: '<p>Install updates when they come: they close the doors that others have found open.</p>',
  },
]
