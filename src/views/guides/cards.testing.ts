/**
 * Sample categories and search texts for the guide views. The helper gives the articles the same
 * action and no category, so their cards show no category line.
 */
const article = (id: string, title: string, description: string) => ({
  id,
  title,
  description,
  action: { icon: { icon: 'menu_book' }, strings: { caption: 'Open guide' } },
})

/**
 * The second description is much longer than its neighbours, which is the one that can reach the
 * three-line limit of a card.
 */
export const battery = {
  id: 'category_battery',
  title: 'Battery and charging',
  icon: { icon: 'battery_charging_full' },
  showAllString: 'See all',
  articles: [
    article('1', 'Make your battery last longer', 'Small changes that add hours to your day.'),
    article(
      '2',
      'Charge your phone with care',
      'What keeps a battery healthy over the years, which chargers to trust, how warm it may get on a summer day, and why the last tenth takes so long.',
    ),
    article('3', 'Find out what drains it', 'See which apps use the most.'),
  ],
}

/**
 * The new values must follow the spread, or battery's would win. Its articles are the very same
 * ones.
 */
export const connections = {
  ...battery,
  id: 'category_connectivity',
  title: 'Wi-Fi, mobile data and other connections',
  icon: { icon: 'wifi' },
}

export const search = { placeholder: 'e.g. battery', noResults: "Our search didn't find a match" }
