/** The looks that the app's views can take, as the build found them. */
declare const viewFlavours: string[]
