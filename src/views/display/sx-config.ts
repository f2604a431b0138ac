/** Of the theme's own words, the kit's `sx` gets only colours such as "text.secondary": nothing in the app says more there. */
export default { color: { themeKey: 'palette' } }
