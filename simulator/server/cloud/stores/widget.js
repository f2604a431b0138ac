// A page loads this beside an element that names the map and the tags of the stores that it wants.
;(() => {
  const container = document.getElementById('storepoint-container')
  if (!container) return

  const weekdays = { monday: '9:00–18:00', tuesday: '9:00–18:00', wednesday: '9:00–18:00', thursday: '9:00–20:00' }
  const hours = { ...weekdays, friday: '9:00–20:00', saturday: '10:00–18:00', sunday: '11:00–16:00' }
  const stores = [
    {
      id: 'LDN014',
      name: 'Kintavo Strand',
      streetaddress: '14 Strand, London WC2N 5HR',
      phone: '+442079460014',
      email: 'strand@kintavo.example',
      website: 'https://www.kintavo.example/stores/strand',
      loc_lat: 51.5073,
      loc_long: -0.1278,
      distance: '0.2 miles',
      tags: ['store', 'repair'],
      spot: [262, 92],
      ...hours,
    },
    {
      id: 'BRS-02',
      name: 'Kintavo Castle Parade',
      streetaddress: '3 Castle Parade, Bristol BS2 8DT',
      phone: '+441174960077',
      email: 'castle-parade@kintavo.example',
      website: 'https://www.kintavo.example/stores/castle-parade',
      loc_lat: 51.4561,
      loc_long: -2.5868,
      distance: '106 miles',
      tags: ['store', 'repair'],
      spot: [92, 104],
      ...hours,
    },
  ]
  const wanted = (container.dataset.tags ?? '').split(',').filter(Boolean)
  const shown = stores.filter(({ tags }) => wanted.length === 0 || wanted.some(tag => tags.includes(tag)))
  // Who looks for a place to have a phone repaired can have the store's details sent.
  const sendsDetails = wanted.includes('repair')
  const today = new Date().toLocaleDateString('en-GB', { weekday: 'long' })

  const style = document.createElement('style')
  style.textContent = `
    .map-root { display: flex; flex-direction: column; overflow: auto; }
    .map-drawing { flex: none; width: 100%; height: 210px; background: #dcebdc; }
    .map-drawing text { font: 600 9px sans-serif; fill: #3b4a54; }
    .map-pin { fill: #6b7785; transition: fill .2s; }
    .map-pin.chosen { fill: #0a5bd3; }
    .map-list { display: grid; flex: 1; align-content: start; gap: 12px; margin: 0; padding: 16px; list-style: none; }
    .map-store { border: 1px solid #8a93a066; border-radius: 16px; padding: 8px 16px; }
    .map-store.chosen { border-color: currentColor; }
    .map-store button { min-height: 48px; width: 100%; padding: 0; border: 0; background: none; color: inherit;
      font: inherit; font-weight: 600; text-align: start; cursor: pointer; }
    .map-store p { margin: 0 0 4px; }
    .map-ways { display: flex; flex-wrap: wrap; gap: 0 24px; }
    .map-ways a, .map-ways button { display: inline-flex; align-items: center; width: auto; min-height: 44px;
      color: inherit; font-weight: 600; text-decoration: underline; }
    @media (min-width: 600px) {
      .map-root { flex-direction: row; overflow: hidden; }
      .map-drawing { width: 50%; height: 100%; }
      .map-list { overflow: auto; }
    }`

  const root = document.createElement('div')
  root.className = 'map-root'
  root.innerHTML = `
    <svg class="map-drawing" viewBox="0 0 320 180" role="img" aria-label="Map">
      <path fill="#b5d5ee" d="M-200 70H20q30 4 52 24-22 14-46 18T-200 140zM-200 168q140-20 220-12t120 0 90 4 60-10 30-20 200-6v900h-720z" />
      <path fill="#b5d5ee" d="M520 60q-160 2-200 18t-30 16 30 8 200-6z" />
      <path fill="none" stroke="#fff" stroke-width="4" d="M92 104q40-20 80-14t90 2M262 92q-10-50-40-120M262 92q-10 30-30 52M92 104q10 30 0 50M92 104q10-60 40-140" />
      <text x="100" y="118">Bristol</text><text x="236" y="112">London</text>
      ${shown.map(({ spot: [x, y] }) => `<path class="map-pin" d="M${x} ${y}q-9-12-9-18a9 9 0 0 1 18 0q0 6-9 18z" />`).join('')}
    </svg>
    <ul class="map-list">${shown
      .map(
        ({ name, streetaddress, phone, website, distance, ...store }) => `<li class="map-store">
          <button type="button" data-choose>${name}</button>
          <p>${streetaddress} · ${distance}</p>
          <p>Open today ${store[today.toLowerCase()]}</p>
          <div class="map-ways">
            <a href="${website}/directions">Directions</a><a href="tel:${phone}">Call</a><a href="${website}">Website</a>
            ${sendsDetails ? '<button type="button" data-send>Send me the details</button>' : ''}
          </div>
        </li>`,
      )
      .join('')}</ul>`

  root.querySelectorAll('.map-store').forEach((card, index) => {
    const { tags, spot, ...store } = shown[index]
    card.querySelector('[data-choose]').addEventListener('click', () => {
      for (const chosen of root.querySelectorAll('.chosen')) chosen.classList.remove('chosen')
      for (const each of [card, root.querySelectorAll('.map-pin')[index]]) each.classList.add('chosen')
      window.postMessage(['locationSelected', store], location.origin)
    })
    card.querySelector('[data-send]')?.addEventListener('click', () => window.SP_CUSTOM_BUTTON_TRIGGER?.(store))
  })
  container.replaceChildren(style, root)
})()
