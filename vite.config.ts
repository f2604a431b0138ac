import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { carryContentPolicy } from './scripts/content-policy.mjs'

/** The app as phones get it: nothing of the simulator is in it, and it runs from any address. */
export default defineConfig({
  base: './',
  plugins: [react(), carryContentPolicy()],
  // The app's themes have no CSS variables, so that the kit's way to make them stays out.
  resolve: { alias: [{ find: './createThemeWithVars.mjs', replacement: './createThemeNoVars.mjs' }] },
  build: {
    outDir: 'dist/app',
    modulePreload: { polyfill: false },
    rolldownOptions: {
      input: ['index.html', 'splash.html'],
      // Imported by the styling library for something that the app never calls.
      treeshake: { moduleSideEffects: [{ test: /hoist-non-react-statics/, sideEffects: false }] },
    },
  },
})
