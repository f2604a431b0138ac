import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

/** The app as phones get it: nothing of the simulator is in it, and it runs from any address. */
export default defineConfig({
  base: './',
  envPrefix: ['VITE_', 'DATA_LOADER_'],
  plugins: [react()],
  build: { outDir: 'dist/app', rolldownOptions: { input: ['index.html', 'splash.html'] } },
})
