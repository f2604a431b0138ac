/**
 * Sample data for an article with two actions, a note and a rating. The helper puts a caption
 * under strings, where the view looks for it, and the icon is added beside it. The blank heading
 * in the body is deliberate test matter for cutIntoSlides: of the four headings it would cut at,
 * the blank one has nothing to show, so three slides remain.
 */
const button = (id: string, caption: string) => ({ id, strings: { caption } })

/** An article with all that can belong to one. */
export const article = {
  strings: {
    body: `<h2>Make room on your phone</h2><p>Videos take the most. Move those you want to keep to the cloud, then delete them.</p>
      <button class="qorImageToggler">Hide the picture</button><img alt="A phone" src="./images/care-check.svg" />
      <p>More about it <a href="https://www.kintavo.example/support">on our pages</a>.</p>
      <h2>&nbsp;</h2>
      <h2>Let apps go</h2><p>Apps that you have not opened for months can come back whenever you need them.</p>
      <h2>Keep it that way</h2><ol><li>Have your photos backed up every night.</li><li>Empty the bin once a month.</li></ol>`,
    hide_image_button: 'Hide the picture',
    show_image_button: 'Show the picture',
  },
  availableActions: [
    { ...button('@@guidance_storage', 'Show me how'), icon: { icon: 'assistant' } },
    { ...button('@@videoContent', 'Watch the video'), icon: { icon: 'play_circle' } },
  ],
  externalContent: { icon: { icon: 'info' }, html: 'Your plan has <b>50 GB</b> of cloud storage.' },
  starRating: {
    pageId: 'storage-1',
    rating: { description: 'Did this help you?', numberOfStars: 5, waitDurationMilliseconds: 500 },
  },
}
